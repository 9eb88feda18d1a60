/*
 * Sends the requests of the present box and tidies their answers. Each public method hands its
 * pending request to one of two helpers, which await it, drop null entries and return the rest.
 * Receiving also updates the caches, before the caller resumes. An empty answer passes through
 * untouched.
 */
#include "client/Api/Boxes/PresentBoxApi.h"

#include "client/Net/WebApi.h"
#include "core/State/KeepRewards.h"

namespace Vorn {

using VORN::IPresentBoxService;

namespace {

Asking<PresentBoxApi::Presents> List(Asking<PresentBoxApi::Presents> asking) {
  auto presents = co_await std::move(asking);
  if (presents) std::erase(*presents, nullptr);
  co_return presents;
}

Asking<PresentBoxApi::Reward> Receive(Asking<PresentBoxApi::Reward> asking) {
  auto received = co_await std::move(asking);
  if (received) {
    // Nulls go first, so that KeepRewards and the caller get only real rewards.
    std::erase(received->RewardInfo, nullptr);
    KeepRewards(received->RewardInfo);
  }
  co_return received;
}

}

auto PresentBoxApi::GetPresentBoxInfo() -> Asking<Presents> {
  return List(WebApi::Ask(IPresentBoxService::GetPresentsAsync, 0));
}

auto PresentBoxApi::GetHistoryBoxInfo() -> Asking<Presents> {
  return List(WebApi::Ask(IPresentBoxService::GetHistoriesAsync, 0));
}

auto PresentBoxApi::GetItem(int64_t itemId) -> Asking<Reward> {
  return Receive(WebApi::Ask(IPresentBoxService::ReceivePresentAsync, itemId));
}

auto PresentBoxApi::AllGetItem() -> Asking<Reward> {
  return Receive(WebApi::Ask(IPresentBoxService::ReceiveAllPresents));
}

}
