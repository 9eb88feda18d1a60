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

Asking<void> TutorialApi::UpdateTutorialProgressAsync(int32_t progress) {
  auto answer = co_await WebApi::Ask(ITutorialService::UpdateTutorialProgressAsync, progress);
  if (answer) KeepProgress(progress);
  co_return answer.has_value();
}

auto TutorialApi::RollTutorialGacha() -> Asking<Draws> {
  return WebApi::Ask(ITutorialService::RollGachaAsync);
}

Asking<void> TutorialApi::ConfimTutorialGachaResult(int32_t progress) {
  auto won = co_await WebApi::Ask(ITutorialService::ConfirmGachaAsync, progress);
  if (!won) co_return false;
  KeepProgress(progress);
  UserData::Instance().UpdateUserCards(won->Cards);
  UserData::Instance().UpdateUserItems(won->Items);
  co_return true;
}

Asking<Ref<TutorialSkinRewardInfo>> TutorialApi::LotterySkin(int32_t progress) {
  auto won = co_await WebApi::Ask(ITutorialService::LotterySkinAsync, progress);
  if (!won) co_return nullptr;
  KeepProgress(progress);
  auto& box = *won->ItemBoxInfo;
  UserData::Instance().UpdateUserItems(box.UserItemInfoList);
  UserData::Instance().UpdateUserSkins(box.UserSkinInfoList);
  KeepWonSkins(box.UserSkinInfoList, won->Rewards);
  co_return won;
}

auto TutorialApi::GetTutorialSkin() -> Asking<Rewards> {
  auto rewards = co_await WebApi::Ask(ITutorialService::ShowTutorialSkinAsync);
  if (!rewards) co_return std::nullopt;
  List<Ref<UserSkinInfo>> owned;
  for (auto& [id, skin] : UserData::Instance().UserSkins()) owned.push_back(skin);
  KeepWonSkins(owned, *rewards);
  co_return rewards;
}

Asking<void> TutorialApi::FinishTutorial() {
  // A server may leave the record out.
  auto finished = co_await WebApi::AskForResult(ITutorialService::FinishTutorialAsync);
  finished.Tell();
  if (finished.Response) Account::headerInfo->UserInfo = finished.Response;
  co_return finished.IsSuccess();
}

}
