#include "client/Api/People/DirectMessageApi.h"

#include "client/Api/People/PlainCall.h"

namespace Vorn {

using Service = VORN::IDirectMessageSettingService;

engine::Routine<> DirectMessageApi::GetDirectMessageRelationAsync(Callback<DirectMessageRelations> callback,
                                                                  ErrorCallback errorCallback) {
  return PlainCall(WebApi::Call(Service::GetDirectMessageRelationAsync), callback, errorCallback);
}

engine::Routine<> DirectMessageApi::UpdateRelationAsync(int64_t targetUserId,
                                                        VORN::UserDirectMessageRelation relation,
                                                        Callback<DirectMessageRelations> callback,
                                                        ErrorCallback errorCallback) {
  return PlainCall(WebApi::Call(Service::UpdateRelationAsync, targetUserId, relation), callback,
                   errorCallback);
}

}
