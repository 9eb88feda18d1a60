#include "client/Api/People/DirectMessageApi.h"

#include "client/Net/WebApi.h"

namespace Vorn {

using Service = VORN::IDirectMessageSettingService;

Asking<DirectMessageRelations> DirectMessageApi::GetDirectMessageRelationAsync() {
  return WebApi::Ask(Service::GetDirectMessageRelationAsync);
}

Asking<DirectMessageRelations>
DirectMessageApi::UpdateRelationAsync(int64_t targetUserId, VORN::UserDirectMessageRelation relation) {
  return WebApi::Ask(Service::UpdateRelationAsync, targetUserId, relation);
}

}
