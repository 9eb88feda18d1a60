#include "client/Scenes/Boxes/PresentController.h"

#include "base/Format.h"
#include "base/Log.h"
#include "client/Common/Navigation/ToSceneController.h"
#include "client/Common/Rewards/AllGetDialogContent.h"
#include "client/Frame/LoadingManager.h"
#include "client/Ui/ShowEntries.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn {

using base::Format;

namespace {

base::Text NameOf(const VORN::PresentInfo& info) {
  using enum VORN::PresentContentType;
  auto nameOf = [](auto* row) { return row ? row->name : ""; };
  switch (info.ContentType) {
  case Item: return nameOf(MasterDataCollection::FindItem(info.ItemId));
  case Skin: return nameOf(MasterDataCollection::FindSkin(info.ItemId));
  case Gem: return "煌貨";
  case Gold: return "コイン";
  case GachaGem: return "蒼環石";
  default: return info.Name;
  }
}

}

void PresentBoxPrefabSetting::SetDatum(const VORN::PresentInfo& info, bool isPresent) {
  presentInfo_ = info;
  SetItemIcon(info);
  getConditionsText->SetText(info.Condition);
  timeLimitTitleText->SetText(isPresent ? "受取期限" : "受取日時");
  timeLimitText->SetText(Format(isPresent ? "{0:d} {0:t}まで" : "{0:d} {0:t}", info.TimeLimit));
  getButton->Owner().SetActive(isPresent);
}

void PresentBoxPrefabSetting::SetItemIcon(const VORN::PresentInfo& info) {
  itemNameText->SetText(NameOf(info));
  itemIcon->SetDatum(base::EnumName(info.ContentType), info.ItemId);
  itemIcon->SetQuantity(info.ItemNum);
}

// Not before the prefetch, since the rows load their icons at once.
void PresentController::OnStart() {
  auto* datum = BridgeData.As<PresentBoxBridgeDatum>();
  SetPresentDatum(datum ? datum->PresentInfos : nullptr);
  presentTab->changed.Add(Life(), [this](bool isOn) {
    if (isOn) OpenPresentBox();
  });
  historyTab->changed.Add(Life(), [this](bool isOn) {
    if (isOn) OpenHistoryBox();
  });
  BoxSceneBase::OnStart();
}

void PresentController::GetAllItem() { Start(ReceiveAll()); }

engine::Routine<> PresentController::ReceiveAll() {
  Loading busy;
  auto received = co_await PresentBoxApi::AllGetItem();
  if (received && !received->RewardInfo.empty())
    AllGetDialogContent::Open(received->RewardInfo, false, "プレゼント");
  co_await ShowBox(isPresent_);
}

void PresentController::SetPresentDatum(const PresentBoxApi::Presents& infos) {
  noListText->SetText(isPresent_ ? "受け取れるアイテムがありません" : "受取履歴がありません");
  noListText->Owner().Parent()->SetActive(infos.empty());
  allGetButton->SetInteractable(!infos.empty());
  allGetButton->Owner().SetActive(isPresent_);
  ShowEntries<PresentBoxPrefabSetting>(*presentScrollRect->content, infos, [this](auto& row, auto& info) {
    row.SetDatum(*info, isPresent_);
    row.SetAction([this](auto& present) { GetPresentItem(present); });
  });
}

void PresentController::GetPresentItem(const VORN::PresentInfo& info) { Start(Receive(info.Id)); }

engine::Routine<> PresentController::Receive(int64_t id) {
  Loading busy;
  auto received = co_await PresentBoxApi::GetItem(id);
  if (received && !received->RewardInfo.empty()) ShowReceivedItem(*canvasPos, *received->RewardInfo.front());
  co_await ShowBox(isPresent_);
}

engine::Routine<> PresentController::ShowBox(bool isPresent) {
  Loading busy;
  auto infos = co_await (isPresent ? PresentBoxApi::GetPresentBoxInfo() : PresentBoxApi::GetHistoryBoxInfo());
  if (!infos) co_return ActiveCheck();
  bool isOtherTab = std::exchange(isPresent_, isPresent) != isPresent;
  SetPresentDatum(*infos);
  if (isOtherTab) presentScrollRect->SetHeight(1);
}

void PresentGetList::SetInfo(const VORN::PresentInfo& info) {
  text->SetText(Format("{0} x {1}", info.Name, info.ItemNum));
}

void PresentGetList::SetInfo(const base::Text& type, int64_t id, int64_t num) {
  if (type != "Item") return base::Log::Error("Not Support Type => " + type);
  auto* item = MasterDataCollection::FindItem(id);
  if (!item) return base::Log::Error(Format("Not Found ItemMaster by Id => {0}", id));
  presentIcon->SetDatum(type, id);
  text->SetText(Format("{0} x {1}", item->name, num));
}

void PresentBox::ToPresentBox() { ToSceneController::GoTo("PresentBox"); }

}
