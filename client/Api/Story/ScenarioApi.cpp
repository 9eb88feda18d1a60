#include "client/Api/Story/ScenarioApi.h"

#include "client/Api/Cards/Holdings.h"
#include "client/Net/WebApi.h"
#include "core/State/UserData.h"

namespace Vorn {

using namespace VORN;

Asking<List<Ref<ScenarioInfo>>> ScenarioApi::GetOpenScenario() {
  return WebApi::Ask(IScenarioService::GetReleasedScenarioListAsync);
}

Asking<Ref<ReleaseScenarioResultInfo>> ScenarioApi::OpenScenario(int64_t id, Ref<ResourceInfo> resource) {
  auto paid = co_await WebApi::Ask(IScenarioService::ReleaseScenarioAsync, id, resource);
  if (auto item = paid ? Holdings::FindItem(paid->ItemId) : nullptr) {
    item->Quantity -= paid->ItemAmount;
    UserData::Instance().UpdateUserItem(item);
  }
  co_return paid;
}

Asking<void> ScenarioApi::ReadScenario(int64_t id) { return WebApi::Ask(IScenarioService::ReadScenario, id); }

}
