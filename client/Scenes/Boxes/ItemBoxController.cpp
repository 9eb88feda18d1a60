#include "client/Scenes/Boxes/ItemBoxController.h"

#include "client/Api/Boxes/ItemBoxApi.h"
#include "client/Api/Cards/Holdings.h"
#include "client/Api/Circles/Delivery.h"
#include "client/Common/Bars/Header.h"
#include "client/Common/Icons/ItemUtility.h"
#include "client/Common/Navigation/ToSceneController.h"
#include "client/Common/Rewards/AllGetDialogContent.h"
#include "client/Common/Stamina/StaminaDialogs.h"
#include "client/Frame/FrameHooks.h"
#include "client/Frame/SceneManager.h"
#include "client/Scenes/Boxes/ItemDialogs.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Instantiate.h"
#include "core/State/Account.h"
#include "core/State/UserData.h"
#include "engine/Core/Scenes.h"

namespace Vorn {

namespace {

constexpr const char* DetailTitle = "アイテム詳細";
constexpr const char* StaminaTitle = "スタミナ回復";

// A dialog whose second button runs `action`. The controller lasts as long as the scene's dialogs do.
void Ask(const char* title, DialogContent& body, const char* no, const char* yes,
         std::function<void()> action) {
  auto selected = [action](int32_t id) {
    if (id == 1) action();
  };
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting(title, {{0, no, ButtonType::Negative}, {1, yes}}, selected), body);
}

void ShowDetail(DialogContent& body) {
  DialogManager::Instance()->OpenDialog(SimpleDialogSetting(DetailTitle, {{0, "OK"}}), body);
}

}

void ItemBoxController::LimitUpEvent() {
  auto& body = Instantiate<UpperLimitUpDialog>(upperLimitUpDialog);
  body.SetText();
  Ask("所持上限解放", body, "キャンセル", "使用する", [] { CheckDialog("所持上限を上げる処理"); });
}

void ItemBoxController::SetItemInfo(const VORN::ItemBoxInfo& info) {
  shownRevision_ = UserData::Instance().Revision();
  itemBoxContent->SetUp(info.UserItemInfoList, info.UserSkinInfoList, ItemTap(), SkinTap());
}

void ItemBoxController::CheckItemType(const ItemRow* item) {
  if (!item) return;
  switch (ItemUtility::GetSubCategoryGroup(*item)) {
  case ItemSubCategoryGroup::Stamina: return UseStaminaItemCheck(*item);
  case ItemSubCategoryGroup::Chest: return OpenTreasureChest(*item);
  default: return ItemCheck(*item);
  }
}

void ItemBoxController::SkinCheck(const SkinRow* skin) {
  if (!skin) return;
  auto& body = Instantiate<ItemBoxCheckContent>(itemCheckDialog);
  body.SetSkinInfo(*skin);
  ShowDetail(body);
}

void ItemBoxController::ItemCheck(const ItemRow& item) { ShowDetail(Select(item, itemCheckDialog)); }

ItemBoxCheckContent& ItemBoxController::Select(const ItemRow& item, const std::string& bodyTemplate) {
  keepSelectItem_ = &item;
  keepUserItemInfo_ = Holdings::FindItem(item.id);
  if (!keepUserItemInfo_) keepUserItemInfo_ = VORN::UserItemInfo{.ItemId = item.id};
  auto& body = Instantiate<ItemBoxCheckContent>(bodyTemplate);
  body.SetItemInfo(item);
  return body;
}

void ItemBoxController::UseStaminaItemCheck(const ItemRow& item) {
  Ask(StaminaTitle, Select(item, itemCheckDialog), "閉じる", "使用する", [this] {
    auto& circles = Delivery::Circle::SubscribedCircles();
    if (keepUserItemInfo_->Quantity == 0) return CheckDialog("使用できるアイテムがありません");
    if (circles.empty()) return CheckDialog("サークルに所属していません。");
    OpenSelectCircle(circles);
  });
}

void ItemBoxController::OpenSelectCircle(const VORN::List<VORN::Ref<VORN::CircleInfo>>& infos) {
  auto& body = StaminaUseCircleSelectDialog::Create();
  body.SetUp(infos, [this](auto& circle) { OpenUseStaminaCheck(circle); });
  DialogManager::Instance()->OpenDialog(SimpleDialogSetting(StaminaTitle, {{0, "閉じる"}}), body);
}

void ItemBoxController::OpenUseStaminaCheck(const VORN::Ref<VORN::CircleInfo>& circle) {
  int32_t stamina = StaminaIn(circle->Id).value_or(0);
  auto& body = StaminaUseQuantitySelectDialog::Create();
  body.Initialize(circle->Name, keepSelectItem_->imageId, stamina, keepUserItemInfo_->Quantity,
                  int32_t(keepSelectItem_->effectValue1), 1);
  Ask(StaminaTitle, body, "キャンセル", "使用する", [this, &body, circle] {
    int64_t count = body.UseResourceCount();
    DialogManager::Instance()->AllClose();
    if (count < 1) return CheckDialog("アイテムが指定されていません");
    Start(StaminaHeal(
        circle->Id, {VORN::StaminaResourceInfo{VORN::StaminaResource::Item, count, keepUserItemInfo_->Id}}));
  });
}

engine::Routine<> ItemBoxController::StaminaHeal(int64_t id,
                                                 VORN::List<VORN::Ref<VORN::StaminaResourceInfo>> list) {
  if (co_await ItemBoxApi::HealStamina(id, list)) CheckDialog("回復しました。");
}

void ItemBoxController::OpenTreasureChest(const ItemRow& item) {
  auto& body = Select(item, openBoxesDialog);
  Ask(DetailTitle, body, "キャンセル", "開ける", [this, &body] {
    if (keepUserItemInfo_->Quantity == 0) return;
    Start(CallOpenTreasureChest(keepUserItemInfo_, body.GetRequestCount()));
  });
}

engine::Routine<> ItemBoxController::CallOpenTreasureChest(VORN::Ref<VORN::UserItemInfo> itemInfo,
                                                           int64_t quantity) {
  auto rewards = co_await ItemBoxApi::OpenTreasureChest(quantity, itemInfo);
  if (!rewards) co_return;
  std::erase(*rewards, nullptr);
  GetItemCheck(*rewards);
}

void ItemBoxController::GetItemCheck(const Rewards& infos) {
  if (infos.size() == 1) ShowReceivedItem(*parentContent, *infos.front());
  if (infos.size() < 2) return;
  FrameHooks::Get().Communication.SetActiveOpenSceneButton(false);
  AllGetDialogContent::Open(infos, false, "プレゼント", CloseReceiveItem).openedChest->SetActive(true);
}

void ItemBoxController::CheckDialog(const base::Text& text) {
  DialogManager::Instance()->OpenMessage(DetailTitle, text);
}

void ItemBoxController::OnFrame() {
  auto& owned = UserData::Instance();
  if (std::exchange(shownRevision_, owned.Revision()) == owned.Revision()) return;
  for (auto& [id, skin] : owned.UserSkins()) itemBoxContent->UpdateSkinInfo(skin, SkinTap());
  VORN::List<VORN::Ref<VORN::UserItemInfo>> items;
  for (auto& [id, item] : owned.UserItems()) {
    itemBoxContent->UpdateItemInfo(item, ItemTap());
    items.push_back(item);
  }
  itemBoxContent->UpdateQuantity(items);
}

// Not before the prefetch, since the grid loads its icons at once.
void ItemBoxSceneController::OnStart() {
  auto* datum = BridgeData.As<ItemBoxBridgeDatum>();
  itemBoxController->header->Setup(Account::headerInfo->UserInfo);
  itemBoxController->SetItemInfo(datum && datum->ItemBoxInfo ? *datum->ItemBoxInfo : VORN::ItemBoxInfo{});
  BoxSceneBase::OnStart();
}

void ItemBoxSceneController::ToHome() { ToSceneController::GoTo("Home"); }

void ItemBox::ToItemBox() {
  if (engine::Scenes::Current() != "ItemBox")
    SceneManager::NextScene({"ItemBox", 1, TransitionType::None, {}});
}

}
