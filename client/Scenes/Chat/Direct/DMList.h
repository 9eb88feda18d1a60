#pragma once

// The overlay's tab of direct messages: the partners with their unread counts, the requests that wait, and
// the list of those whom the player has hidden.

#include "client/Api/People/DirectMessageApi.h"
#include "client/Common/Overlay/CirclePrefabBase.h"
#include "client/Common/Overlay/CommunicationFooter.h"
#include "client/Scenes/Chat/Direct/DMListScroll.h"

namespace Vorn {

class DMList : public CirclePrefabBase {
public:
  MEMBER_ENUM(DMListState, DMList, DMRequestList)

  engine::Handle<DMListScroll> dmListScroll;
  engine::Handle<engine::Object> nonListObject;
  engine::Handle<engine::Label> nonListText;
  engine::Handle<CommunicationFooter> footer;
  engine::Handle<Badge> dmBadge, dmRequestBadge;
  FIELDS(dmListScroll, nonListObject, nonListText, footer, dmBadge, dmRequestBadge)

  void OnStart() override;
  // The tabs' toggles say "true" or "false".
  void OnChangeValueDMList(const std::string& isOn);
  void OnChangeValueDMRequestList(const std::string& isOn);
  void CallHideListInfos();
  OPERATIONS(OnChangeValueDMList, OnChangeValueDMRequestList, CallHideListInfos)
  void OnClickDM(const VORN::DirectMessageInfo& info);
  void OnClickRequestedDM(const VORN::DirectMessageInfo& info);

  void ChangeScroll(DMListState state);

private:
  using Relation = VORN::UserDirectMessageRelation;

  engine::Routine<> Load() override { return GetDMInfomation(); }
  // These three tell the screen of a failure.
  Asking<DirectMessageRelations> GetSelectTypeDMList(Relation type);
  engine::Routine<> GetDMInfomation();
  engine::Routine<bool> UpdateDirectMessage(int64_t userId, Relation relation);

  void UpdateBadgeInfo();
  engine::Routine<> Refuse(VORN::DirectMessageInfo info);
  engine::Routine<> Accept(VORN::DirectMessageInfo info);
  engine::Routine<> ShowHideList();
  engine::Routine<> Unhide(VORN::DirectMessageRelationInfo member);
  void OpenHideList(const DirectMessageRelations& hidden);
  void UnhideConfirmation(const DirectMessageRelations& hidden,
                          const VORN::DirectMessageRelationInfo& member);
  void UnhideCheck(const base::Text& name);

  DirectMessageInfos dmList_, dmRequestList_;
  DMListState state_ = DMListState::DMList;
};

}
