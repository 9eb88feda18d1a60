#include "client/Scenes/Battle/Input/BattlePointerInputModule.h"

namespace Battle::UI {

void BattlePointerInputModule::OnCreated() {
  engine::Input::SetChooser(Life(), [this](auto& hits) { return FindFirstRaycastInBattle(hits); });
}

engine::Input::Hit
BattlePointerInputModule::FindFirstRaycastInBattle(const std::vector<Hit>& candidates) const {
  for (auto& camera : cameras) {
    for (auto& hit : candidates) {
      if (hit.object && (!hit.camera || hit.camera == camera)) return hit;
    }
  }
  for (auto& hit : candidates) {
    if (hit.object) return hit;
  }
  return {};
}

}
