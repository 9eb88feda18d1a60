/*
 * Fetches or changes the direct message relations and keeps the badge's request count in step.
 * Both calls pass through CountRequests before the caller gets the reply.
 */
#include "client/Api/People/DirectMessageApi.h"

#include <algorithm>

#include "client/Net/WebApi.h"
#include "core/State/UserData.h"

namespace Vorn {

using Service = VORN::IDirectMessageSettingService;

// The relations tell how many requests still wait for the player's answer.
static Asking<DirectMessageRelations> CountRequests(Asking<DirectMessageRelations> asking) {
  auto relations = co_await std::move(asking);
  auto isWaiting = [](auto& entry) {
    return entry && entry->Relation == VORN::UserDirectMessageRelation::Requested;
  };
  // Both replies hold the whole list, so the count is set afresh, not adjusted: three entries with
  // two Requested give 2. Without a reply the old count stays.
  if (relations)
    UserData::Instance().BadgeInfo()->DirectMessageRequestCount =
        int32_t(std::ranges::count_if(*relations, isWaiting));
  co_return relations;
}

Asking<DirectMessageRelations> DirectMessageApi::GetDirectMessageRelationAsync() {
  return CountRequests(WebApi::Ask(Service::GetDirectMessageRelationAsync));
}

Asking<DirectMessageRelations>
DirectMessageApi::UpdateRelationAsync(int64_t targetUserId, VORN::UserDirectMessageRelation relation) {
  return CountRequests(WebApi::Ask(Service::UpdateRelationAsync, targetUserId, relation));
}

}
