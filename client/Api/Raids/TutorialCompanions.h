#pragma once

namespace Vorn {

// Seats the two scripted members of a new player's first battle in the tutorial's room. The server knows
// nothing of them.
void JoinTutorialCompanions();

}
