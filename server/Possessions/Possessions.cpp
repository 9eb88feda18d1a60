#include "server/Possessions/Possessions.h"

#include <fmt/format.h>

#include "base/Log.h"
#include "core/Cards/CharacterCardUtility.h"
#include "core/Master/MasterDataCollection.h"

namespace server {

using namespace VORN;
using Vorn::MasterDataCollection;

namespace {

// The pages of the deck screen; players can't add any.
constexpr int DeckCount = 5;
constexpr size_t DeckRowLength = 4;

// In a deck, what the player doesn't seem to own.
void HideUnknownCards(UnknownContent<Owned>& unknown, Owned& owned, const UserDeckInfo& deck) {
  auto shown = deck;
  size_t hidden = 0;
  auto isMissing = [](auto& cards, auto id) {
    return [&cards, id](int64_t cardId) { return !FindBy(cards, id, cardId); };
  };
  for (auto* row : {&shown.ShortRangeCardIds, &shown.LongRangeCardIds})
    hidden += std::erase_if(*row, isMissing(owned.Cards, &UserCardInfo::Id));
  hidden += std::erase_if(shown.TacticsCardIds, isMissing(owned.TacticsCards, &UserTacticsCardInfo::Id));
  if (!hidden) return;
  if (!FindBy(owned.Cards, &UserCardInfo::Id, shown.FavoriteCardId)) shown.FavoriteCardId = 0;
  auto place = [](Owned& changed, int64_t id) {
    auto found = FindBy(changed.Decks, &UserDeckInfo::Id, id);
    return found ? &*found : nullptr;
  };
  unknown.Replace(owned, place, shown, deck.Id);
}

}

int64_t Owned::Strength() const {
  int64_t strength = 0;
  for (auto& card : Cards) {
    strength += Vorn::CharacterCardUtility::ConvertCharacterParameter(*card).TotalStrength();
  }
  return strength;
}

int64_t Owned::QuantityOf(int64_t itemId) const {
  auto stack = FindBy(Items, &UserItemInfo::ItemId, itemId);
  return stack ? stack->Quantity : 0;
}

bool Owned::HasSkin(int64_t skinId) const {
  auto skin = FindBy(Skins, &UserSkinInfo::SkinId, skinId);
  return skin && skin->Quantity > 0;
}

Owned Possessions::Find(int64_t userId) const {
  if (auto owned = owned_.Find(userId)) return *owned;
  return {List<Ref<UserCardInfo>>::Empty(), List<Ref<UserTacticsCardInfo>>::Empty(),
          List<Ref<UserDeckInfo>>::Empty(), List<Ref<UserItemInfo>>::Empty(),
          List<Ref<UserSkinInfo>>::Empty(), List<Ref<UserHonorInfo>>::Empty()};
}

Owned Possessions::Get(int64_t userId) const {
  auto owned = Find(userId);
  HideUnknown(owned);
  return owned;
}

void Possessions::Put(int64_t userId, Owned& owned, UnknownContent<Owned>& unknown) {
  unknown.PutBack(owned);
  owned_.Put(userId, owned);
  if (auto shown = players_.Get(userId).Info->ProfileCardInfo) {
    auto card = FindBy(owned.Cards, &UserCardInfo::Id, shown->Id);
    if (card && Pack(*card) != Pack(*shown)) ShowInProfile(userId, card->Id);
  }
  // What the change returns may be a part of the record.
  HideUnknown(owned);
}

UnknownContent<Owned> Possessions::HideUnknown(Owned& owned) {
  UnknownContent<Owned> unknown;
  auto hide = [&](auto place, auto id, const auto& table) {
    unknown.Hide(owned, place, [&](auto& entry) { return table.Exists(entry.*id); });
  };
  hide([](Owned& all) { return &all.Cards; }, &UserCardInfo::CharacterCardId,
       MasterDataCollection::characterCardMaster);
  hide([](Owned& all) { return &all.TacticsCards; }, &UserTacticsCardInfo::TacticsCardId,
       MasterDataCollection::tacticsCardMaster);
  hide([](Owned& all) { return &all.Items; }, &UserItemInfo::ItemId, MasterDataCollection::itemMaster);
  hide([](Owned& all) { return &all.Skins; }, &UserSkinInfo::SkinId, MasterDataCollection::skinMaster);
  hide([](Owned& all) { return &all.Honors; }, &UserHonorInfo::HonorId, MasterDataCollection::honorMaster);
  auto skinsOf = [](Owned& changed, int64_t cardId) {
    auto card = FindBy(changed.Cards, &UserCardInfo::Id, cardId);
    return card ? &card->SkinIds : nullptr;
  };
  for (auto& card : owned.Cards) {
    auto known = KnownSkinsOf(*card);
    if (known.size() < card->SkinIds.size()) unknown.Replace(owned, skinsOf, known, card->Id);
  }
  for (auto& deck : owned.Decks) HideUnknownCards(unknown, owned, *deck);
  return unknown;
}

// Cards of several players meet in a battle, so no two things have the same id.
int64_t Possessions::NextId() {
  auto id = counters_.Find("thing").value_or(0) + 1;
  counters_.Put("thing", id);
  return id;
}

List<Ref<RewardInfo>> Possessions::Give(int64_t userId, const std::vector<Gift>& gifts) {
  return Change(userId, [&](Owned& owned) {
    auto rewards = List<Ref<RewardInfo>>::Empty();
    players_.Change(userId, [&](Player& player) {
      for (auto& gift : gifts) {
        if (auto reward = Give(player, owned, gift)) {
          rewards.push_back(reward);
        } else {
          base::Log::Warn(fmt::format("There is no {} {} to give", base::EnumText(gift.kind), gift.id));
        }
      }
      player.Info->UserPropertyInfo->TotalStrength = owned.Strength();
    });
    return rewards;
  });
}

Ref<RewardInfo> Possessions::Give(Player& player, Owned& owned, Gift gift) {
  RewardItemInfo received;
  auto& counters = *player.Info->UserPropertyInfo;
  switch (gift.kind) {
  case RewardContentType::Item:
    received.ItemInfo = GiveItem(owned, gift.id, gift.quantity);
    if (!received.ItemInfo) return nullptr;
    break;
  case RewardContentType::Skin:
    received.SkinInfo = GiveSkin(owned, gift.id, gift.quantity);
    if (!received.SkinInfo) return nullptr;
    break;
  case RewardContentType::CharacterCard: {
    auto* row = MasterDataCollection::characterCardMaster.FindById(gift.id);
    if (!row) return nullptr;
    bool isOwned = std::ranges::any_of(owned.Cards, [&](auto& card) {
      auto* other = MasterDataCollection::characterCardMaster.FindById(card->CharacterCardId);
      return other && other->uniqueCardId == row->uniqueCardId;
    });
    if (isOwned) return Give(player, owned, {RewardContentType::Item, row->awakeItemId, gift.quantity});
    received.CardInfo = GiveCard(owned, gift.id);
    break;
  }
  case RewardContentType::TacticsCard:
    if (!GiveTacticsCard(owned, gift.id)) return nullptr;
    break;
  case RewardContentType::Gem:
    player.Gems->BalancePoint += gift.quantity;
    player.Gems->BalanceFreePoint += gift.quantity;
    received.UserGem = player.Gems;
    break;
  case RewardContentType::Gold:
    counters.Gold += gift.quantity;
    received.Gold = counters.Gold;
    break;
  case RewardContentType::GachaGem:
    counters.GachaGem += gift.quantity;
    // The device takes the gems from this reward too.
    received.UserGem = player.Gems;
    break;
  default: return nullptr;
  }
  return RewardInfo{gift.kind, gift.id, int32_t(gift.quantity), false, received};
}

Ref<UserItemInfo> Possessions::GiveItem(Owned& owned, int64_t itemId, int64_t quantity) {
  if (!MasterDataCollection::itemMaster.Exists(itemId)) return nullptr;
  auto stack = FindBy(owned.Items, &UserItemInfo::ItemId, itemId);
  if (!stack) owned.Items.push_back(stack = UserItemInfo{.Id = NextId(), .ItemId = itemId});
  stack->Quantity += quantity;
  return stack;
}

Ref<UserSkinInfo> Possessions::GiveSkin(Owned& owned, int64_t skinId, int64_t quantity) {
  if (!MasterDataCollection::skinMaster.Exists(skinId)) return nullptr;
  auto skin = FindBy(owned.Skins, &UserSkinInfo::SkinId, skinId);
  if (!skin) owned.Skins.push_back(skin = UserSkinInfo{.Id = NextId(), .SkinId = skinId});
  skin->Quantity += quantity;
  return skin;
}

Ref<UserCardInfo> Possessions::GiveCard(Owned& owned, int64_t characterCardId) {
  auto& row = *MasterDataCollection::characterCardMaster.FindById(characterCardId);
  auto skins = List<int64_t>::Empty();
  for (auto skinId : row.DefaultSkinIds()) {
    if (skinId <= 0) continue;
    if (!owned.HasSkin(skinId)) GiveSkin(owned, skinId, 1);
    skins.push_back(skinId);
  }
  auto levelOf = [](int64_t skillId) { return skillId > 0 ? 1 : 0; };
  auto passives = row.PassiveSkillIds();
  Ref<UserCardInfo> card = UserCardInfo{.Id = NextId(),
                                        .CharacterCardId = row.id,
                                        .CharacterId = row.characterId,
                                        .SkinIds = skins,
                                        .EvolutionCount = row.evolutionNumber,
                                        .Level = row.minLevel,
                                        .Cost = row.summonCost,
                                        .ActiveSkillLevel = levelOf(row.activeSkillId),
                                        .PassiveSkill1Level = levelOf(passives[0]),
                                        .PassiveSkill2Level = levelOf(passives[1]),
                                        .PassiveSkill3Level = levelOf(passives[2]),
                                        .PassiveSkill4Level = levelOf(passives[3]),
                                        .PassiveSkill5Level = levelOf(passives[4]),
                                        .DestructSkillLevel = levelOf(row.destructSkillId)};
  owned.Cards.push_back(card);
  return card;
}

bool Possessions::GiveTacticsCard(Owned& owned, int64_t tacticsCardId) {
  auto* row = MasterDataCollection::tacticsCardMaster.FindById(tacticsCardId);
  if (!row) return false;
  if (FindBy(owned.TacticsCards, &UserTacticsCardInfo::TacticsCardId, tacticsCardId)) return true;
  owned.TacticsCards.push_back(UserTacticsCardInfo{.Id = NextId(),
                                                   .TacticsCardId = row->id,
                                                   .MaxHP = row->maxHp,
                                                   .Attack = row->attack,
                                                   .Defense = row->defense,
                                                   .ForceDefense = row->forceDefense,
                                                   .Cost = row->summonCost});
  return true;
}

void Possessions::Honor(int64_t userId, int64_t honorId) {
  Change(userId, [&](Owned& owned) {
    if (FindBy(owned.Honors, &UserHonorInfo::HonorId, honorId)) return false;
    owned.Honors.push_back(UserHonorInfo{NextId(), honorId});
    players_.Change(userId, [&](Player& player) { player.Info->Honors = owned.Honors; });
    return true;
  });
}

Ref<UserInfo> Possessions::ShowInProfile(int64_t userId, int64_t cardId) {
  return database_.Change([&] {
    // As it is stored, with the skins that the content doesn't know just now.
    auto card = FindBy(Find(userId).Cards, &UserCardInfo::Id, cardId);
    return players_.Change(userId, [&](Player& player) { player.Info->ProfileCardInfo = card; });
  });
}

void Possessions::CheckStamp(int64_t userId, int64_t stampId) const {
  bool isOwned = Get(userId).QuantityOf(stampId) > 0;
  if (!isOwned || MasterDataCollection::itemMaster.FindById(stampId)->type != "Stamp")
    throw Refusal(PermissionDenied, "このスタンプは持っていません。");
}

void Possessions::Begin(int64_t userId, const NewPlayer& contents) {
  database_.Change([&] {
    Give(userId, contents.gifts);
    for (auto honorId : contents.honorIds) Honor(userId, honorId);
    Change(userId, [&](Owned& owned) {
      for (int i = 1; i <= DeckCount; ++i) {
        owned.Decks.push_back(UserDeckInfo{.Id = NextId(),
                                           .Name = fmt::format("デッキ{}", i),
                                           .ShortRangeCardIds = List<int64_t>::Empty(),
                                           .LongRangeCardIds = List<int64_t>::Empty(),
                                           .TacticsCardIds = List<int64_t>::Empty()});
      }
      auto& first = *owned.Decks[0];
      for (auto& card : owned.Cards) {
        bool isShortRange =
            MasterDataCollection::characterCardMaster.FindById(card->CharacterCardId)->sectionType == "A";
        auto& row = isShortRange ? first.ShortRangeCardIds : first.LongRangeCardIds;
        if (row.size() < DeckRowLength) row.push_back(card->Id);
      }
      if (!owned.Cards.empty()) first.FavoriteCardId = owned.Cards[0]->Id;
      return true;
    });
    auto owned = Get(userId);
    if (!owned.Cards.empty()) ShowInProfile(userId, owned.Cards[0]->Id);
    players_.Change(userId, [&](Player& player) {
      for (auto& item : owned.Items) {
        auto& type = MasterDataCollection::itemMaster.FindById(item->ItemId)->type;
        if (type == "PlayerIcon") player.Info->ProfileIconId = item->ItemId;
        if (type == "IconFrame") player.Info->ProfileIconFrameId = item->ItemId;
      }
    });
  });
}

}
