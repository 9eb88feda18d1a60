#include <gmock/gmock.h>

#include "core/Shared/Services/CardService.h"
#include "server/Players/Deeds.h"
#include "tests/server/SmallWorld.h"

namespace server {
void RegisterGrowth(World& world);
}

using namespace Vorn;
using namespace VORN;

namespace {

constexpr int64_t Stage1 = 11, Stage2 = 13, Gear = 35, Strike = 5, Blast = 6, Sprint = 7, Stand = 8;
constexpr int64_t Tape = SmallWorld::Tape, Core = SmallWorld::Core;

List<Ref<ResourceInfo>> Items(int64_t id, int64_t amount) { return {ResourceInfo{id, amount}}; }

// A fighter of two stages, up to level 3 and 4. Each level takes 100 experience, and a tape gives 80.
struct Growth : testing::Test {
  WorldServer local;
  std::shared_ptr<Connection> connection;
  int64_t user = 0, card = 0;
  std::vector<server::Deed> deeds;

  Growth() {
    using M = MasterDataCollection;
    auto first = *M::FindCharacterCard(Stage1);
    first.maxLevel = 3, first.levelTableGroupId = 1, first.maxHpMax = 2000, first.attackMax = 600;
    first.destructSkillId = Blast, first.passiveSkill1Id = Sprint;
    auto second = first;
    second.id = Stage2, second.evolutionNumber = 1, second.maxLevel = 4, second.passiveSkill2Id = Stand;
    Fill(M::characterCardMaster, {first, *M::FindCharacterCard(SmallWorld::Archer), second});
    Fill(M::levelTableMaster, {{1, 1, 1, 100}, {2, 1, 2, 100}, {3, 1, 3, 100}});
    Fill(M::itemMaster, {{.id = Core},
                         {.id = Gear},
                         {.id = SmallWorld::Icon},
                         {.id = Tape, .type = "Enhancement", .effectValue1 = 80}});
    Fill(M::awakeMaster, {{.id = 1, .awake1ParamCoef = 1100, .awake1Cost = 7, .awake1ItemAmount = 2}});
    Fill(M::evolutionRecipesMaster,
         {{.id = 1, .characterCardId = Stage2, .cost = 20, .resource1Id = Gear, .resource1Amount = 2}});
    Fill(M::activeSkillMaster, {{.id = Strike, .levelUpRecipeGroupId = 1, .maxLevel = 2},
                                {.id = Blast, .levelUpRecipeGroupId = 1, .maxLevel = 2}});
    Fill(M::passiveSkillMaster, {{.id = Sprint, .levelUpRecipeGroupId = 1, .maxLevel = 2},
                                 {.id = Stand, .levelUpRecipeGroupId = 1, .maxLevel = 2}});
    Fill(M::skillLevelUpRecipesMaster,
         {{.id = 1, .groupId = 1, .level = 1, .cost = 5, .resource1Id = Gear, .resource1Amount = 1}});
    server::RegisterGrowth(local.world);
    local.world.Get<server::Deeds>().Listen([this](int64_t, auto deed, int64_t) { deeds.push_back(deed); });
    local.Listen();
    connection = local.Login("みさき");
    user = *local.players.FindByName("みさき");
    card = Owned().Cards[0]->Id;
    local.possessions.Give(user, {{RewardContentType::Item, Gear, 4}, {RewardContentType::Item, Core, 5}});
  }

  server::Owned Owned() { return local.possessions.Get(user); }
  UserPropertyInfo Counters() { return *local.players.Get(user).Info->UserPropertyInfo; }
  // Absent when the call is refused, which must then have changed nothing.
  template <class Row, class... Arguments>
  Ref<UserCardInfo> Ask(const Row& method, const Arguments&... arguments) {
    auto state = [&] { return Pack(Owned()) + Pack(Counters()); };
    auto before = state();
    auto result = connection->Call(method, arguments...).Result();
    if (!result.IsSuccess()) EXPECT_EQ(state(), before);
    return result.IsSuccess() ? result.Response : nullptr;
  }
  Ref<UserCardInfo> RaiseSkill(SkillType type, int64_t id, int32_t coin = 5) {
    return Ask(ICardService::EnhanceSkillAsync, card, Ref<SkillInfo>(SkillInfo{type, id}), Items(Gear, 1),
               coin);
  }
};

TEST_F(Growth, LevelsArePaidExactlyAndStopAtTheCap) {
  auto enhance = ICardService::EnhanceCardAsync;
  auto stranger = local.Login("蓮")->Call(ICardService::GetCardList).Result().Response[0]->Id;
  EXPECT_FALSE(Ask(enhance, stranger, Items(Tape, 2), 16));
  EXPECT_FALSE(Ask(enhance, card, Items(Tape, 2), 15)) << "wrong price";
  EXPECT_FALSE(Ask(enhance, card, Items(Tape, 4), 32)) << "more than is held";
  EXPECT_FALSE(Ask(enhance, card, Items(Tape, -1), -8));
  EXPECT_FALSE(Ask(enhance, card, Items(Gear, 1), 0)) << "no experience item";
  EXPECT_FALSE(Ask(enhance, card, List<Ref<ResourceInfo>>{Ref<ResourceInfo>()}, 0));
  EXPECT_THAT(deeds, testing::IsEmpty());

  int64_t strength = Counters().TotalStrength;
  auto grown = Ask(enhance, card, Items(Tape, 2), 16);
  EXPECT_EQ(std::pair(grown->Level, grown->Exp), std::pair(2, 60));
  EXPECT_EQ(Counters().Gold, 84);
  EXPECT_EQ(Owned().QuantityOf(Tape), 1);
  EXPECT_GT(Counters().TotalStrength, strength);
  EXPECT_EQ(local.players.Get(user).Info->ProfileCardInfo->Level, 2);
  EXPECT_THAT(deeds, testing::ElementsAre(server::Deed::EnhanceCard));

  grown = Ask(enhance, card, Items(Tape, 1), 8);
  EXPECT_EQ(std::pair(grown->Level, grown->Exp), std::pair(3, 0));
  local.possessions.Give(user, {{RewardContentType::Item, Tape, 1}});
  EXPECT_FALSE(Ask(enhance, card, Items(Tape, 1), 8));
}

TEST_F(Growth, EvolutionNeedsTheCapAndBringsTheNextStage) {
  auto evolve = ICardService::EvolveCardAsync;
  EXPECT_FALSE(Ask(evolve, card, Items(Gear, 2), 20)) << "below the cap";
  EXPECT_FALSE(RaiseSkill(SkillType::Passive, Stand));
  ASSERT_TRUE(Ask(ICardService::EnhanceCardAsync, card, Items(Tape, 3), 24));
  EXPECT_FALSE(Ask(evolve, card, Items(Gear, 1), 20));
  EXPECT_FALSE(Ask(evolve, card, Items(Gear, 2), 0));
  ASSERT_TRUE(RaiseSkill(SkillType::Passive, Sprint));
  auto grown = Ask(evolve, card, Items(Gear, 2), 20);
  EXPECT_EQ(grown->CharacterCardId, Stage2);
  EXPECT_EQ(grown->EvolutionCount, 1);
  EXPECT_EQ(std::pair(grown->PassiveSkill1Level, grown->PassiveSkill2Level), std::pair(2, 1));
  EXPECT_EQ(RaiseSkill(SkillType::Passive, Stand)->PassiveSkill2Level, 2);

  local.possessions.Give(user, {{RewardContentType::Item, Tape, 2}, {RewardContentType::Item, Gear, 2}});
  ASSERT_EQ(Ask(ICardService::EnhanceCardAsync, card, Items(Tape, 2), 16)->Level, 4);
  EXPECT_FALSE(Ask(evolve, card, Items(Gear, 2), 20)) << "the last stage";
}

TEST_F(Growth, SkillsAndAwakeningsRiseByOneUpToTheirLimit) {
  EXPECT_FALSE(RaiseSkill(SkillType::Passive, Blast));
  EXPECT_FALSE(RaiseSkill(SkillType::Active, Blast, 4));
  auto grown = RaiseSkill(SkillType::Active, Blast);
  EXPECT_EQ(std::pair(grown->ActiveSkillLevel, grown->DestructSkillLevel), std::pair(1, 2));
  EXPECT_FALSE(RaiseSkill(SkillType::Active, Blast));

  auto awake = [&](int64_t id, int32_t coin) {
    return Ask(ICardService::AwakeCharacterCardAsync, card, Ref<ResourceInfo>(ResourceInfo{id, 2}), coin);
  };
  EXPECT_FALSE(awake(Gear, 7));
  EXPECT_EQ(awake(Core, 7)->AwakeCount, 1);
  EXPECT_EQ(Owned().QuantityOf(Core), 3);
  EXPECT_FALSE(awake(Core, 0));

  local.players.Change(user, [](auto& player) { player.Info->UserPropertyInfo->Gold = 4; });
  EXPECT_FALSE(RaiseSkill(SkillType::Active, Strike)) << "too few coins";
}

}
