#include "client/Api/Home/TutorialApi.h"

#include <algorithm>

#include "client/Net/WebApi.h"
#include "client/Ui/Tutorial/TutorialManager.h"
#include "core/State/Account.h"
#include "core/State/UserData.h"

namespace Vorn {

using namespace VORN;

namespace {

void KeepProgress(int32_t progress) {
  Account::headerInfo->UserInfo->UserPropertyInfo->TutorialProgress = progress;
}

void KeepWonSkins(List<Ref<UserSkinInfo>> skins, const List<Ref<RewardInfo>>& rewards) {
  std::erase_if(skins, [&](auto& skin) {
    return std::ranges::none_of(rewards, [&](auto& reward) { return reward->ContentId == skin->SkinId; });
  });
  TutorialManager::Instance()->tutorialSkins = std::move(skins);
}

}

engine::Routine<> TutorialApi::UpdateTutorialProgressAsync(int32_t progress, std::function<void()> callback,
                                                           ErrorCallback errorCallback) {
  auto result = co_await WebApi::AskInDetail(ITutorialService::UpdateTutorialProgressAsync, progress);
  if (!result.IsSuccess()) co_return errorCallback();
  KeepProgress(progress);
  if (callback) callback();
}

engine::Routine<> TutorialApi::RollTutorialGacha(Callback<List<Ref<TutorialGachaResultInfo>>> callback,
                                                 ErrorCallback errorCallback) {
  auto result = co_await WebApi::AskInDetail(ITutorialService::RollGachaAsync);
  if (!result.IsSuccess()) co_return errorCallback();
  if (callback) callback(result.Response);
}

engine::Routine<> TutorialApi::ConfimTutorialGachaResult(int32_t progress, ErrorCallback errorCallback) {
  auto result = co_await WebApi::AskInDetail(ITutorialService::ConfirmGachaAsync, progress);
  if (!result.IsSuccess()) co_return errorCallback();
  KeepProgress(progress);
  UserData::Instance().UpdateUserCards(result.Response->Cards);
  UserData::Instance().UpdateUserItems(result.Response->Items);
}

engine::Routine<> TutorialApi::LotterySkin(int32_t progress, Callback<Ref<TutorialSkinRewardInfo>> callback,
                                           ErrorCallback errorCallback) {
  auto result = co_await WebApi::AskInDetail(ITutorialService::LotterySkinAsync, progress);
  if (!result.IsSuccess()) co_return errorCallback();
  KeepProgress(progress);
  auto& box = *result.Response->ItemBoxInfo;
  UserData::Instance().UpdateUserItems(box.UserItemInfoList);
  UserData::Instance().UpdateUserSkins(box.UserSkinInfoList);
  KeepWonSkins(box.UserSkinInfoList, result.Response->Rewards);
  if (callback) callback(result.Response);
}

engine::Routine<> TutorialApi::GetTutorialSkin(Callback<List<Ref<RewardInfo>>> callback,
                                               ErrorCallback errorCallback) {
  auto result = co_await WebApi::AskInDetail(ITutorialService::ShowTutorialSkinAsync);
  if (!result.IsSuccess()) co_return errorCallback();
  List<Ref<UserSkinInfo>> owned;
  for (auto& [id, skin] : UserData::Instance().UserSkins()) owned.push_back(skin);
  KeepWonSkins(owned, result.Response);
  if (callback) callback(result.Response);
}

engine::Routine<> TutorialApi::FinishTutorial(std::function<void()> callback, ErrorCallback errorCallback) {
  auto result = co_await WebApi::AskInDetail(ITutorialService::FinishTutorialAsync);
  if (!result.IsSuccess()) co_return errorCallback();
  if (result.Response) Account::headerInfo->UserInfo = result.Response;
  if (callback) callback();
}

}
