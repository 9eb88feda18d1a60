#include "server/Players/UnknownContent.h"

#include "core/Master/MasterDataCollection.h"

namespace server {

using namespace VORN;
using Vorn::MasterDataCollection;

void HideUnknownSkins(UnknownContent& unknown, UserCardInfo& card) {
  auto shown = card.SkinIds;
  std::erase_if(shown, [](auto id) { return !MasterDataCollection::skinMaster.Exists(id); });
  if (shown.size() < card.SkinIds.size()) unknown.Replace(card.SkinIds, shown);
}

UnknownContent HideUnknown(UserInfo& info) {
  UnknownContent unknown;
  auto hideId = [&](int64_t& id, const auto& table) {
    if (id && !table.Exists(id)) unknown.Replace(id, int64_t(0));
  };
  hideId(info.ProfileIconId, MasterDataCollection::itemMaster);
  hideId(info.ProfileIconFrameId, MasterDataCollection::itemMaster);
  hideId(info.HonorId, MasterDataCollection::honorMaster);
  if (info.UserPropertyInfo) hideId(info.UserPropertyInfo->HonorId, MasterDataCollection::honorMaster);
  unknown.Hide(info.Honors,
               [](auto& honor) { return MasterDataCollection::honorMaster.Exists(honor.HonorId); });
  auto& card = info.ProfileCardInfo;
  if (card && !MasterDataCollection::characterCardMaster.Exists(card->CharacterCardId)) {
    unknown.Replace(card, Ref<UserCardInfo>());
  } else if (card) {
    HideUnknownSkins(unknown, *card);
  }
  return unknown;
}

}
