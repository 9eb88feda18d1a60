#pragma once

#include "engine/Core/Routine.h"

namespace Vorn {

class QuestApi {
public:
  // Fills the cache `Quest`. False after a failure, which the player has been told.
  static engine::Routine<bool> GetUserQuest();
};

}
