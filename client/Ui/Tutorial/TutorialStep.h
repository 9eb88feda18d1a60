#pragma once

#include "base/Enum.h"

namespace Vorn {

// How far a new player has come, as the server keeps it in the player's TutorialProgress.
ENUM(TutorialStep, Default, Start, FinishGacha = 10, FinishDeckMake = 20, FinishBattle = 30, ReceiveSkin = 40,
     FinishSetSkin = 50, FinishJoinCircle = 60, FinishPostCircleChat = 70, Finish = 80)

}
