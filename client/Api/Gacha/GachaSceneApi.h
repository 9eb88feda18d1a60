#pragma once

// Every call about gachas. What a reply changes in the player's cards, items, skins and balances is in the
// caches when the routine ends.

#include "client/Api/Gacha/GachaBridgeDatum.h"
#include "client/Net/Answer.h"

namespace Vorn {

class GachaSceneApi {
  template <class T> using One = Asking<VORN::Ref<T>>;
  template <class T> using Many = Asking<VORN::List<VORN::Ref<T>>>;

public:
  static Many<VORN::GachaInfo> GetGachaList();
  static One<VORN::GachaInfo> GetCircleShopGacha(int64_t gachaId);
  static One<VORN::GachaWinningRates> GachaWinningRates(int64_t gachaId);

  static One<VORN::GachaResultInfo> RollGacha(int64_t id, VORN::Ref<GachaDrawDatum> datum);
  static One<VORN::GemConvertResultInfo> ConvertGemToGachaGem(int64_t gemAmount);

  static One<VORN::GachaExchangeInfo> GetGachaExchangeInfo(int64_t gachaId);
  // In the order of the gachas, without those for which there was no answer. Asks for all at once: one after
  // another takes many seconds on a slow line.
  static engine::Routine<GachaExchangeInfos>
  GetGachaExchangeInfos(VORN::List<VORN::Ref<VORN::GachaInfo>> gachas);
  static One<VORN::GachaCountExchangeResultInfo> ExchangeGachaCount(int64_t gachaId, int64_t itemId,
                                                                    int64_t gachaCount);
  static One<VORN::GachaPointExchangeInfo> GetExchangeGachaPointInfo();
  static One<VORN::GachaPointExchangeResultInfo> ExchangeGachaPoint(int64_t id);

  static Many<VORN::ShareGachaInfo> GetShareGachaInfo(int64_t circleId);
  static One<VORN::GachaResultInfo> RollShareGacha(int64_t circleId, int64_t shareGachaId);
};

}
