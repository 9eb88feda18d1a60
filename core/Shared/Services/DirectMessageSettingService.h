#pragma once

// Whom the player lets write directly.

#include "core/Shared/Service.h"
#include "core/Shared/Services/UserInfo.h"

namespace VORN {

// Accept both asks and grants; Denied are those whom the player has hidden.
ENUM(UserDirectMessageRelation, Accept, Denied, Requested)

struct DirectMessageRelationInfo {
  int64_t TargetUserId = 0;
  UserDirectMessageRelation Relation = {};
  Ref<::VORN::UserInfo> UserInfo;
  FIELDS(TargetUserId, Relation, UserInfo)
};

// Both answer with all relations.
CONTRACT(IDirectMessageSettingService, DirectMessageSettingServiceClient,
  (GetDirectMessageRelationAsync, Plain, List<Ref<DirectMessageRelationInfo>>()),
  (UpdateRelationAsync, Plain,
   List<Ref<DirectMessageRelationInfo>>(int64_t targetUserId, UserDirectMessageRelation relation)))

}
