#include "server/Players/UnknownContent.h"

#include "core/Master/MasterDataCollection.h"

namespace server {

using namespace VORN;
using Vorn::MasterDataCollection;

List<int64_t> KnownSkinsOf(const UserCardInfo& card) {
  auto known = card.SkinIds;
  std::erase_if(known, [](auto id) { return !MasterDataCollection::skinMaster.Exists(id); });
  return known;
}

UnknownContent<UserInfo> HideUnknown(UserInfo& info) {
  UnknownContent<UserInfo> unknown;
  auto hideId = [&](auto place, const auto& table) {
    int64_t id = *place(info);
    if (id && !table.Exists(id)) unknown.Replace(info, place, int64_t(0));
  };
  hideId([](UserInfo& user) { return &user.ProfileIconId; }, MasterDataCollection::itemMaster);
  hideId([](UserInfo& user) { return &user.ProfileIconFrameId; }, MasterDataCollection::itemMaster);
  hideId([](UserInfo& user) { return &user.HonorId; }, MasterDataCollection::honorMaster);
  if (info.UserPropertyInfo) {
    hideId([](UserInfo& user) { return &user.UserPropertyInfo->HonorId; }, MasterDataCollection::honorMaster);
  }
  unknown.Hide(
      info, [](UserInfo& user) { return &user.Honors; },
      [](auto& honor) { return MasterDataCollection::honorMaster.Exists(honor.HonorId); });
  auto& card = info.ProfileCardInfo;
  if (card && !MasterDataCollection::characterCardMaster.Exists(card->CharacterCardId)) {
    unknown.Replace(info, [](UserInfo& user) { return &user.ProfileCardInfo; }, Ref<UserCardInfo>());
  } else if (card) {
    auto skinsOf = [](UserInfo& user, int64_t cardId) {
      auto& shown = user.ProfileCardInfo;
      return shown && shown->Id == cardId ? &shown->SkinIds : nullptr;
    };
    auto known = KnownSkinsOf(*card);
    if (known.size() < card->SkinIds.size()) unknown.Replace(info, skinsOf, known, card->Id);
  }
  return unknown;
}

}
