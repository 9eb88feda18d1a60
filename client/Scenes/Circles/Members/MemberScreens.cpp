#include "client/Scenes/Circles/Members/MemberScreens.h"

#include "base/Format.h"
#include "base/Log.h"
#include "client/Api/Circles/CircleUtility.h"
#include "client/Api/Home/BadgeApi.h"
#include "client/Api/People/UserProfileUpdateApi.h"
#include "client/Api/Raids/CircleRaidApi.h"
#include "client/Common/Overlay/CommunicationSceneController.h"
#include "client/Common/Platform/AttributionManager.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"
#include "core/State/UserData.h"
#include "engine/Motion/Tweens.h"

namespace Vorn {

using VORN::MemberHierarchy;

namespace {

CircleMemberRefs Without(CircleMemberRefs members, MemberHierarchy hierarchy) {
  std::erase_if(members, [&](auto& member) { return member->Hierarchy == hierarchy; });
  return members;
}

}

void MemberScreenBase::ReceiveBridgeData(const base::Any& bridgeData) {
  auto* pair = bridgeData.As<MembersAndCircle>();
  if (!pair) return;
  members_ = pair->first;
  if (pair->second) circle_ = pair->second;
}

void MemberScreenBase::OnCreated() {
  CirclePrefabBase::OnCreated();
  // The rows are made later, so they click here.
  scroll->SetClickEvent([this](auto& info) {
    OnClickPlaySe();
    OnClickMember(info);
  });
}

engine::Routine<> MemberScreenBase::Load() {
  Loading busy;
  auto members = co_await CircleApi::ListUserCircle(circle_->Id, ListedStatus());
  members ? void(members_ = *members) : WebApiFailed();
  SetDatum(members_);
}

void MemberScreenBase::ShowList(const CircleMemberRefs& members) {
  nonMemberObject->SetActive(members.empty());
  scroll->Owner().SetActive(!members.empty());
  if (!members.empty()) scroll->Setup(members, *circle_);
}

std::optional<int64_t> MemberScreenBase::UserIdOf(const CircleMemberRef& info, const char* failure) {
  auto id = CircleUtility::ParseId(info->UserInfo->Id);
  if (id) return id;
  base::Log::Error("not a user id: " + info->UserInfo->Id);
  ShowResult("情報", failure);
  return std::nullopt;
}

std::string MemberScreenBase::NameOf(const CircleMemberRef& info) {
  return engine::Literal(info->UserInfo->Name);
}

void CircleMemberList::OnClickMember(const CircleMemberRef& info) {
  if (auto id = CircleUtility::ParseId(info->UserInfo->Id)) Start(OpenProfile(*id));
}

engine::Routine<> CircleMemberList::OpenProfile(int64_t userId) {
  Loading busy;
  auto user = co_await UserProfileUpdateApi::FriendSearch(userId);
  if (!user) co_return WebApiFailed();
  OpenCircleScreen("UserProfile", CirclePrefabManager::CurrentDepth() + 1, user);
}

void MembershipApplication::OnClickMember(const CircleMemberRef& info) {
  auto onSelect = Reply([this, info](int32_t id) {
    if (id == 2) Start(ExecuteAcceptApplication(info));
    if (id == 1) Start(ExecuteRefuseApplication(info));
  });
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting(
          "加入申請",
          {{0, "キャンセル", ButtonType::Negative}, {1, "拒否", ButtonType::Negative}, {2, "承認"}},
          onSelect),
      SimpleTextDialogContent::Create(NameOf(info) + "からの加入申請"));
}

engine::Routine<> MembershipApplication::ExecuteAcceptApplication(CircleMemberRef info) {
  auto id = UserIdOf(info, "承認できませんでした。\n再度実行してください。");
  if (!id) co_return;
  Loading busy;
  if (!co_await CircleApiCaller::AcceptApplication(Delivery::Circle::SelectCircleID(), *id))
    co_return OnChangeFailed();
  AttributionManager::SendEvent(AttributionEventString::JoinCircle);
  OnDecided(info, "加入許可", "の加入申請を承認しました。");
}

engine::Routine<> MembershipApplication::ExecuteRefuseApplication(CircleMemberRef info) {
  auto id = UserIdOf(info, "拒否できませんでした。\n再度実行してください。");
  if (!id) co_return;
  Loading busy;
  if (!co_await CircleApiCaller::RefuseApplication(Delivery::Circle::SelectCircleID(), *id))
    co_return OnChangeFailed();
  OnDecided(info, "加入拒否", "の加入申請を拒否しました。");
}

void MembershipApplication::OnDecided(const CircleMemberRef& info, const char* title, const char* outcome) {
  std::erase(members_, info);
  SetDatum(members_);
  ShowResult(title, NameOf(info) + outcome, Reply([this] { Start(UpdateBadgeInfo()); }));
}

engine::Routine<> MembershipApplication::UpdateBadgeInfo() {
  auto count = co_await BadgeApi::GetNewApplicationForCircleCount();
  if (!count) co_return WebApiFailed();
  UserData::Instance().BadgeInfo()->NewApplicationForCircleCount = *count;
}

void Expulsion::SetDatum(const CircleMemberRefs& list) { ShowList(Without(list, MemberHierarchy::Master)); }

void Expulsion::OnClickMember(const CircleMemberRef& info) {
  DialogManager::Instance()->OpenConfirmation(
      *this, "除名", NameOf(info) + "を除名します。\nよろしいですか。",
      [this, info] { Start(ExecuteKick(info)); }, "除名");
}

engine::Routine<> Expulsion::ExecuteKick(CircleMemberRef info) {
  auto id = UserIdOf(info, "除名できませんでした。\n再度実行してください。");
  if (!id) co_return;
  Loading busy;
  if (!co_await CircleApiCaller::Kick(Delivery::Circle::SelectCircleID(), *id)) co_return OnChangeFailed();
  std::erase(members_, info);
  SetDatum(members_);
  ShowResult("除名", NameOf(info) + "を除名しました。");
}

void RoleManagement::OnStart() {
  masterPrefab->SetCallback([this](auto& info) { OnClickMaster(info); });
  for (auto& row : SubMasterPrefabs) row->SetCallback([this](auto& info) { OnClickSubMaster(info); });
}

engine::Routine<> RoleManagement::Load() {
  Loading busy;
  // Without them the members show no numbers.
  contributionList_ = co_await CircleRaidApi::GetContributionList(Delivery::Circle::SelectCircleID());
  co_await MemberScreenBase::Load();
}

void RoleManagement::SetMasterAndSubMaster() {
  master_ = CircleUtility::FindMaster(members_);
  masterPrefab->Owner().SetActive(bool(master_));
  if (master_) masterPrefab->SetDatum(master_, contributionList_);
  auto submasters = members_;
  std::erase_if(submasters, [](auto& member) { return member->Hierarchy != MemberHierarchy::SubMaster; });
  for (std::size_t i = 0; i < SubMasterPrefabs.size(); ++i) {
    SubMasterPrefabs[i]->Owner().SetActive(i < submasters.size());
    if (i < submasters.size()) SubMasterPrefabs[i]->SetDatum(submasters[i], contributionList_);
  }
  if (CircleUtility::IsPlayer(master_)) return;
  ShowResult("情報", "メンバー情報が更新されたためサークルチャットに戻ります", [] {
    CommunicationSceneController::Instance()->ChangePrefab({"CircleChat", 3, OverlayTransition::Fade});
  });
}

void RoleManagement::Choose(RoleManagementState state, CircleMemberRef role) {
  MoveScroll(true);
  state_ = state;
  selectMember_ = std::move(role);
  auto candidates = Without(members_, MemberHierarchy::Master);
  if (state == RoleManagementState::AddSubMaster)
    candidates = Without(candidates, MemberHierarchy::SubMaster);
  ShowList(candidates);
}

void RoleManagement::MoveScroll(bool isInnner) {
  if (isInnerItemActive_ == isInnner) return;
  auto& overlay = *CommunicationSceneController::Instance();
  isInnner ? overlay.EnququeBackSceneAction(Reply([this] { Slide(false); }))
           : overlay.DeququeBackSceneAction();
  Slide(isInnner);
}

void RoleManagement::Slide(bool isInnner) {
  isInnerItemActive_ = isInnner;
  // On a wide screen the panel that is out would still be seen.
  hierarchyObject->SetActive(true);
  memberListObject->SetActive(true);
  auto move = [this](float shift) {
    for (auto& panel : {hierarchyObject, memberListObject}) {
      panel->SetOffset(panel->Offset() - engine::Vec2(shift - shift_, 0));
    }
    shift_ = shift;
  };
  slide_.Kill();
  slide_ =
      engine::Tweens::Count(*this, shift_, isInnner ? SlideWidth : 0, SlideSeconds, move)
          .OnEnd([this, isInnner] { (isInnner ? hierarchyObject : memberListObject)->SetActive(false); });
}

void RoleManagement::OnClickMember(const CircleMemberRef& info) {
  using enum RoleManagementState;
  if (state_ == None) {
    MoveScroll(false);
  } else if (state_ == ChangeMaster) {
    OpenConfirmDialog("マスターに{0}を任命します。\nよろしいですか。\n<color=Red>"
                      "任命すると役職管理ができなくなります。</color>",
                      info, MemberHierarchy::Master);
  } else if (state_ == ChangeSubMaster && info == selectMember_) {
    OpenConfirmDialog("サブマスター{0}を外します。\nよろしいですか。", info, MemberHierarchy::None);
  } else {
    OpenConfirmDialog("サブマスターに{0}を任命します。\nよろしいですか。", info, MemberHierarchy::SubMaster);
  }
}

void RoleManagement::OpenConfirmDialog(const char* question, const CircleMemberRef& info,
                                       MemberHierarchy hierarchy) {
  auto confirm = [this, info, hierarchy] {
    auto id = UserIdOf(info, "任命できませんでした。再度実施してください。");
    if (id) Start(ElevateHierarchy(Delivery::Circle::SelectCircleID(), *id, hierarchy));
  };
  DialogManager::Instance()->OpenConfirmation(*this, "情報", base::Format(question, NameOf(info)), confirm);
}

engine::Routine<> RoleManagement::ElevateHierarchy(int64_t circleId, int64_t userId,
                                                   MemberHierarchy hierarchy) {
  Loading busy;
  co_await CircleApi::ElevateHierarchy(circleId, userId, hierarchy);
  Reload();
}

void RoleManagement::OnReceiveCircleMembers(const CircleMemberRefs& members) {
  members_ = members;
  SetMasterAndSubMaster();
  MoveScroll(false);
}

}
