/*
 * Runs the server calls registered for a scene, puts what they gathered into the request's bridge
 * data, and repeats the whole set while the player asks for it. LoadSceneApi drives the loop;
 * SelectSceneApi makes one attempt and leaves the outcome in ApiSuccessed. The counters and
 * AllowFinishCheck are shared with the scene manager, which reads the progress and signals that
 * the screen is covered.
 */
#include "client/Frame/SceneApiLoader.h"

#include <map>

#include "base/Log.h"
#include "client/Frame/SceneManager.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"

namespace Vorn {

namespace {
auto& Registered() {
  // Built on first use, so registering works even while other static objects are still being set
  // up.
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
      // A failed attempt leaves the request as it was, so a retry starts from the caller's own
      // data.
      info = co_await SelectSceneApi(info);
    } catch (...) {
      base::Log::CurrentException("loading what the scene " + info.SceneName + " needs");
      ApiSuccessed = false;
    }
    co_await engine::Until([this] { return AllowFinishCheck; });
    if (ApiSuccessed) break;
    co_await engine::Until([this] { return !IsAnythingTold(); });
    // ApiSuccessed is still false here, so the caller gives the change up.
    if (SceneManager::IsReturning()) break;
    auto isToRetry = co_await WebApiFailedDialog();
    if (!isToRetry.value_or(false)) break;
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
    ApiSuccessed = co_await step.Run();
    if (!ApiSuccessed) co_return info;
    ++ApiCompleteCount;
  }
  // Reached only when all steps have answered; half a set is never handed on.
  if (api.Datum) UpdateBridgeData(info, api.Datum());
  co_return info;
}

bool SceneApiLoader::IsAnythingTold() const { return !dialogParent->GetAllBelow<Dialog>().empty(); }

engine::Routine<std::optional<bool>> SceneApiLoader::WebApiFailedDialog() {
  auto dialogs = DialogManager::Instance();
  if (!dialogs) co_return std::nullopt;
  auto& text =
      SimpleTextDialogContent::Create("通信に失敗しました\n通信環境のいい場所でもう一度お試しください");
  // The size at which the advice fits into one line.
  text.SetTextSize(38);
  // Shared with the button's callback, which may outlive this routine. Button 1 stores true,
  // button 0 false.
  auto choice = std::make_shared<std::optional<bool>>();
  auto parent = std::exchange(dialogs->OverrideParent, dialogParent);
  dialogs->OpenDialog(SimpleDialogSetting("エラー",
                                          {{0, "タイトルへ", ButtonType::Negative}, {1, "リトライ"}},
                                          [choice](int32_t id) { *choice = id == 1; }),
                      text);
  dialogs->OverrideParent = parent;
  auto dialog = dialogs->CurrentDialog;
  // If the dialog vanishes unanswered, the wait ends with nothing, which LoadSceneApi treats like
  // the title.
  co_await engine::Until([choice, dialog] { return choice->has_value() || !dialog.Lives(); });
  co_return *choice;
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
