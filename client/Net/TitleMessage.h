#pragma once

#include "engine/Core/Routine.h"

namespace Vorn {

// The last message before the title: something is lost without which the game can't go on. It takes the place
// of every open dialog, and closing it returns to the title. During a scene change it waits for the new
// scene; if that is the title, there is nothing left to say.
class TitleMessage {
public:
  // Ends at the title. Until then a message that has gone unanswered comes again, as after a room that breaks
  // up; but a battle that has begun all the same is fought to its end. One that matters only to a scene is
  // started as that scene's routine, and goes with it.
  static engine::Routine<> Show(base::Text text);
};

}
