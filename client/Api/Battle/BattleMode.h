#pragma once

// What a screen tells the battle scene before it goes there.

#include "client/Frame/SceneManager.h"
#include "core/Shared/Hubs/RoomInfo.h"

namespace Battle {

struct BattleMode {
  // A battle hub leads the battle. Without one it starts by itself and nothing is sent.
  static inline bool IsMulti = false;

  // Goes to the battle that the hub has answered `ToBattleAsync` with.
  static void Enter(VORN::Ref<VORN::BattleData> data) {
    IsMulti = true;
    Vorn::SceneManager::NextScene({"Battle", 5, Vorn::TransitionType::Block, std::move(data)});
  }
};

}
