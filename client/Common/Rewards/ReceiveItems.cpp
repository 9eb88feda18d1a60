#include "client/Common/Rewards/ReceiveItems.h"

#include "client/Common/Icons/ContentUtility.h"
#include "client/Common/Icons/MultiIcon.h"
#include "client/Ui/Instantiate.h"
#include "engine/Motion/Tweens.h"

namespace Vorn {

ReceiveItems& ReceiveItems::Create(engine::Object& parent) {
  auto& panel = Instantiate<ReceiveItems>("rewards/ReceiveItems", &parent);
  // Drawn for the design's size and then stretched, so that it stands in the middle of any display.
  panel.Owner().SetAnchors({.anchorMin = {0, 0}, .anchorMax = {1, 1}, .size = {0, 0}});
  return panel;
}

void ReceiveItems::CallAction() {
  if (auto callback = callback_) callback();
  Owner().SetActive(false);
}

void ReceiveItems::SetUp(const std::vector<ReceiveItemInfo>& info, std::function<void()> callback) {
  callback_ = std::move(callback);
  tapButton->clicked.AddOnce(this, Life(), [this] { CallAction(); });
  auto slots = topRewardIconContent->Children();
  std::size_t topSlots = slots.size();
  for (auto* slot : bottomRewardIconContent->Children()) slots.push_back(slot);
  std::size_t count = info.size() <= slots.size() ? info.size() : 0;
  topRewardIconContent->SetActive(count > 0);
  bottomRewardIconContent->SetActive(count > topSlots);
  std::string names;
  bool isAnySold = false;
  for (std::size_t i = 0; i < slots.size(); ++i) {
    slots[i]->SetActive(i < count && !info[i].receiveItemType.empty());
    if (!slots[i]->ActiveSelf()) continue;
    auto& [type, id, quantity, isSold] = info[i];
    isAnySold |= isSold;
    auto& icon = *slots[i]->Get<MultiIcon>();
    icon.SetDatum(type, id);
    icon.SetQuantity(quantity);
    icon.ActiveGetEffect(true);
    names += (names.empty() ? "" : "\n") + ContentUtility::GetContentName(type, id) + "を受け取りました";
    slots[i]->SetLocalScale({1.4f, 1.4f, 1});
    engine::ScaleTo(*slots[i], 1, 0.25f).SetDelay(0.08f * float(i)).SetEase(engine::Ease::OutBack);
  }
  nameText->SetText(names);
  soldText->SetActive(isAnySold);
}

}
