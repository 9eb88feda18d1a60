// The controls of the player's own profile. Each opens a dialog, sends the choice and shows the reply.

#include <algorithm>

#include "base/StableSort.h"
#include "client/Api/People/HonorApi.h"
#include "client/Api/People/PeopleTexts.h"
#include "client/Common/CardViews/CardCellDatum.h"
#include "client/Common/CardViews/User3DModelDialog.h"
#include "client/Common/Honors/HonorDialogContent.h"
#include "client/Frame/LoadingManager.h"
#include "client/Scenes/Profile/UserGenderContent.h"
#include "client/Scenes/Profile/UserIconContent.h"
#include "client/Scenes/Profile/UserProfileContent.h"
#include "client/Ui/Dialogs/ActiveTimeDialogContent.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"
#include "client/Ui/Instantiate.h"
#include "core/State/Account.h"
#include "core/State/UserData.h"

namespace Vorn {

using Api = UserProfileUpdateApi;

namespace {

// In the order of the table.
std::vector<const ItemRow*> OwnedItemsOfType(const base::Text& type) {
  std::vector<const ItemRow*> rows = MasterDataCollection::FindItemsByType(type);
  std::erase_if(rows, [](auto* row) {
    return std::ranges::none_of(UserData::Instance().UserItems(),
                                [&](auto& item) { return item.second->ItemId == row->id; });
  });
  return rows;
}

template <class T> UserData::List<T> ValuesOf(const UserData::Map<T>& map) {
  UserData::List<T> values;
  for (auto& [id, value] : map) values.push_back(value);
  return values;
}

}

void UserProfileContent::OpenEditDialog(const char* title, DialogContent& body,
                                        std::function<void()> change) {
  auto onSelect = engine::Bound(*this, [change](int32_t id) {
    if (id == 1) change();
  });
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting(title, {{0, "キャンセル", ButtonType::Negative}, {1, "変更する"}}, onSelect), body);
}

void UserProfileContent::Send(engine::Routine<> call) {
  LoadingManager::OpenLoading(LoadingType::LoadingAndBlocker);
  Start(std::move(call));
}

Api::Done UserProfileContent::Changed(std::function<void()> show) {
  return [this, show](const User& reply) {
    UpdateUserInfo(reply);
    show();
    CheckDialog();
  };
}

void UserProfileContent::CheckDialog() {
  LoadingManager::CloseLoading();
  DialogManager::Instance()->OpenMessage("情報", "変更しました");
}

void UserProfileContent::WebApiFailed() { LoadingManager::CloseLoading(); }

void UserProfileContent::UserIconSettings() {
  auto& body = Instantiate<UserIconContent>("profile/IconChoice");
  body.Initialize();
  body.SetUp(userInfo_->ProfileIconId, userInfo_->ProfileIconFrameId, OwnedItemsOfType("PlayerIcon"),
             OwnedItemsOfType("IconFrame"));
  OpenEditDialog("プレイヤーアイコン", body,
                 [this, &body] { UpdatePlayerIcon(body.IconId(), body.FrameIconId()); });
}

void UserProfileContent::UpdatePlayerIcon(int64_t profileIconId, int64_t profileIconFrameId) {
  auto done = [this, profileIconFrameId](const User& reply) {
    UpdateUserInfo(reply);
    playerIcon->SetImage(reply->ProfileIconId);
    UpdatePlayerFrame(profileIconFrameId);
  };
  Send(Api::UpdatePlayerIcon(profileIconId, done, WebApiFailed));
}

void UserProfileContent::UpdatePlayerFrame(int64_t profileIconFrameId) {
  Start(Api::UpdatePlayerFrame(profileIconFrameId,
                               Changed([this] { playerIcon->SetFrame(userInfo_->ProfileIconFrameId); }),
                               WebApiFailed));
}

void UserProfileContent::Change3DModel() {
  auto& body = Instantiate<User3DModelDialog>("profile/CardChoice");
  body.SetUp(userInfo_->ProfileCardInfo);
  auto cells = ConvertToCharacterCardCellDataByUserCards(ValuesOf(UserData::Instance().UserCards()));
  base::StableSortBy(cells,
                     [](auto& cell) { return std::pair(-cell->GetRarity(), cell->GetCard()->CharacterId); });
  body.CreateTable(userInfo_->ProfileCardInfo, cells, true);
  OpenEditDialog("3Dモデル変更", body, [this, &body] {
    if (body.UniqueCardId() == 0) return;
    Send(Api::UpdateProfileCardId(body.UniqueCardId(),
                                  Changed([this] { LoadModel(userInfo_->ProfileCardInfo); }), WebApiFailed));
    DestoryModel();
  });
}

void UserProfileContent::GetHonorInfo() {
  auto& body = Instantiate<HonorDialogContent>("honors/Choice");
  body.Initialize();
  body.CreateHonor(ValuesOf(UserData::Instance().UserHonors()));
  OpenEditDialog("称号", body, [this, &body] {
    if (auto* row = body.GetHonorInfo())
      Send(HonorApi::SetHonorInfo(
          row->id, [this] { HonorSetCheck(); }, WebApiFailed));
  });
}

void UserProfileContent::HonorSetCheck() {
  LoadingManager::CloseLoading();
  DialogManager::Instance()->OpenMessage("", "称号を設定しました", engine::Bound(*this, [this](Dialog&) {
                                           SetHonor(Account::headerInfo->UserInfo->HonorId);
                                         }));
}

void UserProfileContent::ActivityTimeChange() {
  auto& body = Instantiate<ActiveTimeDialogContent>("ui/ActiveTimeDialogContent");
  body.SetUp(userInfo_->ActiveTime);
  OpenEditDialog("活動時間帯", body, [this, &body] {
    auto start = body.GetStartTime(), end = body.GetEndTime();
    Send(Api::UpdateActiveTime(start.Hour(), start.Minute(), end.Hour(), end.Minute(),
                               Changed([this] { UpdateActiveTimeText(); }), WebApiFailed));
  });
}

void UserProfileContent::GenderSettings() {
  auto& body = Instantiate<UserGenderContent>("profile/GenderChoice");
  body.SetUp(userInfo_->Gender);
  OpenEditDialog("性別設定", body, [this, &body] {
    if (body.GetUserGenderInfo() == VORN::UserGender::None) return;
    Send(Api::UpdateUserGender(body.GetUserGenderInfo(), Changed([this] { SetGender(userInfo_->Gender); }),
                               WebApiFailed));
  });
}

void UserProfileContent::UpdateSelfIntroductionText() {
  base::Text text = WithNoBreakSpaces(introductionEdit->GetText());
  introductionEdit->SetSilently(text);
  updateText->SetText(text);
  // Not on the view: the tap that ends the edit may be the one that leaves the screen.
  engine::StartRoutine(Api::UpdateSelfintroduction(
      text, engine::Bound(*this, [this](const User& reply) { UpdateUserInfo(reply); }), WebApiFailed));
}

}
