#include "client/Frame/SceneApiLoader.h"

#include <map>

namespace Vorn {

namespace {
auto& Registered() {
  static std::map<std::string, std::function<SceneApi()>> registered;
  return registered;
}
}

void SceneApiLoader::Register(const std::string& sceneName, std::function<SceneApi()> make) {
  Registered()[sceneName] = std::move(make);
}

engine::Routine<SceneInfo> SceneApiLoader::LoadSceneApi(SceneInfo info) {
  while (true) {
    ApiCompleteCount = 0;
    ApiSuccessed = true;
    info = co_await SelectSceneApi(info);
    co_await engine::Until([this] { return AllowFinishCheck; });
    if (ApiSuccessed || !co_await WebApiFailedDialog()) break;
  }
  co_return info;
}

engine::Routine<SceneInfo> SceneApiLoader::SelectSceneApi(SceneInfo info) {
  ApiTotalCount = 0;
  auto found = Registered().find(info.SceneName);
  if (found == Registered().end()) co_return info;
  auto api = found->second();
  ApiTotalCount = int32_t(api.Steps.size());
  for (auto& step : api.Steps) {
    co_await step([loader = engine::Handle(this)] {
      if (loader) loader->ApiSuccessed = false;
    });
    if (!ApiSuccessed) co_return info;
    ++ApiCompleteCount;
  }
  if (api.Datum) UpdateBridgeData(info, api.Datum());
  co_return info;
}

void SceneApiLoader::OnDestroyed() {}

engine::Routine<bool> SceneApiLoader::WebApiFailedDialog() { co_return false; }

void SceneApiLoader::UpdateBridgeData(SceneInfo& info, std::shared_ptr<BridgeDatumBase> apiBridge) {
  if (!apiBridge) return;
  if (info.BridgeData.IsEmpty()) {
    info.BridgeData = apiBridge;
  } else if (auto* datum = info.BridgeData.Datum()) {
    datum->AddBridgeDatum(*apiBridge);
  }
}

}
