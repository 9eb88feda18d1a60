/*
 * Sorts the draw options into one button per number of draws and picks the payment that each
 * button offers. The group's SetData forms the groups and gives them to the buttons. Each button
 * keeps its chosen option, shows its price, and passes it through the group's event when pressed.
 */
#include "client/Common/GachaViews/GachaDrawButton.h"

#include <algorithm>

#include "base/Format.h"
#include "client/Api/Gacha/GachaUtility.h"
#include "client/Common/Effects/TextEffects.h"
#include "client/Common/Gauges/ColorCode.h"
#include "client/Loader/ResourcesLoader.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn {

void GachaButtonFace::ShowDrawCount(int32_t count) {
  using enum ColorCode::ColorKind;
  // A count of 1 has its own look; any other count, say 5, takes the border and sprite of ten.
  _drawCount->Owner().Get<ZelkOutline>()->SetEffectColour(
      ColorCode::GetColor(count == 1 ? gachaButtonBorder_One : gachaButtonBorder_Ten));
  _drawCount->SetText(base::Format("{0}回", count));
  _buttonImage->SetSprite(count == 1 ? _oneButtonSprite : _tenButtonSprite);
}

void GachaButtonFace::ShowPrice(const base::Text& type, int64_t itemId, const base::Text& price) {
  using enum GachaUtility::GachaResouce;
  auto kind = GachaUtility::ParseResource(type);
  auto icon = kind == GachaGem ? _gachaCoinSprite : kind == Gem ? _diaSprite : nullptr;
  // An item's icon comes from its master row; without a row the icon stays null and the image is
  // switched off.
  if (auto* item = kind == Item ? MasterDataCollection::FindItem(itemId) : nullptr) {
    icon = ResourcesLoader::LoadItemIcon(item->imageId);
  }
  _resourceIcon->SetSprite(icon);
  _resourceIcon->SetEnabled(icon != nullptr);
  _resourceCount->SetText(price);
}

auto GachaDrawButton::ChoiceGachaDrawResource(const std::vector<Draw>& group) -> Draw {
  Draw choice;
  // The fallback is the first option of the first type found in this order, whether or not the
  // player can pay for it.
  for (std::string_view type : {"GachaGem", "Item", "Gem"}) {
    auto first =
        std::ranges::find_if(group, [&](auto& option) { return option->Resource->Type.Str() == type; });
    if (!choice && first != group.end()) choice = *first;
  }
  if (!choice) return nullptr;
  auto priority = [](const Draw& option) {
    return GachaUtility::GetResourcePriority(option->Resource->Type);
  };
  for (auto& option : group) {
    auto& resource = *option->Resource;
    if (!GachaUtility::ParseResource(resource.Type)) continue;
    if (GachaUtility::GetResourcePossessionCount(resource.Type, resource.Id) < option->Price()) continue;
    // An affordable option replaces the choice only with a strictly lower priority number, so on a
    // tie the earlier choice stays.
    if (priority(option) < priority(choice)) choice = option;
  }
  return choice;
}

void GachaDrawButton::SetDatum(const std::vector<Draw>& group) {
  _currentDatum = ChoiceGachaDrawResource(group);
  if (!group.empty()) ShowDrawCount(group.front()->Count);
  // Without a usable option the price is blanked, and a press passes on a null draw.
  if (!_currentDatum) return ShowPrice("", 0, "");
  ShowPrice(_currentDatum->Resource->Type, _currentDatum->Resource->Id,
            std::to_string(_currentDatum->Price()));
}

void GachaButtonGroup::Initialize() {
  for (auto& button : _gachaDrawButtons) {
    // The event is read at the press, so it may be assigned after Initialize.
    button->onClickEvent = engine::Bound(*this, [this](Draw datum) { onClickDrawEvent(datum); });
  }
}

void GachaButtonGroup::SetData(const std::vector<Draw>& options) {
  std::vector<std::vector<Draw>> groups;
  for (auto& option : options) {
    // Groups keep the order in which their counts first appear: counts 1, 10, 1 give a group of
    // two and a group of one.
    auto same = std::ranges::find_if(groups, [&](auto& group) { return group[0]->Count == option->Count; });
    (same == groups.end() ? groups.emplace_back() : *same).push_back(option);
  }
  // One group per button: missing ones are added empty, which hides their buttons, and surplus
  // ones are dropped.
  groups.resize(_gachaDrawButtons.size());
  for (std::size_t i = 0; i < groups.size(); ++i) {
    _gachaDrawButtons[i]->Owner().SetActive(!groups[i].empty());
    _gachaDrawButtons[i]->SetDatum(groups[i]);
  }
}

void GachaButtonGroup::RollTutorialGacha() {
  for (auto& button : _gachaDrawButtons) button->OnClick();
}

}
