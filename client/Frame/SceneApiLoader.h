#pragma once

// Asks the server for what a scene can't do without, before that scene takes over. Which calls these are,
// each scene's own module has registered:
//
//   SceneApiLoader::Register("Mission", [] {
//     auto datum = std::make_shared<MissionBridgeDatum>();
//     auto keep = [datum](auto& missions) { datum->MissionInfo = *missions; };
//     return SceneApi{{{[] { return MissionApi::GetMissionInfo(); }, keep}}, [datum] { return datum; }};
//   });
//
// They run one after another. When one fails the player chooses: all of them once more, or the title.

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/Frame/SceneInfo.h"
#include "engine/Core/Object.h"

namespace Vorn {

// One call: `ask` starts it and returns a routine that ends with the answer, or with nothing after a failure;
// `keep`, which may be left out, takes the answer.
class SceneApiStep {
public:
  template <class Ask>
    requires std::invocable<Ask&>
  SceneApiStep(Ask ask) : SceneApiStep(std::move(ask), [](auto&&...) {}) {}
  template <class Ask, class Keep>
  SceneApiStep(Ask ask, Keep keep)
      : run_([ask = std::move(ask), keep = std::move(keep)] { return Run(ask(), keep); }) {}

  // Whether there was an answer.
  engine::Routine<bool> Run() const { return run_(); }

private:
  template <class Answer, class Keep>
  static engine::Routine<bool> Run(engine::Routine<Answer> asking, Keep keep) {
    auto answer = co_await std::move(asking);
    if (!answer) co_return false;
    if constexpr (std::is_same_v<Answer, bool>) {
      keep();
    } else if constexpr (requires { answer.has_value(); }) {
      keep(*answer);
    } else {
      keep(answer);
    }
    co_return true;
  }

  std::function<engine::Routine<bool>()> run_;
};

struct SceneApi {
  std::vector<SceneApiStep> Steps;
  // What the steps have gathered.
  std::function<std::shared_ptr<BridgeDatumBase>()> Datum;
};

class SceneApiLoader : public engine::Component {
public:
  // `make` is called anew for every attempt. Scenes without an entry need nothing.
  static void Register(const std::string& sceneName, std::function<SceneApi()> make);

  // Ends with the request to go on with, or with ApiSuccessed false when the player chose the title.
  engine::Routine<SceneInfo> LoadSceneApi(SceneInfo info);

  // Above every cover the player reads that the connection has failed: true for another try, false for the
  // title, nothing when the question went away by itself.
  engine::Routine<std::optional<bool>> WebApiFailedDialog();
  static engine::Handle<SceneApiLoader> Instance() { return instance_; }

  // The scene manager sets this when the screen is covered; the load doesn't end before.
  bool AllowFinishCheck = false;
  bool ApiSuccessed = false;
  int32_t ApiTotalCount = 0, ApiCompleteCount = 0;

  // Where dialogs lie during a change, above the cover.
  engine::Handle<engine::Object> dialogParent;
  FIELDS(dialogParent)

  void OnCreated() override { instance_ = this; }
  void OnDestroyed() override { SetDialogParent(nullptr); }

private:
  engine::Routine<SceneInfo> SelectSceneApi(SceneInfo info);
  // What the call layer has told during the change, such as a maintenance, is read first.
  bool IsAnythingTold() const;
  static void SetDialogParent(engine::Handle<engine::Object> parent);
  static void UpdateBridgeData(SceneInfo& info, std::shared_ptr<BridgeDatumBase> apiBridge);

  static inline engine::Handle<SceneApiLoader> instance_;
};

}
