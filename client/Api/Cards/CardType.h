#pragma once

#include "base/Enum.h"

namespace Vorn {

// The row of a deck that a card stands in. Tactics cards have none on the deck screen.
ENUM(CardType, Short, Long, Tactics)

// What the deck editor offers for a card.
ENUM(DeckCardType, None, Join, Remove)

}
