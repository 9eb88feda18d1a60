#pragma once

// What the gacha's scenes are entered with: "Gacha" with the offers, "GachaAnimation" and "GachaResult" with
// the outcome of one draw.
//
//   SceneManager::NextScene({"GachaAnimation", 1, TransitionType::Fade, GachaBridgeDatum{…}});

#include "client/Api/Gacha/GachaDatum.h"
#include "client/Frame/SceneInfo.h"
#include "core/Shared/Services/CircleInfo.h"
#include "core/Shared/Services/TutorialService.h"

namespace Vorn {

using GachaExchangeInfos = base::List<VORN::Ref<VORN::GachaExchangeInfo>>;

// The first entry of that gacha; absent when there is none.
inline VORN::Ref<VORN::GachaExchangeInfo> FindExchangeInfo(const GachaExchangeInfos& infos, int64_t gachaId) {
  for (auto& info : infos) {
    if (info && info->GachaId == gachaId) return info;
  }
  return nullptr;
}

struct GachaStartBridgeDatum : BridgeDatumBase {
  base::List<VORN::Ref<VORN::GachaInfo>> Gachas;
  // The ceiling count of each gacha.
  GachaExchangeInfos ExchangeInfos;
  VORN::Ref<VORN::GachaPointExchangeInfo> ExchangeGachaPointInfos = VORN::GachaPointExchangeInfo{};
  // The gacha to show first; an id that is not listed shows the first one.
  int64_t GachaId = 0;

  GachaStartBridgeDatum() = default;
  GachaStartBridgeDatum(base::List<VORN::Ref<VORN::GachaInfo>> gachaInfos,
                        GachaExchangeInfos gachaExchangeInfos,
                        VORN::Ref<VORN::GachaPointExchangeInfo> gachaExchangePointInfos, int64_t gachaId)
      : Gachas(std::move(gachaInfos)), ExchangeInfos(std::move(gachaExchangeInfos)),
        ExchangeGachaPointInfos(std::move(gachaExchangePointInfos)), GachaId(gachaId) {}

  void AddBridgeDatum(const BridgeDatumBase& bridge) override {
    auto* loaded = dynamic_cast<const GachaStartBridgeDatum*>(&bridge);
    if (!loaded) return;
    auto chosen = GachaId;
    *this = *loaded;
    if (chosen) GachaId = chosen;
  }
};

ENUM(GachaType, Normal, ShareGacha)

struct GachaBridgeDatum {
  // A draw has one of the two results.
  VORN::Ref<VORN::GachaResultInfo> GachaResultInfo;
  base::List<VORN::Ref<VORN::TutorialGachaResultInfo>> TutorialGachaResultInfo;
  Vorn::GachaType GachaType = Vorn::GachaType::Normal;
  // Only for a share gacha, which in turn has no "before" record and no GachaDatum.
  VORN::Ref<VORN::CircleInfo> CircleInfo;
  VORN::Ref<VORN::GachaExchangeInfo> BeforeExchangeInfo, AfterExchangeInfo;
  VORN::Ref<Vorn::GachaDatum> GachaDatum;

  bool IsTutorial() const { return !TutorialGachaResultInfo.IsNull(); }
  // The unique card ids of the character cards drawn, in their order; 0 for an absent entry.
  std::vector<int64_t> CharacterCardIds() const {
    std::vector<int64_t> ids;
    for (auto& entry : TutorialGachaResultInfo) ids.push_back(entry ? entry->CharacterCardId : 0);
    if (IsTutorial() || !HasCharacterCards()) return ids;
    for (auto& item : GachaResultInfo->Items) ids.push_back(item ? item->Id : 0);
    return ids;
  }
  bool HasCharacterCards() const {
    return IsTutorial() ||
           (GachaResultInfo && GachaResultInfo->RewardType == VORN::GachaRewardType::CharacterCard);
  }
};

}
