/*
 * Draws a player's profile and carries out the actions on it: friend requests, likes and the 3D
 * model of the profile card. SetDatum is the centre; it takes a record with the friend lists and
 * refreshes the parts of the screen, for the own profile as well as for others. The friend buttons
 * pass through Confirm and Execute, which change the held lists and let ChangeFriendMenu choose
 * the buttons again. The model loads in a routine of its own, at most one at a time, and has to be
 * removed before another can be loaded.
 */
#include "client/Scenes/Profile/UserProfileContent.h"

#include <algorithm>

#include "base/Format.h"
#include "base/Log.h"
#include "client/Api/Circles/CircleUtility.h"
#include "client/Api/People/PeopleTexts.h"
#include "client/Common/Gauges/ColorCode.h"
#include "client/Common/Models/Fetch.h"
#include "client/Common/Models/ModelUtility.h"
#include "client/Common/Platform/AttributionManager.h"
#include "client/Frame/LoadingManager.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "core/Master/NamedRows.h"
#include "core/State/Account.h"
#include "core/Wire/ServerClock.h"
#include "engine/Draw/Device.h"
#include "engine/Motion/UiTweens.h"

namespace Vorn {

namespace {

constexpr const char* TapVoice = "voice69";

bool Holds(const FriendInfos& infos, uint64_t code) {
  return std::ranges::any_of(infos, [&](auto& info) { return info && info->UserCode == code; });
}

// Two missing cards count as the same, one missing card as a change. Skins are compared too: the
// same card with skins {1} and then {2} needs a new model.
bool IsSameCard(const VORN::Ref<VORN::UserCardInfo>& a, const VORN::Ref<VORN::UserCardInfo>& b) {
  return a && b ? a->Id == b->Id && a->SkinIds == b->SkinIds : !a && !b;
}

void Remove(FriendInfos& infos, uint64_t code) {
  std::erase_if(infos, [&](auto& info) { return info && info->UserCode == code; });
}

}

void UserProfileContent::OnCreated() {
  likeButton->changed.Add(Life(), [this](bool) { PushLikeButon(); });
  introductionEdit->ended.Add(Life(), [this](auto&) { UpdateSelfIntroductionText(); });
}

void UserProfileContent::OnEnabled() {
  // Makes up for a LoadModel that SetDatum called while the object was inactive.
  if (userInfo_) LoadModel(userInfo_->ProfileCardInfo);
}

// Needs both userInfo_ and the account's header; FollowHeader tests them before it asks.
bool UserProfileContent::IsOwn() const { return userInfo_->Id == Account::headerInfo->UserInfo->Id; }

void UserProfileContent::FollowHeader() {
  if (!userInfo_ || !Account::headerInfo || !IsOwn()) return;
  // Once SetDatum has taken the header's record, both sides are equal and further calls do nothing
  // until the header brings a new one.
  if (userInfo_ != Account::headerInfo->UserInfo) SetDatum(Account::headerInfo->UserInfo, {}, {});
}

void UserProfileContent::ShowIntroduction(const base::Text& text) {
  updateText->SetText(text);
  auto& typed = introductionEdit->GetText();
  // The input is overwritten only while it still holds the text last sent. If the player has typed
  // something else since, that stays, and sentIntroduction_ with it. Both sides are compared with
  // no-break spaces, because sentIntroduction_ is kept in that form.
  if (WithNoBreakSpaces(typed) != sentIntroduction_.Str()) return;
  if (typed != text) introductionEdit->SetSilently(text);
  sentIntroduction_ = WithNoBreakSpaces(text);
}

void UserProfileContent::SetDatum(User info, FriendInfos friends, FriendInfos friendRequests) {
  // Compares with the old record, so it must come before the assignment. LoadModel below refuses
  // while a model stands under the root, so a changed card would otherwise keep showing the old
  // one.
  if (userInfo_ && !IsSameCard(userInfo_->ProfileCardInfo, info->ProfileCardInfo)) DestoryModel();
  userInfo_ = info;
  SetFriendInfo(std::move(friends), std::move(friendRequests));
  userNameText->SetText(info->Name);
  userIdText->SetText(std::to_string(info->Code));
  if (auto& property = info->UserPropertyInfo) {
    userRankText->SetText("Rank" + std::to_string(property->Rank));
    TotalStrengthText->SetText(std::to_string(property->TotalStrength));
  }
  playerIcon->SetPlayer(info->ProfileIconId, info->ProfileIconFrameId,
                        info->UserKind == VORN::UserKind::Official);
  SetHonor(info->HonorId);
  // While a new introduction of the player's own is being sent, the record may still carry the old
  // one, so the text on its way is shown instead.
  ShowIntroduction(IsOwn() && introductionOnItsWay_ ? *introductionOnItsWay_ : info->Introduction);
  LoadModel(info->ProfileCardInfo);
  SetCircleList(info->Circles);
  ChangeFriendMenu();
  ChangeEditMode(IsOwn());
  SetGender(info->Gender);
  UpdateActiveTimeText();
  // No limit means no VIP; a limit equal to the present time still counts as active.
  SetVipInfo(info->VipLimit && *info->VipLimit >= ServerClock::Now());
  likeStampImage->SetSprite(ResourcesLoader::LoadStamp(std::to_string(NamedRows::LikeStamp)));
}

void UserProfileContent::SetFriendInfo(FriendInfos friends, FriendInfos friendRequests) {
  // A null list means no news, and the held one stays. An empty list that is not null replaces it.
  if (!friends.IsNull()) friends_ = std::move(friends);
  if (!friendRequests.IsNull()) friendRequests_ = std::move(friendRequests);
}

// Chooses the buttons from the held lists alone. A stranger gets the apply button; one who has
// sent a request gets approve and reject instead; a friend gets the break button. On the own
// profile all of them are hidden, the message and like buttons too.
void UserProfileContent::ChangeFriendMenu() {
  bool isOther = !IsOwn();
  bool isFriend = isOther && Holds(friends_, userInfo_->Code),
       hasRequest = isOther && Holds(friendRequests_, userInfo_->Code);
  friendApplyButton->SetActive(isOther && !isFriend && !hasRequest);
  approveFriendApplyButton->SetActive(hasRequest);
  rejectFriendApplyButton->SetActive(hasRequest);
  friendBreakButton->SetActive(isFriend);
  dmSendButton->SetActive(isOther);
  likeButton->Owner().SetActive(isOther);
}

void UserProfileContent::ChangeEditMode(bool isPlayer) {
  for (auto& control : editControls) control->SetActive(isPlayer);
  // The input shows the introduction itself.
  introductionEdit->Owner().SetActive(isPlayer);
  updateText->Owner().SetActive(!isPlayer);
  // The note appears for other players with an empty introduction; the owner sees the empty input
  // instead.
  noIntroduction->SetActive(!isPlayer && userInfo_->Introduction.empty());
}

void UserProfileContent::SetGender(VORN::UserGender gender) {
  using Kind = ColorCode::ColorKind;
  auto show = [this](const char* word, Kind kind) {
    genderText->SetText(word);
    genderImage->SetColour(ColorCode::GetColor(kind));
  };
  if (gender == VORN::UserGender::Man) show("男性", Kind::gender_Blue);
  if (gender == VORN::UserGender::Woman) show("女性", Kind::gender_Pink);
  if (gender == VORN::UserGender::Other) show("???", Kind::gender_Gray);
}

void UserProfileContent::UpdateActiveTimeText() {
  auto& times = userInfo_->ActiveTime;
  // The first time is the start and the second the end, such as 09:00 ～ 18:30. With fewer than
  // two, dashes are shown.
  activeTimeText->SetText(times.size() < 2 ? "--:-- ～ --:--"
                                           : base::Format("{0:HH:mm} ～ {1:HH:mm}", times[0], times[1]));
}

void UserProfileContent::SetVipInfo(bool isActive) {
  vipLogoImage->SetActive(isActive);
  bgImage->SetSprite(isActive ? vipSprite : rightSprite);
}

void UserProfileContent::SetCircleList(const VORN::List<VORN::Ref<VORN::UserCircleInfo>>& circles) {
  noCircle->SetActive(circles.empty());
  for (std::size_t i = 0; i < circleRows.size(); ++i) {
    // The number of rows is fixed. With three rows and two circles the third is hidden, circles
    // beyond the last row are left out, and a null entry hides its row.
    bool isShown = i < circles.size() && circles[i];
    circleRows[i]->Owner().SetActive(isShown);
    if (isShown) circleRows[i]->Setup(*circles[i]);
  }
}

void UserProfileContent::UserIdCopy() { engine::Device::SetClipboard(userIdText->GetText()); }

void UserProfileContent::OnClickSendFriendApplyButton() {
  Confirm("フレンド申請", "申請", "にフレンド申請をします。\nよろしいですか。",
          &UserProfileContent::ExecuteFriendApply);
}

void UserProfileContent::OnClickApproveFriendApplyButton() {
  Confirm("フレンド申請承認", "承認", "の申請を承認します。\nよろしいですか。",
          &UserProfileContent::ExecuteApproveFriendApply);
}

void UserProfileContent::OnClickRejectFriendApplyButton() {
  Confirm("フレンド申請拒否", "拒否", "の申請を拒否します。\nよろしいですか。",
          &UserProfileContent::ExecuteRejectFriendApply);
}

void UserProfileContent::OnClickBreakFriendButton() {
  Confirm("フレンド解除", "解除", "をフレンドから解除します。\nよろしいですか。",
          &UserProfileContent::ExecuteFriendBreak);
}

// The four friend buttons share this dialog. They differ in the texts and in the method that runs
// once the player confirms.
void UserProfileContent::Confirm(const char* title, const char* action, const char* question,
                                 void (UserProfileContent::*execute)(const User&)) {
  DialogManager::Instance()->OpenConfirmation(
      *this, title, engine::Literal(userInfo_->Name) + question,
      [this, execute] { (this->*execute)(userInfo_); }, action);
}

void UserProfileContent::ExecuteFriendApply(const User& info) {
  Start(Execute(FriendApi::SendRequest(info->Code), "フレンド申請", "にフレンド申請しました。", [] {}));
}

void UserProfileContent::ExecuteApproveFriendApply(const User& info) {
  // Changes the held lists as the server has changed its own, so no new fetch is needed. The new
  // entry carries just the code, which is what Holds and Remove compare. The code is copied
  // because the answer comes after this method has returned.
  auto befriend = [this, code = info->Code] {
    AttributionManager::SendEvent(AttributionEventString::AddFriend);
    Remove(friendRequests_, code);
    friends_.push_back(VORN::FriendInfo{.UserCode = code});
  };
  Start(Execute(FriendApi::ApproveRequest(info->Code), "フレンド申請承認", "のフレンド申請を承認しました。",
                befriend));
}

void UserProfileContent::ExecuteRejectFriendApply(const User& info) {
  Start(Execute(FriendApi::RejectRequest(info->Code), "フレンド申請拒否", "のフレンド申請を拒否しました。",
                [this, code = info->Code] { Remove(friendRequests_, code); }));
}

void UserProfileContent::ExecuteFriendBreak(const User& info) {
  Start(Execute(FriendApi::BreakFriend(info->Code), "フレンド解除", "にフレンド解除しました。",
                [this, code = info->Code] { Remove(friends_, code); }));
}

engine::Routine<> UserProfileContent::Execute(FriendApi::Operation call, const char* title,
                                              const char* doneText, std::function<void()> apply) {
  Loading busy;
  // Taken before the wait, since SetDatum may replace userInfo_ in the meantime and the message
  // must name the player who was asked about.
  auto name = engine::Literal(userInfo_->Name);
  if (co_await std::move(call)) {
    apply();
    DialogManager::Instance()->OpenMessage(title, name + doneText);
  } else {
    // A refusal can mean that the held lists are out of date, for instance when the other player
    // has acted first. Both are fetched again, and a null one leaves the held list as it is.
    auto friends = co_await FriendApi::GetFriendList();
    auto requests = co_await FriendApi::GetFriendRequestList();
    SetFriendInfo(friends.value_or(FriendInfos()), requests.value_or(FriendInfos()));
  }
  // Runs after success and failure alike, once the lists are settled.
  ChangeFriendMenu();
}

void UserProfileContent::OnClickDMSendButton() {
  if (onClickDMEvent_) onClickDMEvent_(userInfo_);
}

void UserProfileContent::PushLikeButon() {
  auto userId = userInfo_ ? CircleUtility::ParseId(userInfo_->Id) : std::nullopt;
  if (!userId) return;
  // Keeps the toggle on even if the press turned it off. Set silently, because the changed event
  // would call this method again.
  likeButton->SetSilently(true);
  likeButton->SetInteractable(false);
  Start(UserProfileUpdateApi::SendLikeStamp(*userId));
  // The balloon does not wait for the server's answer.
  SpeechBalloonFadeInOut();
}

void UserProfileContent::SpeechBalloonFadeInOut() {
  speechBalloon->SetAlpha(0);
  // Fades in during the first second, stays until the second one ends, and is gone after three.
  engine::Sequence(*this).Append(FadeTo(*speechBalloon, 1, 1)).Insert(2, FadeTo(*speechBalloon, 0, 1));
}

void UserProfileContent::LoadModel(VORN::Ref<VORN::UserCardInfo> userCard) {
  if (!modelRoot) return base::Log::Warn("モデルのルートオブジェクトを設定してください");
  // An inactive object, a model already in place or a load still running ends the call, so
  // repeated calls from SetDatum and OnEnabled do not stack models.
  if (!IsActive() || modelRoot->Child(0) || loadingModel_.IsRunning()) return;
  loadingModel_ = Start(CreateModel(userCard));
}

engine::Routine<> UserProfileContent::CreateModel(VORN::Ref<VORN::UserCardInfo> userCard) {
  if (!userCard) base::Log::Warn("プロフィールカードが正しくありません。仮の値を使用します");
  // A profile without a card still gets a model, that of FirstFighter, with no skins set below.
  int64_t id = userCard ? userCard->CharacterCardId : NamedRows::FirstFighter;
  auto model = co_await ModelUtility::CreateModel(id, modelRoot, userCard, modelLayer_);
  if (!model) co_return;
  // Relative to the model's own scale: one that arrives at 1.5 ends at 1.2.
  model->SetLocalScale(model->LocalScale() * 0.8f);
  if (userCard) ModelUtility::SetupSkin(model.Get(), userCard->SkinIds);
  auto* row = MasterDataCollection::FindCharacterCard(id);
  // The voice is an extra: without a tap target or a row for the card, the model simply stands
  // without one.
  if (!characterTap || !row) co_return;
  auto voices = co_await FetchVoices(row->characterId, {TapVoice});
  characterTap->SetVoice(row->characterId, voices);
}

void UserProfileContent::DestoryModel() {
  // Stopped first, as a load still running could put a model under the root after the loop has
  // emptied it. The loop takes the first child each time, so it relies on Destroy removing the
  // child at once.
  loadingModel_.Stop();
  while (modelRoot.Lives() && modelRoot->Child(0)) modelRoot->Child(0)->Destroy();
}

}
