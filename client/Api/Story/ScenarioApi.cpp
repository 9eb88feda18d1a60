#include "client/Api/Story/ScenarioApi.h"

#include "client/Api/People/PlainCall.h"

namespace Vorn {

using namespace VORN;

engine::Routine<> ScenarioApi::GetOpenScenario(Callback<List<Ref<ScenarioInfo>>> callback,
                                               ErrorCallback errorCallback) {
  return PlainCall(WebApi::Call(IScenarioService::GetReleasedScenarioListAsync), callback, errorCallback);
}

engine::Routine<> ScenarioApi::OpenScenario(int64_t id, Ref<ResourceInfo> resource,
                                            Callback<Ref<ReleaseScenarioResultInfo>> callback,
                                            ErrorCallback errorCallback) {
  return PlainCall(WebApi::Call(IScenarioService::ReleaseScenarioAsync, id, resource), callback,
                   errorCallback);
}

engine::Routine<> ScenarioApi::ReadScenario(int64_t id, std::function<void()> callback,
                                            ErrorCallback errorCallback) {
  return PlainCall(WebApi::Call(IScenarioService::ReadScenario, id), callback, errorCallback);
}

}
