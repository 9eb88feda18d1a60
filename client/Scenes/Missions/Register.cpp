/*
 * Puts the mission scene on the client's registers: its depth, the request whose answer its bridge
 * data carries, and the components it is built from.
 */
#include "client/Frame/SceneApiLoader.h"
#include "client/Frame/SceneDepths.h"
#include "client/Scenes/Missions/MissionController.h"
#include "engine/Core/ComponentType.h"

namespace Vorn {

static SceneApi Preload() {
  // Both lambdas share this datum, so the second hands over what the first has stored.
  auto datum = std::make_shared<MissionBridgeDatum>();
  auto keep = [datum](auto& lists) { datum->MissionInfo = *lists; };
  return {{{[] { return MissionApi::GetMissionInfo(); }, keep}}, [datum] { return datum; }};
}

void RegisterScenesMissions() {
  SceneDepths::Register("Mission", 0);
  SceneApiLoader::Register("Mission", Preload);
  using engine::RegisterComponent;
  RegisterComponent<MissionBer>("MissionBer");
  RegisterComponent<MissionController>("MissionController");
  RegisterComponent<MissionDialogContent>("MissionDialogContent");
}

}
