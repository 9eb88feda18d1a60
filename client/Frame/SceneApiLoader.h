#pragma once

// Asks the server for what a scene can't do without, before that scene takes over. Which calls these are,
// each scene's own module has registered:
//
//   SceneApiLoader::Register("Mission", [] {
//     auto datum = std::make_shared<MissionBridgeDatum>();
//     auto keep = [datum](auto& missions) { datum->MissionInfo = missions; };
//     return SceneApi{{std::bind_front(MissionApi::GetMissionInfo, keep)}, [datum] { return datum; }};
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

struct SceneApi {
  using Failed = std::function<void()>;
  // A step reports its failure by calling `failed`, and ends in any case.
  std::vector<std::function<engine::Routine<>(Failed failed)>> Steps;
  // What the steps have gathered.
  std::function<std::shared_ptr<BridgeDatumBase>()> Datum;
};

class SceneApiLoader : public engine::Component {
public:
  // `make` is called anew for every attempt. Scenes without an entry need nothing.
  static void Register(const std::string& sceneName, std::function<SceneApi()> make);

  // Ends with the request to go on with, or with ApiSuccessed false when the player chose the title.
  engine::Routine<SceneInfo> LoadSceneApi(SceneInfo info);

  // The scene manager sets this when the screen is covered; the load doesn't end before.
  bool AllowFinishCheck = false;
  bool ApiSuccessed = false;
  int32_t ApiTotalCount = 0, ApiCompleteCount = 0;

  // Where dialogs lie during a change, above the cover.
  engine::Handle<engine::Object> dialogParent;
  FIELDS(dialogParent)

  void OnDestroyed() override { SetDialogParent(nullptr); }

private:
  engine::Routine<SceneInfo> SelectSceneApi(SceneInfo info);
  // Whether to try again.
  engine::Routine<bool> WebApiFailedDialog();
  static void SetDialogParent(engine::Handle<engine::Object> parent);
  static void UpdateBridgeData(SceneInfo& info, std::shared_ptr<BridgeDatumBase> apiBridge);

  std::optional<bool> choice_;
};

}
