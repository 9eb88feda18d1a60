#pragma once

#include <algorithm>

#include "core/State/SaveDataUtility.h"
#include "core/State/UserData.h"

namespace Vorn {

// The deck that was last used on this device. Another account may have fewer decks than the place that was
// remembered; its last one counts then. Absent without decks.
inline VORN::Ref<VORN::UserDeckInfo> LastUseDeck() {
  auto& decks = UserData::Instance().UserDecks();
  if (!decks.size()) return nullptr;
  auto index =
      std::clamp<int64_t>(SaveDataUtility::GameSaveDatum.LastUseDeckIndex, 0, int64_t(decks.size()) - 1);
  return std::next(decks.begin(), index)->second;
}

}
