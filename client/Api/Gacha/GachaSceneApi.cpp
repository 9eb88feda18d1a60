#include "client/Api/Gacha/GachaSceneApi.h"

#include "client/Api/Gacha/GachaUtility.h"
#include "client/Net/WebApi.h"
#include "core/State/Account.h"
#include "core/State/KeepRewards.h"
#include "core/State/UserData.h"

namespace Vorn {

using namespace VORN;

auto GachaSceneApi::GetGachaList() -> Many<GachaInfo> {
  return WebApi::Ask(IGachaService::GetGachaListAsync);
}

auto GachaSceneApi::GetCircleShopGacha(int64_t gachaId) -> One<GachaInfo> {
  return WebApi::Ask(IGachaService::GetGachaInfoAsync, gachaId);
}

auto GachaSceneApi::GachaWinningRates(int64_t gachaId) -> One<VORN::GachaWinningRates> {
  return WebApi::Ask(IGachaService::GetGachaWinningRatesAsync, gachaId);
}

auto GachaSceneApi::RollGacha(int64_t id, Ref<GachaDrawDatum> datum) -> One<GachaResultInfo> {
  Ref<GachaResourceInfo> payment = GachaResourceInfo(*datum->Resource);
  payment->Count = datum->Price();
  auto result = co_await WebApi::Ask(IGachaService::RollGachaAsync, id, datum->Count, payment);
  if (!result) co_return nullptr;
  for (auto& item : result->Items) {
    if (item && item->IsExchanged) UserData::Instance().UpdateUserItem(item->ItemInfo);
    if (item && !item->IsExchanged) UserData::Instance().UpdateUserCard(item->CardInfo);
  }
  GachaUtility::UpdateResourcePossessionCount(payment->Type, payment->Id, result->ResourceAmount);
  if (GachaUtility::ParseResource(payment->Type) == GachaUtility::GachaResouce::Gem) {
    Account::headerInfo->GemInfo->BalancePoint = result->ResourceAmount;
  }
  co_return result;
}

auto GachaSceneApi::ConvertGemToGachaGem(int64_t gemAmount) -> One<GemConvertResultInfo> {
  auto result = co_await WebApi::Ask(IGachaService::ConvertGemToGachaGem, gemAmount);
  if (!result) co_return nullptr;
  if (result->GemInfo) Account::headerInfo->GemInfo = result->GemInfo;
  Account::headerInfo->UserInfo->UserPropertyInfo->GachaGem = result->GachaGemAmount;
  co_return result;
}

auto GachaSceneApi::GetGachaExchangeInfo(int64_t gachaId) -> One<GachaExchangeInfo> {
  return WebApi::Ask(IGachaService::GetGachaExchangeInfo, gachaId);
}

engine::Routine<GachaExchangeInfos> GachaSceneApi::GetGachaExchangeInfos(List<Ref<GachaInfo>> gachas) {
  std::vector<engine::Started<Ref<GachaExchangeInfo>>> asked;
  for (auto& gacha : gachas) {
    if (gacha) asked.push_back(engine::StartRoutine(GetGachaExchangeInfo(gacha->Id)));
  }
  GachaExchangeInfos infos;
  for (auto& asking : asked) {
    if (auto info = co_await asking) infos.push_back(info);
  }
  co_return infos;
}

auto GachaSceneApi::ExchangeGachaCount(int64_t gachaId, int64_t itemId, int64_t gachaCount)
    -> One<GachaCountExchangeResultInfo> {
  auto result = co_await WebApi::Ask(IGachaService::ExchangeGachaCount, gachaId, itemId, gachaCount);
  if (result && result->RewardType == GachaRewardType::CharacterCard) {
    if (result->IsExchanged()) {
      UserData::Instance().UpdateUserItem(result->Item);
    } else {
      UserData::Instance().UpdateUserCard(result->Card);
    }
  }
  co_return result;
}

auto GachaSceneApi::GetExchangeGachaPointInfo() -> One<GachaPointExchangeInfo> {
  return WebApi::Ask(IGachaService::GetGachaPointExchangeInfoAsync);
}

auto GachaSceneApi::ExchangeGachaPoint(int64_t id) -> One<GachaPointExchangeResultInfo> {
  auto result = co_await WebApi::Ask(IGachaService::ExchangeGachaPoint, id);
  if (result) KeepRewards({result->Reward});
  co_return result;
}

auto GachaSceneApi::GetShareGachaInfo(int64_t circleId) -> Many<ShareGachaInfo> {
  return WebApi::Ask(IGachaService::GetShareGachaInfoAsync, circleId);
}

auto GachaSceneApi::RollShareGacha(int64_t circleId, int64_t shareGachaId) -> One<GachaResultInfo> {
  auto result = co_await WebApi::Ask(IGachaService::RollShareGachaAsync, circleId, shareGachaId);
  // The reply doesn't say which cards and items are new.
  if (result) co_await HoldingsFetch::Finish();
  co_return result;
}

}
