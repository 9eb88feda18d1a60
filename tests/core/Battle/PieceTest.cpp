/*
 * Pins down the arithmetic and movement of single pieces: damage, hit points, attack rhythm,
 * facing, tracks and speed, and how enemies and units are built from master data rows. The tests
 * place pieces straight onto the field, set their fields by hand and then either call one method
 * or play exact ticks. Rows of the world have to be changed before Begin or Fill, which the
 * reading of pieces relies on. Many expected numbers sit on a limit, such as the smallest damage
 * or the largest 32-bit value.
 */
#include "core/Battle/Pieces/ModelIds.h"
#include "core/Battle/Utility.h"
#include "core/Cards/CharacterCardUtility.h"
#include "tests/core/Battle/BattleFixture.h"

namespace Battle {
namespace {

using testing::ElementsAre;
using enum SkillEffectType;

// Even the question whether a piece moves can change it (Piece::MoveNecessaryTick). So nobody who has the
// battle const, as screens do, may ask it, whichever way they came to the piece.
template <class Model> constexpr int WaysToAsk() {
  // Each requires expression is a bool that tells whether the call compiles, so the sum counts the
  // open ways.
  return requires(Model& battle) { battle.Units[0]->IsMove(); } + requires(Model& battle) {
    battle.AllPieces[0]->IsMove();
  } + requires(Model& battle) { battle.FindUnit(0)->IsMove(); } + requires(Model& battle) {
    battle.CurrentWave->bossEnemy->IsMove();
  } + requires(Model& battle) { battle.CombatZone->GetZone({})->Pieces[0]->IsMove(); };
}
// The 5 matters as much as the 0: a misspelt expression would not compile for the const battle
// either and would pass for a closed way.
static_assert(WaysToAsk<BattleData>() == 5 && WaysToAsk<const BattleData>() == 0);

// A duration of 0 leaves the effect with the lifetime it was generated with.
void Afflict(Piece& piece, SkillEffectType type, int32_t value = 0, int32_t seconds = 0) {
  auto status = StatusEffectGenerater::Generate(nullptr, piece, type, value);
  if (seconds) status->SetAliveTime(seconds);
  piece.AddStatusEffect(*status);
}

TEST_F(BattleTest, Damage) {
  struct Status {
    bool isAttacker;
    SkillEffectType type;
    int32_t value;
  };
  struct Case {
    int32_t atk, def, forceDef;
    bool isForce;
    int32_t skill;
    std::vector<Status> statuses;
    int32_t damage;
  };
  ASSERT_TRUE(Begin());
  // Defence is subtracted, but a blow keeps at least a sixteenth of the attack and never less than
  // 1: 1000 on 990 gives 62, not 10. Force attacks meet ForceDef, others Def. Attack percentages
  // add up, are held between 0 and 300 and come on top of the whole, so 250 and 150 turn 100 into
  // 400, while -50 changes nothing. A skill's value is added after that: 100 * 4 + 150 = 550.
  // Defence grows likewise, 100 * 2 + 50 = 250, which leaves 750.
  for (auto& [atk, def, forceDef, isForce, skill, statuses, damage] : std::vector<Case>{
           {1000, 600, 0, false, 0, {}, 400},
           {1000, 990, 0, false, 0, {}, 62},
           {10, 100, 0, false, 0, {}, 1},
           {1000, 0, 500, true, 0, {}, 500},
           {1000, 0, 500, false, 0, {}, 1000},
           {1000, 0, 0, false, 0, {{true, Freeze, 0}}, 500},
           {100, 0, 0, false, 0, {{true, AtkStatusCoef, 250}, {true, AtkStatusCoef, 150}}, 400},
           {100, 0, 0, false, 0, {{true, AtkStatusCoef, -50}}, 100},
           {1000, 0, 0, false, 0, {{true, AtkStatusFix, -200}}, 800},
           {100, 0, 0, false, 150, {{true, AtkStatusCoef, 300}}, 550},
           {1000, 100, 0, false, 0, {{false, DefStatusCoef, 100}, {false, DefStatusFix, 50}}, 750},
           {1000, 100, 0, false, 0, {{false, MdefStatusFix, 50}}, 900},
       }) {
    // Every case gets new pieces, so that no status effect carries over from the one before.
    auto &attacker = Place(2), &victim = Place(3);
    attacker.Atk = atk, attacker.IsForce = isForce;
    victim.Def = def, victim.ForceDef = forceDef;
    for (auto& status : statuses) Afflict(status.isAttacker ? attacker : victim, status.type, status.value);
    EXPECT_EQ(Utility::CalcDamage(&attacker, &victim, skill, false), damage) << atk << " on " << def;
  }
  auto &weak = Place(2), &wall = Place(3);
  weak.Atk = 3;
  // 3 * 0.3 is 0.9, which still has to hurt by 1.
  EXPECT_EQ(Utility::CalcSkillDamage(&weak, &wall, 0, 0.3), 1);
  // Without a victim there is no blow, so the minimum of 1 does not apply.
  EXPECT_EQ(Utility::CalcDamage(&weak, nullptr, 0, false), 0);
  // The screen shows when a defence held against a blow.
  wall.Def = 99;
  Utility::CalcSkillDamage(&weak, &wall, 0, 1);
  EXPECT_TRUE(updates->防御した方.empty());
  Utility::CalcNomalDamage(&weak, &wall);
  EXPECT_EQ(updates->防御した方.at(0).Id, wall.Id);
}

TEST_F(BattleTest, FatalIsTheBlowThatKills) {
  ASSERT_TRUE(Begin());
  auto& enemy = Place(3);
  auto& unit = Summon();
  // This takes exactly the 100 hit points the enemy has. The next blow finds it at 0 already, so
  // it still lowers Hp but is not marked as fatal.
  enemy.HpDamaged(100, &unit, false, false, true);
  enemy.HpDamaged(10, nullptr, false, false, false);
  EXPECT_EQ(enemy.Hp, -10);
  ASSERT_EQ(updates->ダメージを受けた方.size(), 2u);
  EXPECT_TRUE(updates->ダメージを受けた方[0].致命傷);
  EXPECT_EQ(updates->ダメージを受けた方[0].Attacker.WeaponType, "Katana");
  EXPECT_FALSE(updates->ダメージを受けた方[1].致命傷);
  // A blow without an attacker is shown with Id 0, which is a valid piece number too; the flags
  // below must not confuse the two.
  EXPECT_EQ(updates->ダメージを受けた方[1].Attacker.Id, 0);
  auto& flags = battle->Trigger管理;
  EXPECT_TRUE(flags.IsFlag(unit.Id, Trigger管理::TriggerFlag::Defeated));
  EXPECT_FALSE(flags.IsFlag(unit.Id, Trigger管理::TriggerFlag::WalkAttacked)); // a skill's
  // Nobody struck: piece 0 is not to blame.
  EXPECT_FALSE(flags.IsFlag(0, Trigger管理::TriggerFlag::WalkAttacked));
}

TEST_F(BattleTest, HitPointsPaidNeverKill) {
  ASSERT_TRUE(Begin());
  auto& enemy = Place(3);
  // Only 99 of the 500 can be paid before 1 is left, and the screen is told the 99.
  enemy.HpConsumption(500, nullptr, true);
  EXPECT_EQ(enemy.Hp, 1);
  EXPECT_EQ(updates->ダメージを受けた方[0].ダメージ量, 99);
  // Hp is 1 here, so a plain sum would overflow 32 bits; the result has to stop at MaxHp.
  enemy.HpHeal(2147483647);
  EXPECT_EQ(enemy.Hp, 100);
  enemy.Hp = -5;
  enemy.HpConsumption(10, nullptr, true);
  EXPECT_EQ(enemy.Hp, -5) << "nor do they raise the dead";
}

TEST_F(BattleTest, AttacksKeepTheirRhythm) {
  ASSERT_TRUE(Begin());
  auto& unit = Summon(1);
  auto& enemy = Place(2);
  // The enemy must outlast all the blows, since the rhythm is read from its falling hit points.
  enemy.Hp = enemy.MaxHp = 100000;
  auto attacks = [&](int ticks) {
    std::vector<int> when;
    for (int tick = 1; tick <= ticks; ++tick) {
      int32_t before = enemy.Hp;
      Run(1);
      if (enemy.Hp < before) when.push_back(tick);
    }
    return when;
  };
  // 800 ms are 13 ticks.
  EXPECT_THAT(attacks(43), ElementsAre(14, 28, 42));
  EXPECT_EQ(unit.Direction, Piece::DirectionType::Right);
  Afflict(unit, Burn);
  // Burn doubles the cooldown to 26 ticks, and the blow itself takes one more: 27 from 26 to 53.
  // The last blow fell in tick 42 of the earlier run, one tick before its end, so 1 + 26 = 27
  // shows that the running cooldown is stretched as well.
  EXPECT_THAT(attacks(60), ElementsAre(26, 53));
}

TEST_F(BattleTest, PiecesTurnToTheirTargets) {
  using enum Piece::DirectionType;
  ASSERT_TRUE(Begin());
  auto &piece = Place(2), &target = Place(2);
  // The larger difference decides. On a diagonal the tie goes to Right at (1, 1), Up at (-1, 1),
  // Left at (-1, -1) and Down at (1, -1), so each direction owns exactly one diagonal.
  for (auto [x, y, direction] :
       std::vector<std::tuple<float, float, Piece::DirectionType>>{{1, 0, Right},
                                                                   {1, 1, Right},
                                                                   {1, 1.01f, Up},
                                                                   {0, 1, Up},
                                                                   {-1, 1, Up},
                                                                   {-1, 0.99f, Left},
                                                                   {-1, 0, Left},
                                                                   {-1, -1, Left},
                                                                   {-1, -1.01f, Down},
                                                                   {0, -1, Down},
                                                                   {1, -1, Down},
                                                                   {1, -0.99f, Right}}) {
    target.CurrentPosition = piece.CurrentPosition + Vector2{x, y};
    EXPECT_EQ(piece.CalcDirection(target), direction) << x << ", " << y;
  }
  target.CurrentPosition = piece.CurrentPosition;
  target.Direction = Right;
  // On the very same spot there is no direction to compute, so the piece faces against its target.
  EXPECT_EQ(piece.CalcDirection(target), Left);
}

TEST_F(BattleTest, EnemiesWalkTheirTrack) {
  auto& road = world.tracks[0];
  // The second of waiting belongs to the second destination, yet it is spent standing at the
  // first, before setting out.
  road.Destination1X = 3, road.Destination2X = 2, road.Destination2Wait = 1,
  road.Destination3X = road.Destination3Y = road.Destination3Wait = Track::LOOP_KEY;
  world.waves[0].waitTime1 = 1;
  ASSERT_TRUE(Begin());
  auto& enemy = *battle->CurrentWave->enemySquads[0]->Enemies[0].Enemy;
  // The tick of entry already makes the first step: 1 + 5 + 4 steps of a tenth lead from 4.5 to
  // 3.5.
  Run(31); // enters
  ASSERT_TRUE(std::ranges::count(battle->ActivePiece, &enemy));
  EXPECT_EQ(enemy.Direction, Piece::DirectionType::Left);
  // A tenth of a zone a tick: at the next middle after 10, done with the way in the 11th.
  Run(5);
  EXPECT_EQ(enemy.CurrentZoneCoord.x, 3);
  Run(4);
  EXPECT_FLOAT_EQ(enemy.CurrentPosition.x, 3.5f);
  EXPECT_TRUE(enemy.IsMove());
  Run(1);
  EXPECT_FALSE(enemy.IsMove());
  // Waits 15 ticks and leaves with the 16th.
  Run(15);
  EXPECT_FALSE(enemy.IsMove());
  Run(1);
  EXPECT_TRUE(enemy.IsMove());
  // With the step of the tick before, these are 12: ten to walk, one to finish the way, and the
  // last turns back without a rest.
  Run(11);
  // The loop leads back to the first destination.
  EXPECT_EQ(enemy.DestinationZoneCoord, Coord(3, 0));
  EXPECT_EQ(enemy.Direction, Piece::DirectionType::Right);
}

TEST_F(BattleTest, ATrackWithoutAnEdgeOrALoopEnds) {
  world.tracks[0].Destination1X = 3;
  world.waves[0].waitTime1 = 1;
  ASSERT_TRUE(Begin());
  auto& enemy = *battle->CurrentWave->enemySquads[0]->Enemies[0].Enemy;
  // Far more ticks than the way needs, so that a piece which ran on past its last destination
  // would show.
  Run(200);
  EXPECT_TRUE(enemy.trackEnd);
  EXPECT_EQ(enemy.CurrentZoneCoord.x, 3);
}

TEST_F(BattleTest, SlowAndFrozenWays) {
  ASSERT_TRUE(Begin());
  auto& enemy = Place(4);
  // The way is measured from SourcePosition, so it is set before MoveStart: two zones at a tenth
  // of a zone a tick are 20 ticks.
  enemy.SourcePosition = enemy.CurrentPosition;
  enemy.MoveStart({2, 0});
  EXPECT_FLOAT_EQ(enemy.MoveNecessaryTick(), 20);
  for (int i = 0; i < 10; ++i) enemy.Move();
  Afflict(enemy, Freeze);
  EXPECT_FLOAT_EQ(enemy.MoveNecessaryTick(), 40);
  EXPECT_EQ(enemy.MoveElapsedTick, 10);
  enemy.RemoveStatusEffect(Freeze);
  Afflict(enemy, MoveSpdStatusFix, 14);
  EXPECT_FLOAT_EQ(enemy.MoveNecessaryTick(), 20);
  // 100 percent more speed halves the 20 ticks; the fixed 14 before it left them as they were.
  Afflict(enemy, MoveSpdStatusCoef, 100);
  EXPECT_FLOAT_EQ(enemy.MoveNecessaryTick(), 10);
  // Without speed there is no arriving, and no crash.
  enemy.SetMoveSpead(0);
  EXPECT_TRUE(enemy.Move());
  EXPECT_EQ(enemy.CurrentPosition.x, 4.5f);
}

TEST_F(BattleTest, EnemiesGrowWithTheDifficulty) {
  world.enemies[0].maxHp = 1000;
  // Read takes its rows from the master data, so a changed row has to be filled in first.
  world.Fill();
  EXPECT_EQ(Enemy::Read(1, 0)->MaxHp, 1000);
  // The growth compounds by about 4.6 percent a step: 1.046 to the tenth is 1.568. Negative
  // difficulties divide by the same factor, 1000 / 1.568 = 638 rounded.
  EXPECT_EQ(Enemy::Read(1, 10)->MaxHp, 1568);
  EXPECT_EQ(Enemy::Read(1, -10)->MaxHp, 638);
  // The growth exceeds 32 bits by far here, so it has to be capped before it becomes an integer.
  EXPECT_EQ(Enemy::Read(1, 1000000)->MaxHp, 2147483647);
  EXPECT_EQ(ImmotileEnemy::Read(1)->MaxHp, 1000);
  EXPECT_EQ(Enemy::Read(9, 0), nullptr);
}

TEST_F(BattleTest, UnitsAreMadeOfCards) {
  auto& card = world.cards[0];
  card.role = "overforce";
  // Weapon ids are looked up as skin rows: 2 leads to model 12, while 77 has no row.
  card.leftHandWeaponId = "2", card.rightHandWeaponId = "77";
  world.awakes = {{.id = 1, .awake3ParamCoef = 1100, .awake3CostCoef = 5}};
  world.skins = {{.id = 1, .modelId = 11, .skinCategory = 1, .modelPosY = 500, .modelScale = 1200},
                 {.id = 2, .modelId = 12, .skinCategory = 6, .weaponType = "Katana"},
                 {.id = 3, .modelId = 13, .skinCategory = 6, .weaponType = "Katana"},
                 {.id = 4, .modelId = 14, .skinCategory = 6, .weaponType = "Bow"},
                 {.id = 5, .modelId = 15, .skinCategory = 1, .modelScale = 1000},
                 {.id = 6, .modelId = 16, .skinCategory = 4}};
  world.Fill();
  // Of these skins only 3 fits the Katana of the card: 4 is a Bow and 99 has no row.
  VORN::UserCardInfo mine{.CharacterCardId = 1, .SkinIds = {3, 4, 99}, .AwakeCount = 3, .Level = 1};
  auto unit = Unit::Read(1, &mine);
  EXPECT_EQ(unit->ModelName, "11");
  EXPECT_EQ(unit->ModelScale, 1.2f);
  // Scale and height are stored in thousandths, so 500 becomes 0.5.
  EXPECT_EQ(unit->ModelPosY, 0.5f);
  EXPECT_EQ(unit->LeftHandWeaponId, "12");
  EXPECT_EQ(unit->RightHandWeaponId, "13");
  EXPECT_TRUE(unit->IsForce);
  // The third awakening counts in thousandths for parameters, 1000 * 1.1, but adds its cost
  // plainly, 30 + 5.
  EXPECT_EQ(unit->MaxHp, 1100);
  EXPECT_EQ(unit->SummonCost(), 35);
  EXPECT_TRUE(unit->IsCanRespawn());
  mine.SkinIds = {5, 6};
  unit = Unit::Read(1, &mine);
  EXPECT_EQ(unit->ImageId, "15") << "the pictures show the outfit";
  Vorn::CharacterCardUtility::HasPictures = [](auto& id) { return id != "15"; };
  EXPECT_EQ(Unit::Read(1, &mine)->ImageId, card.imageId) << "of which there are none";
  // The hook is shared by the whole program, so it is taken out again before other tests read
  // units.
  Vorn::CharacterCardUtility::HasPictures = nullptr;
  EXPECT_THAT(GetCategoryModelIds(unit.get(), SkinAssetBundleGroup::Model), ElementsAre(15));
  EXPECT_THAT(GetCategoryModelIds(unit.get(), SkinAssetBundleGroup::Accessories), ElementsAre(16));
  EXPECT_THAT(GetCategoryModelIds(unit.get(), SkinAssetBundleGroup::Weapon), ElementsAre(12));
  unit->SkinIDs.push_back(99);
  // Cleared first, so that the check below sees only what this one lookup does.
  Vorn::MasterDataCollection::LoadError = false;
  EXPECT_THAT(GetCategoryModelIds(unit.get(), SkinAssetBundleGroup::Accessories), ElementsAre(16));
  EXPECT_FALSE(Vorn::MasterDataCollection::LoadError) << "a skin without a row sends nobody to the title";

  // A model name without a skin row ends as an empty name, and a missing user card is allowed.
  card.modelName = "88";
  world.Fill();
  EXPECT_EQ(Unit::Read(1, nullptr)->ModelName, "");
  EXPECT_EQ(Unit::Read(9, nullptr), nullptr);
}

TEST_F(BattleTest, UnitsRestAfterTheyLeave) {
  ASSERT_TRUE(Begin());
  auto& unit = Summon();
  EXPECT_EQ(unit.RetreatCost, 15);
  // 85 percent of the cost of 30 is 25.5, rounded down; an ordinary retreat returns half, 15.
  EXPECT_EQ(unit.WaveResetCost(), 25);
  unit.Hp = 600;
  EXPECT_EQ(unit.Retreat(false), 15);
  // Hit points left shorten the rest: 600 of 1000 count as 0.6 * 150 = 90 ticks already waited.
  EXPECT_EQ(unit.RespawnElapsedTick, 90);
  EXPECT_FALSE(unit.IsCanRespawn());
  EXPECT_EQ(unit.DeadCount, 1);
  Afflict(unit, SummonCostFix, -50);
  EXPECT_EQ(unit.SummonCost(), 0);
  // The share of hit points left would be a division by zero here, so the rest has to start from
  // 0.
  unit.MaxHp = 0;
  unit.Retreat(false);
  EXPECT_EQ(unit.RespawnElapsedTick, 0);
}

}
}
