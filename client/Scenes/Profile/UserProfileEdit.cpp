// The controls of the player's own profile. Each opens a dialog, sends the choice and shows the reply.

#include <set>

#include "base/StableSort.h"
#include "client/Api/Cards/Holdings.h"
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

namespace Vorn {

using Api = UserProfileUpdateApi;

namespace {

// In the order of the table, whatever the quantity.
std::vector<const ItemRow*> OwnedItemsOfType(const base::Text& type) {
  std::vector<const ItemRow*> rows = MasterDataCollection::FindItemsByType(type);
  std::erase_if(rows, [](auto* row) { return !Holdings::FindItem(row->id); });
  return rows;
}

std::vector<const ItemRow*> GetPlayerIconList() { return OwnedItemsOfType("PlayerIcon"); }
std::vector<const ItemRow*> GetIconFrameList() { return OwnedItemsOfType("IconFrame"); }

// A reply holds the whole profile, as it was when the server wrote it. Other edits may have been answered
// since, so only what the call was for goes into the cached header. Views notice the new record.
void KeepInHeader(const VORN::UserInfo& reply, auto VORN::UserInfo::* member) {
  auto own = *Account::headerInfo->UserInfo;
  own.*member = reply.*member;
  Account::headerInfo->UserInfo = own;
}

}

UserProfileContent::Cards UserProfileContent::GetIconList(const Cards& cards) {
  Cards firsts;
  std::set<int64_t> characters;
  for (auto& card : cards) {
    if (characters.insert(card->CharacterId).second) firsts.push_back(card);
  }
  return firsts;
}

void UserProfileContent::OpenEditDialog(const char* title, DialogContent& body,
                                        std::function<void()> change) {
  auto onSelect = engine::Bound(*this, [change](int32_t id) {
    if (id == 1) change();
  });
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting(title, {{0, "キャンセル", ButtonType::Negative}, {1, "変更する"}}, onSelect), body);
}

template <class Value>
engine::Routine<> UserProfileContent::Change(Api::User call, Value VORN::UserInfo::* member) {
  Loading busy;
  auto reply = co_await std::move(call);
  if (!reply) co_return;
  KeepInHeader(*reply, member);
  CheckDialog();
}

void UserProfileContent::CheckDialog() { DialogManager::Instance()->OpenMessage("情報", "変更しました"); }

void UserProfileContent::UserIconSettings() {
  auto& body = Instantiate<UserIconContent>("profile/IconChoice");
  body.Initialize();
  body.SetUp(userInfo_->ProfileIconId, userInfo_->ProfileIconFrameId, GetPlayerIconList(),
             GetIconFrameList());
  OpenEditDialog("プレイヤーアイコン", body,
                 [this, &body] { Start(UpdatePlayerIcon(body.IconId(), body.FrameIconId())); });
}

engine::Routine<> UserProfileContent::UpdatePlayerIcon(int64_t profileIconId, int64_t profileIconFrameId) {
  Loading busy;
  if (profileIconId != userInfo_->ProfileIconId) {
    auto reply = co_await Api::UpdatePlayerIcon(profileIconId);
    if (!reply) co_return;
    KeepInHeader(*reply, &VORN::UserInfo::ProfileIconId);
  }
  if (profileIconFrameId == userInfo_->ProfileIconFrameId) co_return CheckDialog();
  co_await Change(Api::UpdatePlayerFrame(profileIconFrameId), &VORN::UserInfo::ProfileIconFrameId);
}

void UserProfileContent::Change3DModel() {
  auto& body = Instantiate<User3DModelDialog>("profile/CardChoice");
  body.SetUp(userInfo_->ProfileCardInfo);
  auto cells = ConvertToCharacterCardCellDataByUserCards(Holdings::Cards());
  base::StableSortBy(cells,
                     [](auto& cell) { return std::pair(-cell->GetRarity(), cell->GetCard()->CharacterId); });
  body.CreateTable(userInfo_->ProfileCardInfo, cells, true);
  OpenEditDialog("3Dモデル変更", body, [this, &body] {
    if (body.UniqueCardId() != 0) Update3DModel(body.UniqueCardId());
  });
}

void UserProfileContent::Update3DModel(int64_t uniqueCardId) {
  Start(ChangeProfileCard(uniqueCardId));
  DestoryModel();
}

engine::Routine<> UserProfileContent::ChangeProfileCard(int64_t uniqueCardId) {
  co_await Change(Api::UpdateProfileCardId(uniqueCardId), &VORN::UserInfo::ProfileCardInfo);
  FollowHeader();
  // After a failure this is still the old card.
  LoadModel(userInfo_->ProfileCardInfo);
}

void UserProfileContent::GetHonorInfo() { Start(ChooseHonor()); }

// Some may have been won since the login.
engine::Routine<> UserProfileContent::ChooseHonor() {
  Loading busy;
  if (auto honors = co_await HonorApi::GetHonorInfo()) HonorSettings(*honors);
}

void UserProfileContent::HonorSettings(const Honors& honors) {
  auto& body = Instantiate<HonorDialogContent>("honors/Choice");
  body.Initialize();
  body.CreateHonor(honors);
  OpenEditDialog("称号", body, [this, &body] {
    if (auto* row = body.GetHonorInfo()) Start(Wear(row->id));
  });
}

engine::Routine<> UserProfileContent::Wear(int64_t honorId) {
  Loading busy;
  if (!co_await HonorApi::SetHonorInfo(honorId)) co_return;
  DialogManager::Instance()->OpenMessage("", "称号を設定しました");
}

void UserProfileContent::ActivityTimeChange() {
  auto& body = Instantiate<ActiveTimeDialogContent>("ui/ActiveTimeDialogContent");
  body.SetUp(userInfo_->ActiveTime);
  OpenEditDialog("活動時間帯", body,
                 [this, &body] { UpdateActiveTime(body.GetStartTime(), body.GetEndTime()); });
}

void UserProfileContent::UpdateActiveTime(base::DateTime start, base::DateTime end) {
  Start(Change(Api::UpdateActiveTime(start.Hour(), start.Minute(), end.Hour(), end.Minute()),
               &VORN::UserInfo::ActiveTime));
}

void UserProfileContent::GenderSettings() {
  auto& body = Instantiate<UserGenderContent>("profile/GenderChoice");
  body.SetUp(userInfo_->Gender);
  OpenEditDialog("性別設定", body, [this, &body] {
    if (body.GetUserGenderInfo() != VORN::UserGender::None) UpdateGender(body.GetUserGenderInfo());
  });
}

void UserProfileContent::UpdateGender(VORN::UserGender gender) {
  Start(Change(Api::UpdateUserGender(gender), &VORN::UserInfo::Gender));
}

void UserProfileContent::UpdateSelfIntroductionText() {
  base::Text text = WithNoBreakSpaces(introductionEdit->GetText());
  introductionEdit->SetSilently(text);
  updateText->SetText(text);
  // A tap that changes nothing sends nothing.
  if (text.Str() == sentIntroduction_.Str()) return;
  sentIntroduction_ = text;
  introductionOnItsWay_ = text;
  // Not on the view: the tap that ends the edit may be the one that leaves the screen.
  engine::StartRoutine(SendIntroduction(*this, text));
}

engine::Routine<> UserProfileContent::SendIntroduction(engine::Handle<UserProfileContent> view,
                                                       base::Text text) {
  auto reply = co_await Api::UpdateSelfintroduction(text);
  // The player has written another one since.
  if (introductionOnItsWay_ != text) co_return;
  introductionOnItsWay_.reset();
  // The text stays in the field, and is sent when the player leaves that again.
  if (!reply && view.Lives()) view->sentIntroduction_ = WithNoBreakSpaces(view->userInfo_->Introduction);
  // Also after a failure: a profile that was opened meanwhile shows the text as if it had been saved.
  if (Account::headerInfo)
    KeepInHeader(reply ? *reply : *Account::headerInfo->UserInfo, &VORN::UserInfo::Introduction);
}

}
