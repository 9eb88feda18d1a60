#pragma once

// The commands of drive files for battles. The first five make the lobby's calls, so that no lobby is needed.
//
//   battle start [N]        alone into the Nth battle that the circle's raid offers; a tutee into the lesson
//   battle room [N]         makes a room for it      battle join     enters the circle's first room
//   battle sortie           the room's master sends all out          battle enter    goes to the scene
//
//   wait battle STATE [SECONDS]      a BattleController::State
//   wait units N   wait enemies N   wait wave N     at least so many; `wait units 0` for none
//   wait chain     wait skill        members may join one; an own unit's is ready
//   wait orders             the battle takes touches: no opening, halt or chain is on
//   tap zone X Y    tap node N       a zone of the board; the Nth node of the summon circle
//   battle autoplay [no-skills]      plays by touch, beside the following lines, until the battle is over
//   battle cut              the connection to the battle's hub drops
//   battle agree NAME       all players who say so must have the same state

namespace Battle {

void RegisterBattleDrive();

}
