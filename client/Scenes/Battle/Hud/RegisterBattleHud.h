#pragma once

namespace Vorn {

// The components of Input/, Hud/ and CutIns/.
void RegisterBattleHud();

}
