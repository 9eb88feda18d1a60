#include "client/Frame/SceneApiLoader.h"

#include <map>

#include "base/Log.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"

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
  SetDialogParent(dialogParent);
  while (true) {
    ApiCompleteCount = 0;
    ApiSuccessed = true;
    try {
      info = co_await SelectSceneApi(info);
    } catch (...) {
      base::Log::CurrentException("loading what the scene " + info.SceneName + " needs");
      ApiSuccessed = false;
    }
    co_await engine::Until([this] { return AllowFinishCheck; });
    if (ApiSuccessed || !co_await WebApiFailedDialog()) break;
  }
  // What calls have opened here would outlive its manager.
  if (auto dialogs = DialogManager::Instance()) dialogs->AllClose();
  SetDialogParent(nullptr);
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

engine::Routine<bool> SceneApiLoader::WebApiFailedDialog() {
  choice_.reset();
  if (!DialogManager::Instance()) co_return false;
  auto& text =
      SimpleTextDialogContent::Create("通信に失敗しました\n通信環境のいい場所でもう一度お試しください");
  // The size at which the advice fits into one line.
  text.SetTextSize(38);
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting("エラー", {{0, "タイトルへ", ButtonType::Negative}, {1, "リトライ"}},
                          [this](int32_t id) { choice_ = id == 1; }),
      text);
  co_await engine::Until([this] { return choice_.has_value(); });
  co_return *choice_;
}

void SceneApiLoader::SetDialogParent(engine::Handle<engine::Object> parent) {
  if (auto dialogs = DialogManager::Instance()) dialogs->SetOverrideParent(parent);
}

void SceneApiLoader::UpdateBridgeData(SceneInfo& info, std::shared_ptr<BridgeDatumBase> apiBridge) {
  if (!apiBridge) return;
  if (info.BridgeData.IsEmpty()) {
    info.BridgeData = apiBridge;
  } else if (auto* datum = info.BridgeData.Datum()) {
    datum->AddBridgeDatum(*apiBridge);
  }
}

}
