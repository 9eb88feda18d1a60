#include "core/Master/MasterDataCollection.h"
#include "core/Shared/Services/ItemBoxService.h"
#include "core/Shared/Services/UserService.h"
#include "server/Possessions/Possessions.h"

namespace server {

using namespace VORN;

namespace {

// Icons and frames are items.
void CheckItem(const Owned& owned, int64_t itemId, std::string_view type) {
  auto* row = owned.QuantityOf(itemId) > 0 ? Vorn::MasterDataCollection::FindItem(itemId) : nullptr;
  if (!row || row->type != type) throw Refusal(PermissionDenied, "このアイコンは持っていません。");
}

}

void RegisterBelongings(Services& services, Possessions& possessions, Players& players) {
  services.On(IItemBoxService::ListUserItemAsync, [&](const Caller& caller) -> Ref<ItemBoxInfo> {
    for (auto& listener : possessions.listing) listener(caller.userId);
    auto owned = possessions.Get(caller.userId);
    return ItemBoxInfo{owned.Items, owned.Skins};
  });

  services.On(IUserService::GetUserHonorList,
              [&](const Caller& caller) { return possessions.Get(caller.userId).Honors; });
  services.On(IUserService::UpdateUserHonorId, [&](const Caller& caller, int64_t honorId) {
    if (honorId && !FindBy(possessions.Get(caller.userId).Honors, &UserHonorInfo::HonorId, honorId))
      throw Refusal(PermissionDenied, "この称号は持っていません。");
    return players.Change(caller.userId, [&](Player& player) {
      player.Info->HonorId = player.Info->UserPropertyInfo->HonorId = honorId;
    });
  });

  services.On(IUserService::UpdateProfileIconAsync, [&](const Caller& caller, int64_t iconId) {
    CheckItem(possessions.Get(caller.userId), iconId, "PlayerIcon");
    return players.Change(caller.userId, [&](Player& player) { player.Info->ProfileIconId = iconId; });
  });
  services.On(IUserService::UpdateProfileIconFrameAsync, [&](const Caller& caller, int64_t frameId) {
    CheckItem(possessions.Get(caller.userId), frameId, "IconFrame");
    return players.Change(caller.userId, [&](Player& player) { player.Info->ProfileIconFrameId = frameId; });
  });
  services.On(IUserService::UpdateProfileCardIdAsync, [&](const Caller& caller, int64_t uniqueCardId) {
    Ref<UserCardInfo> card;
    for (auto& owned : possessions.Get(caller.userId).Cards) {
      auto* row = Vorn::MasterDataCollection::FindCharacterCard(owned->CharacterCardId);
      if (row && row->uniqueCardId == uniqueCardId) card = owned;
    }
    if (!card) throw Refusal(NotFound, "カードが見つかりません。");
    return possessions.ShowInProfile(caller.userId, card->Id);
  });
}

}
