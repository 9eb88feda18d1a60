#include "server/Gifts/Gifts.h"

namespace server {

using namespace VORN;

void RegisterGifts(World& world) {
  auto& services = world.Get<Services>();
  auto& gifts = world.Get<Gifts>();
  using Reply = Ref<DirectMessageGiftInfo>;

  services.On(IGiftService::SendGiftAsync,
              [&](const Caller& caller, int64_t targetUserId, GiftContentType type, int64_t contentId,
                  int32_t quantity) -> Reply {
                return gifts.Send(caller.userId, targetUserId, type, contentId, quantity);
              });
  services.On(IGiftService::ReceiveGiftAsync,
              [&](const Caller& caller, int64_t id) -> Reply { return gifts.Receive(caller.userId, id); });
  services.On(IGiftService::CancelGiftAsync,
              [&](const Caller& caller, int64_t id) -> Reply { return gifts.Cancel(caller.userId, id); });
  world.Get<Chat>().currentGift = [&](int64_t id) { return gifts.Current(id); };
  world.Get<Possessions>().listing.push_back([&](int64_t userId) { gifts.ReturnExpired(userId); });
}

}
