#pragma once

// The screens that list a circle's members or applicants. They get them as MembersAndCircle, which may be old
// when the player comes back, so each fetches them itself. After an acceptance, a refusal or an expulsion it
// removes that row without asking the server again.

#include "client/Common/Members/CircleMemberListScroll.h"
#include "client/Scenes/Circles/CircleScreens.h"
#include "engine/Motion/Tween.h"

namespace Vorn {

class MemberScreenBase : public CirclePrefabBase, public IBridgeDataReceiver {
public:
  engine::Handle<CircleMemberListScroll> scroll;
  // Stands in for an empty list.
  engine::Handle<engine::Object> nonMemberObject;
  FIELDS(scroll, nonMemberObject)

  void ReceiveBridgeData(const base::Any& bridgeData) override;
  void OnCreated() override;
  virtual void OnClickMember(const CircleMemberRef& info) = 0;
  virtual void SetDatum(const CircleMemberRefs& list) { ShowList(list); }

protected:
  engine::Routine<> Load() override;
  virtual VORN::CircleRelationStatus ListedStatus() const { return VORN::CircleRelationStatus::Subscribed; }
  void ShowList(const CircleMemberRefs& members);
  // The member's user id. When that is no number, none, and the player reads `failure`.
  static std::optional<int64_t> UserIdOf(const CircleMemberRef& info, const char* failure);
  // The name as part of a text with markup.
  static std::string NameOf(const CircleMemberRef& info);

  CircleMemberRefs members_;
  CircleRef circle_ = VORN::CircleInfo{};
};

// A tap opens the member's profile.
class CircleMemberList : public MemberScreenBase {
public:
  BASE(MemberScreenBase)
  void OnClickMember(const CircleMemberRef& info) override;

private:
  engine::Routine<> OpenProfile(int64_t userId);
};

class MembershipApplication : public MemberScreenBase {
public:
  BASE(MemberScreenBase)
  void OnClickMember(const CircleMemberRef& info) override;

private:
  VORN::CircleRelationStatus ListedStatus() const override { return VORN::CircleRelationStatus::Pending; }
  engine::Routine<> ExecuteAcceptApplication(CircleMemberRef info);
  engine::Routine<> ExecuteRefuseApplication(CircleMemberRef info);
  void OnDecided(const CircleMemberRef& info, const char* title, const char* outcome);
  engine::Routine<> UpdateBadgeInfo();
};

class Expulsion : public MemberScreenBase {
public:
  BASE(MemberScreenBase)
  void OnClickMember(const CircleMemberRef& info) override;
  // Everybody but the master.
  void SetDatum(const CircleMemberRefs& list) override;

private:
  engine::Routine<> ExecuteKick(CircleMemberRef info);
};

// The master hands over that role, and appoints and removes sub-masters. A tap on a role slides the list of
// members in; the back button first slides it out again.
class RoleManagement : public MemberScreenBase {
public:
  MEMBER_ENUM(RoleManagementState, None, ChangeMaster, ChangeSubMaster, AddSubMaster)
  static constexpr float SlideWidth = 1080, SlideSeconds = 0.5f;

  engine::Handle<CircleMemberItem> masterPrefab;
  std::vector<engine::Handle<CircleMemberItem>> SubMasterPrefabs;
  engine::Handle<engine::Object> hierarchyObject, memberListObject;
  BASE(MemberScreenBase)
  FIELDS(masterPrefab, SubMasterPrefabs, hierarchyObject, memberListObject)

  void OnStart() override;
  void SetDatum(const CircleMemberRefs& list) override { OnReceiveCircleMembers(list); }

  void OnClickMaster(const CircleMemberRef& info) { Choose(RoleManagementState::ChangeMaster, info); }
  void OnClickSubMaster(const CircleMemberRef& info) { Choose(RoleManagementState::ChangeSubMaster, info); }
  void OnClickAddSubMaster() { Choose(RoleManagementState::AddSubMaster, VORN::CircleMemberInfo{}); }
  void OnClickNonMemberObject() { MoveScroll(false); }
  void OnClickMember(const CircleMemberRef& info) override;
  OPERATIONS(OnClickAddSubMaster, OnClickNonMemberObject)

private:
  engine::Routine<> Load() override;
  void SetMasterAndSubMaster();
  void Choose(RoleManagementState state, CircleMemberRef role);
  void MoveScroll(bool isInnner);
  void Slide(bool isInnner);
  // {0} in the question is the member's name.
  void OpenConfirmDialog(const char* question, const CircleMemberRef& info, VORN::MemberHierarchy hierarchy);
  engine::Routine<> ElevateHierarchy(int64_t circleId, int64_t userId, VORN::MemberHierarchy hierarchy);
  void OnReceiveCircleMembers(const CircleMemberRefs& members);

  CircleMemberRef master_, selectMember_;
  ContributionsRef contributionList_;
  RoleManagementState state_ = RoleManagementState::None;
  bool isInnerItemActive_ = false;
  engine::Tween slide_;
  // How far the panels stand left of their places.
  float shift_ = 0;
};

}
