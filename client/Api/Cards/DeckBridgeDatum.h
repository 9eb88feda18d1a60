#pragma once

#include "client/Frame/LoadedBridgeDatum.h"
#include "core/Shared/Services/CardInfo.h"

namespace Vorn {

// What the deck scene is given. The records are the ones that UserData holds.
struct DeckBridgeDatum : LoadedBridgeDatum<DeckBridgeDatum> {
  VORN::List<VORN::Ref<VORN::UserCardInfo>> CardInfos = decltype(CardInfos)::Empty();
  VORN::List<VORN::Ref<VORN::UserDeckInfo>> DeckInfos = decltype(DeckInfos)::Empty();
};

}
