#pragma once

#include <algorithm>

#include "core/State/SaveDataUtility.h"
#include "core/State/UserData.h"

namespace Vorn {

// The place of the deck that was last used on this device. Another account may have fewer decks than the
// place that was remembered; its last one counts then. 0 without decks.
inline int32_t LastUseDeckIndex(std::size_t deckCount = UserData::Instance().UserDecks().size()) {
  return std::clamp(SaveDataUtility::GameSaveDatum.LastUseDeckIndex, 0, std::max(int32_t(deckCount) - 1, 0));
}

// Absent without decks.
inline VORN::Ref<VORN::UserDeckInfo> LastUseDeck() {
  auto& decks = UserData::Instance().UserDecks();
  if (!decks.size()) return nullptr;
  return std::next(decks.begin(), LastUseDeckIndex())->second;
}

}
