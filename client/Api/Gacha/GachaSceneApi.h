#pragma once

// Every call about gachas. What a reply changes in the player's cards, items, skins and coins is in the
// caches before `callback` runs; what a draw or a conversion has cost is left to the caller.

#include "client/Api/Callbacks.h"
#include "client/Api/Gacha/GachaDatum.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class GachaSceneApi {
  template <class T> using Reply = Callback<VORN::Ref<T>>;
  template <class T> using ListReply = Callback<VORN::List<VORN::Ref<T>>>;

public:
  static engine::Routine<> GetGachaList(ListReply<VORN::GachaInfo> callback, ErrorCallback errorCallback);
  static engine::Routine<> GetCircleShopGacha(int64_t gachaId, Reply<VORN::GachaInfo> callback,
                                              ErrorCallback errorCallback);
  static engine::Routine<> GachaWinningRates(int64_t gachaId, Reply<VORN::GachaWinningRates> callback,
                                             ErrorCallback errorCallback);

  static engine::Routine<> RollGacha(int64_t id, VORN::Ref<GachaDrawDatum> datum,
                                     Reply<VORN::GachaResultInfo> callback, ErrorCallback errorCallback);
  static engine::Routine<> ConvertGemToGachaGem(int64_t gemAmount, Reply<VORN::GemConvertResultInfo> callback,
                                                ErrorCallback errorCallback);

  static engine::Routine<> GetGachaExchangeInfo(int64_t gachaId, Reply<VORN::GachaExchangeInfo> callback,
                                                ErrorCallback errorCallback);
  static engine::Routine<> ExchangeGachaCount(int64_t gachaId, int64_t itemId, int64_t gachaCount,
                                              Reply<VORN::GachaCountExchangeResultInfo> callback,
                                              ErrorCallback errorCallback);
  static engine::Routine<> GetExchangeGachaPointInfo(Reply<VORN::GachaPointExchangeInfo> callback,
                                                     ErrorCallback errorCallback);
  static engine::Routine<> ExchangeGachaPoint(int64_t id, Reply<VORN::GachaPointExchangeResultInfo> callback,
                                              ErrorCallback errorCallback);

  static engine::Routine<> GetShareGachaInfo(int64_t circleId, ListReply<VORN::ShareGachaInfo> callback,
                                             ErrorCallback errorCallback);
  // Fetches cards and items anew after the draw. When that fails, both callbacks are called.
  static engine::Routine<> RollShareGacha(int64_t circleId, int64_t shareGachaId,
                                          Reply<VORN::GachaResultInfo> callback, ErrorCallback errorCallback);
};

}
