// How cards grow: levels, skills, evolution and awakening. The client names the items and the coin that it
// showed the player; a step is taken only when they are exactly what the tables ask for.

#include <map>

#include "core/Cards/CardServiceHelper.h"
#include "core/Cards/CharacterCardUtility.h"
#include "core/Cards/SkillUtility.h"
#include "core/Master/MasterDataCollection.h"
#include "core/Shared/Services/CardService.h"
#include "server/Players/Deeds.h"
#include "server/Possessions/Purse.h"

namespace server {

using namespace VORN;
using Vorn::GrowthCost;
using Vorn::MasterDataCollection;
using Rules = Vorn::CharacterCardUtility;

namespace {

using Resources = List<Ref<ResourceInfo>>;
// Amounts by item.
using Amounts = std::map<int64_t, int64_t>;

// Far more than a card can take in; it keeps the sums from overflowing.
constexpr int64_t MostUnits = 100'000;

[[noreturn]] void RefusePrice() { throw Refusal(InvalidArgument, "必要な素材かコインが正しくありません。"); }
[[noreturn]] void RefuseLimit() { throw Refusal(FailedPrecondition, "これ以上は強化できません。"); }

Amounts AmountsOf(const Resources& resources) {
  Amounts amounts;
  for (auto& resource : resources) {
    if (!resource || resource->Amount < 0 || resource->Amount > MostUnits) RefusePrice();
    if (resource->Amount && (amounts[resource->Id] += resource->Amount) > MostUnits) RefusePrice();
  }
  return amounts;
}

void CheckPrice(const std::optional<GrowthCost>& recipe, const Amounts& offered, int32_t coin) {
  if (!recipe) RefuseLimit();
  Amounts asked;
  for (auto& resource : recipe->resources) {
    if (resource.Amount) asked[resource.ContentId] += resource.Amount;
  }
  if (asked != offered || recipe->gold != coin) RefusePrice();
}

auto PassiveLevelsOf(UserCardInfo& card) {
  return std::array{&card.PassiveSkill1Level, &card.PassiveSkill2Level, &card.PassiveSkill3Level,
                    &card.PassiveSkill4Level, &card.PassiveSkill5Level};
}

void Enhance(UserCardInfo& card, const Rules::Card& row, const Amounts& items, int32_t coin) {
  if (card.Level >= row.maxLevel) RefuseLimit();
  int64_t exp = 0;
  for (auto& [id, amount] : items) {
    auto* item = MasterDataCollection::itemMaster.FindById(id);
    if (!item || item->type != "Enhancement") RefusePrice();
    exp += item->effectValue1 * amount;
  }
  if (exp <= 0 || coin != Vorn::CardServiceHelper::CalcCostToEnhance(card.Level, exp)) RefusePrice();
  auto [level, rest] = Rules::ConvertLevel(card, exp);
  card.Level = level;
  // What goes beyond the cap is lost.
  card.Exp = level < row.maxLevel ? int32_t(rest) : 0;
}

// The level of a skill that the card has, and that its evolutions have opened.
int32_t& LevelOf(UserCardInfo& card, const Rules::Card& row, const SkillInfo& skill) {
  if (skill.Id > 0 && skill.SkillType == SkillType::Active) {
    if (skill.Id == row.activeSkillId) return card.ActiveSkillLevel;
    if (skill.Id == row.destructSkillId) return card.DestructSkillLevel;
  } else if (skill.Id > 0 && skill.SkillType == SkillType::Passive) {
    auto ids = row.PassiveSkillIds();
    for (std::size_t i = 0; i < ids.size() && int32_t(i) <= card.EvolutionCount; ++i) {
      if (ids[i] == skill.Id) return *PassiveLevelsOf(card)[i];
    }
  }
  throw Refusal(InvalidArgument, "このスキルは強化できません。");
}

void Evolve(UserCardInfo& card, const Rules::Card& row, const Amounts& items, int32_t coin) {
  auto* next = Rules::GetEvolutionCard(card);
  if (!next || card.EvolutionCount >= next->evolutionNumber) RefuseLimit();
  if (card.Level < row.maxLevel) throw Refusal(FailedPrecondition, "キャラのレベルが足りません。");
  CheckPrice(Rules::GetEvolutionResources(card), items, coin);
  auto before = row.PassiveSkillIds(), after = next->PassiveSkillIds();
  for (std::size_t i = 0; i < after.size(); ++i) {
    if (after[i] != before[i]) *PassiveLevelsOf(card)[i] = after[i] > 0 ? 1 : 0;
  }
  card.CharacterCardId = next->id;
  ++card.EvolutionCount;
}

void Awake(UserCardInfo& card, const Rules::Card&, const Amounts& items, int32_t coin) {
  if (card.AwakeCount >= Rules::GetMaxAwakeCount(card)) RefuseLimit();
  CheckPrice(Rules::GetAwakeResources(card), items, coin);
  ++card.AwakeCount;
}

class Growth {
public:
  explicit Growth(World& world)
      : database_(world.Get<Database>()), players_(world.Get<Players>()),
        possessions_(world.Get<Possessions>()), purse_(world.Get<Purse>()), deeds_(world.Get<Deeds>()) {}

  // `step` checks the price and changes the card. All of it is kept, or nothing.
  template <class Step>
  Ref<UserCardInfo> Grow(int64_t userId, int64_t cardId, const Resources& resources, int32_t coin, Deed deed,
                         const Step& step) {
    auto items = AmountsOf(resources);
    return database_.Change([&] {
      auto grown = possessions_.Change(userId, [&](Owned& owned) {
        auto card = FindBy(owned.Cards, &UserCardInfo::Id, cardId);
        auto* row =
            card ? MasterDataCollection::characterCardMaster.FindById(card->CharacterCardId) : nullptr;
        if (!row) throw Refusal(NotFound, "カードが見つかりません。");
        step(*card, *row, items, coin);
        card->Cost = Rules::ConvertCharacterParameter(*card).Cost;
        players_.Change(
            userId, [&](Player& player) { player.Info->UserPropertyInfo->TotalStrength = owned.Strength(); });
        return card;
      });
      for (auto& [id, amount] : items) purse_.Take(userId, {RewardContentType::Item, id, amount});
      if (coin) purse_.Take(userId, {RewardContentType::Gold, 0, coin});
      deeds_.Report(userId, deed);
      return grown;
    });
  }

private:
  Database& database_;
  Players& players_;
  Possessions& possessions_;
  Purse& purse_;
  Deeds& deeds_;
};

}

void RegisterGrowth(World& world) {
  auto& services = world.Get<Services>();
  auto& growth = world.Get<Growth>();
  services.On(ICardService::EnhanceCardAsync,
              [&](const Caller& caller, int64_t cardId, const Resources& resources, int32_t coin) {
                return growth.Grow(caller.userId, cardId, resources, coin, Deed::EnhanceCard, Enhance);
              });
  services.On(ICardService::EvolveCardAsync,
              [&](const Caller& caller, int64_t cardId, const Resources& resources, int32_t coin) {
                return growth.Grow(caller.userId, cardId, resources, coin, Deed::EvolveCard, Evolve);
              });
  services.On(ICardService::AwakeCharacterCardAsync,
              [&](const Caller& caller, int64_t cardId, const Ref<ResourceInfo>& resource, int32_t coin) {
                return growth.Grow(caller.userId, cardId, {resource}, coin, Deed::AwakeCard, Awake);
              });
  services.On(ICardService::EnhanceSkillAsync,
              [&](const Caller& caller, int64_t cardId, const Ref<SkillInfo>& skill,
                  const Resources& resources, int32_t coin) {
                auto raise = [&](UserCardInfo& card, const Rules::Card& row, const Amounts& items, int32_t) {
                  int32_t& level = LevelOf(card, row, skill ? *skill : SkillInfo{});
                  if (level >= Vorn::SkillUtility::GetMaxLevel(*skill)) RefuseLimit();
                  CheckPrice(Vorn::SkillUtility::GetEnhanceResources(*skill, level), items, coin);
                  ++level;
                };
                return growth.Grow(caller.userId, cardId, resources, coin, Deed::EnhanceSkill, raise);
              });
}

}
