#pragma once

// A running battle. Every member of a room builds the same one, from the same tables, cards and seed, and
// applies the same commands in the same ticks; nothing else travels. So no step may depend on the time, the
// frame rate or any other chance, and everything is walked in a fixed order.
//
// The hub leads. It tells up to which tick the battle may run and how many commands there are, and a client
// that lacks one waits. `Update`, once a frame, runs what is due: half of a backlog at a time, so that it
// never shows as a jump.
//
//   BattleData::Initialization(start);      // false: this battle can't be fought
//   auto& battle = *BattleData::Writable();
//   CommandRelay::OnBattleStart(&battle, startTime, data); // from the hub; commands fall due by that time
//   battle.Start();                         // when the hub says so
//   battle.Update();                        // once a frame; then show, and empty, the display updates
//
// Screens only look at it: a change that one client alone made would part it from the others. So they have it
// `const`, by BattleData::Instance, with all that belongs to it. What presenting has to do to a battle is the
// same for a scene and for those who stand in for one (StandIn), and stands here.

#include <algorithm>

#include "base/Dictionary.h"
#include "core/Battle/DisplayUpdates.h"
#include "core/Battle/Field/Operation.h"
#include "core/Battle/FirstSummon.h"
#include "core/Battle/IBattleScene.h"
#include "core/Battle/Lockstep/BattleRandom.h"
#include "core/Battle/Lockstep/BattleTimer.h"
#include "core/Battle/Lockstep/InputQueue.h"
#include "core/Battle/Pieces/TacticalPiece.h"
#include "core/Battle/Pieces/Unit.h"
#include "core/Battle/Skills/SkillCombo.h"
#include "core/Battle/Skills/TriggerFlags.h"
#include "core/Battle/TutorialBattleData.h"
#include "core/Shared/Hubs/BattleResult.h"
#include "core/Shared/Hubs/RoomInfo.h"

namespace Battle {

// All that a battle is built from.
struct BattleStart {
  int64_t OperationId = 0; // a row of the tables; 0 is none
  VORN::BattleData data;   // from the hub
  base::Text RoomId;       // gives the seed
  int64_t SelfId = 0;
  base::Dictionary<int64_t, VORN::Ref<VORN::RoomMember>> RoomMembers;
  bool IsTuto = false; // the scripted battle of a new player
  // None for a battle that nobody looks at and no hub leads.
  IBattleScene* scene = nullptr;
};

class BattleData {
public:
  MEMBER_ENUM(BattleCondition, Start = 0, Militancy = 1, End = 256, Win = 272, Lose = 288)
  using Targets = std::vector<Piece*>;

  static constexpr int32_t MaxSkillGaugeValue = 5000;
  static constexpr int32_t PinchActivationTick = 15;       // a second
  static constexpr int32_t AppearranceNecessaryTick = 150; // ten seconds between two first summons

  // The client's choice, which its scene hands on in BattleStart.
  static inline int64_t OperationId = 1;
  // Null when the tables, or the hub's waves, don't make a battle.
  static std::unique_ptr<BattleData> Make(const BattleStart& start);

  // The battle that is shown. Only whoever runs and presents it may change it.
  static constexpr Running<const BattleData> Instance{};
  static BattleData* Writable() { return shown_.get(); }
  // Replaces it. False when no battle can be made.
  static bool Initialization(const BattleStart& start);
  static void Delete() { shown_ = nullptr; }

  void Start() { BattleTimer.TimerStart(); }
  void End() { BattleTimer.TimerStop(); }
  void Update();
  // One tick, whatever the clock and the hub say.
  void TickStep();

  // The hub's word, from its answer or its pushes.
  void Harmonize(const VORN::ProgressData& progress);

  Piece* GetPiece(int32_t id);
  const Piece* GetPiece(int32_t id) const { return const_cast<BattleData*>(this)->GetPiece(id); }
  // Numbers the piece and takes it into the battle. All clients must come here in the same order.
  template <class Kind> Kind* PieceRegister(std::unique_ptr<Kind> piece) {
    if (!piece) return nullptr;
    auto* kind = piece.get();
    kind->Id = int32_t(AllPieces.size());
    kind->battle = this;
    // More than usually gather on one piece: a battle that runs takes no memory.
    kind->statusEffect.reserve(128);
    AllPieces.push_back(std::move(piece));
    return kind;
  }
  Unit* FindUnit(int32_t id);
  const Unit* FindUnit(int32_t id) const { return const_cast<BattleData*>(this)->FindUnit(id); }
  bool IsMyUnit(int32_t id) const;
  bool IsMyTacticalPiece(int32_t id) const;
  int32_t MySummonResourcesCount() const;
  int32_t MySkillGaugeValue() const;
  int32_t CurrentWaveIndex() const { return Operation->CurrentWaveIndex(); }
  const base::Text& CurrentWaveBg() const { return Operation->Background; }
  bool IsBoss() const { return CurrentWave && CurrentWave->IsIncludeBoss(); }
  int32_t RemainingTick() const { return CurrentWave ? CurrentWave->RemainingTick() : 0; }
  // One that got through leaves the field as the dead do, but nobody has beaten it.
  int32_t BossHp() const { return CurrentWave ? std::max(CurrentWave->BossHp(), ArrivedBossHp) : 0; }
  int32_t BossHpMax() const { return CurrentWave ? CurrentWave->BossMaxHp() : 0; }
  int32_t CurrentWaveDeadCount() const { return CurrentWave ? CurrentWave->GetEnemyDeadCount() : 0; }
  int32_t CurrentWaveEnemyCount() const { return CurrentWave ? CurrentWave->GetEnemyCount() : 0; }
  int64_t CurrentDifficultyLevel() const {
    return BattleDifficultyLevel + Operation->GetCurrentAddDifficltyLevel();
  }
  // Gives the wave's boss the hit points that it has left. 0 tells nothing: a boss that others have beaten
  // meanwhile must not fall at once.
  void BossStartHpSetup(int64_t startHp);
  static void BossSetup(int64_t startHp) {
    if (shown_) shown_->BossStartHpSetup(startHp);
  }

  bool IsEnd() const { return int32_t(Condition) & int32_t(BattleCondition::End); }
  int32_t LifeCount() const { return MaxLife - ReachedEdgeCount; }
  bool IsPinch() const { return PinchElapsedTick < PinchActivationTick; }
  // The latest tick took the life below 4.
  bool IsPinchVoice() const { return CurrentLifeCount >= 4 && LifeCount() < 4; }

  // Those whom a piece on `current` reaches. The list is good until the next search.
  const Targets& PickTarget(const Zone* current, const RangeData* rangeData, Piece::DirectionType direction);
  // Those who stand in a group of zones.
  const Targets& PickTarget(Zone::GroupType groupType, const RangeData* rangeData);
  static bool PickTarget(const Piece& target, SearchFilterType searchFilterType);
  Zone* ZoneUnder(const Piece& piece) {
    return CombatZone ? CombatZone->GetZone(piece.CurrentZoneCoord) : nullptr;
  }
  const Zone* ZoneUnder(const Piece& piece) const { return const_cast<BattleData*>(this)->ZoneUnder(piece); }

  void RecoverySummonResource(int64_t actorNo, int32_t recoveryValue);
  void RecoverySkillGauge(int64_t actorNo, int32_t value);

  // What commands do. Each looks at its conditions and otherwise does nothing.
  void SummonUnit(int64_t senderNo, int32_t id, Coord zoneCoord, Zone::ScoreType score);
  void UseTactialCard(int64_t senderNo, int32_t id, Coord zoneCoord);
  void RetreatUnit(int64_t senderNo, int32_t id);
  void HaraKiriUnit(int64_t senderNo, int32_t id);
  void MoveUnit(int32_t id, Coord destination);
  void DirectionMove(int32_t id, Piece::DirectionType directionType);
  // Lets a unit's active skill go off; none when it is not ready.
  const SkillLog* UseSkill(int32_t id, int64_t skillId, double damageRate);
  // Whether a unit of that kind could be summoned there now.
  static bool IsFreeFor(const Zone& zone, const Unit& unit);

  void IncrementPlacementCount(int64_t userId);
  void IncrementDestroyCount(int64_t userId);
  void AddScore(int64_t userId, int64_t score);

  // What presenting does to the battle, for the scene and for whoever stands in for it.

  // A first summon is on, or the end of a chain. Nothing else is presented until it is over.
  bool IsHalted() const { return SkillCombo.IsEndFreeze() || FirstSummon.IsStart; }
  // How many ticks it still takes. No command is applied in them.
  int32_t HaltedTicks() const;
  // Halts the battle for the next unit that is to be presented, and returns its id; none when nobody waits.
  std::optional<int32_t> PresentFirstSummon();
  // A fallen enemy has left the screen. It counts for the combo, and scores for the unit that finished it.
  void CreditDefeat(const Piece& enemy);
  // The number of defeats in a row that is shown. A score goes by it, before its own defeat is counted.
  int32_t ShownCombo() const { return std::max(DestroyComboCount - 1, 0); }

  // What the client reports to the hub in the end.
  VORN::UserSimulationData Summary() const;

  Pieces<Unit> MyUnits; // the favourite first, then by cost
  Pieces<TacticalPiece> MyTacticalPiece;
  BattleCondition Condition = BattleCondition::Start;
  int64_t BattleDifficultyLevel = 0;
  Battle::FirstSummon FirstSummon{*this};
  Battle::SkillCombo SkillCombo{*this};
  Held<std::unique_ptr<Battle::Operation>> Operation;
  Held<Wave*> CurrentWave = nullptr;
  base::List<VORN::Ref<VORN::WaveInfo>> WaveInfoList;
  std::vector<Held<std::unique_ptr<Piece>>> AllPieces; // of all members and waves, by id
  Pieces<Piece> ActivePiece;                           // on the field, in the order in which they came
  Held<Battle::CombatZone*> CombatZone = nullptr;
  Held<Battle::FixedBoss*> FixedBoss = nullptr;
  Battle::BattleTimer BattleTimer;
  int64_t ProcessedTickCount = 0; // the latest tick
  int64_t AllowTickCount = 0;     // the last one that the hub allows
  Battle::BattleRandom BattleRandom;
  Pieces<Unit> Units;
  Pieces<TacticalPiece> TacticalPieces;
  Pieces<Enemy> Enemies; // of this wave, as they entered
  Pieces<ImmotileEnemy> ImmotileEnemies;
  int32_t PinchElapsedTick = 0; // since a unit left
  base::Dictionary<int64_t, VORN::UserResultData> ResultData;
  int32_t AppearranceElapsedTick = 0; // since a first summon was presented
  // By member.
  base::Dictionary<int64_t, int32_t> SummonResourcesCount;
  base::Dictionary<int64_t, int32_t> SkillGaugeValue;
  int32_t SummonResourcesRecoveryIntervalCount = 0;
  int32_t TotalEnemyCount = 0;
  int32_t KillEnemyCoaunt = 0;
  int32_t ReachedEdgeCount = 0;  // life taken
  int32_t ArrivedBossHp = 0;     // what a boss had left when it got through
  int32_t DestroyComboCount = 0; // defeats in a row
  int32_t MaxLife = 0;
  int32_t CurrentLifeCount = 0; // before the latest arrivals
  int32_t BattleScore = 0;
  bool IsInit = false;
  Battle::TutorialBattleData TutorialBattleData;
  Battle::入力管理 入力管理;
  Battle::表示更新が必要な方々 表示更新が必要な方々;
  Battle::Trigger管理 Trigger管理;

  int64_t SelfId = 0;
  bool IsTuto = false;
  std::vector<int64_t> MemberIds; // ascending
  // Must be set to null when the scene ends before the battle does.
  IBattleScene* Scene = nullptr;

  // A unit that a member has summoned before.
  struct SummonedUnit {
    int64_t UserId;
    int32_t UnitId;
    bool operator==(const SummonedUnit&) const = default;
  };
  std::vector<SummonedUnit> unitSummonHitsory;

private:
  // BattleSetup.cpp
  bool Init(const BattleStart& start);
  bool ReadData(const BattleStart& start);
  bool OperationSetup(const BattleStart& start);
  bool CombatZoneSetup();
  void UnitDataSetup(const BattleStart& start);
  void CountEnemies();

  // BattlePhases.cpp, in this order
  void TickStart();
  void Pop();
  void StatusEffect();
  void Attack();
  void DotDamage();
  void Dead();
  void Move();
  void Block();
  void TriggerCheck();
  void ReachedEdgeCheck();
  void UpdateSkillGauge();
  void TickEnd();

  void UseTacticalPiecesSkill(TacticalPiece& piece);
  void カウントアップ処理(const Piece& piece); // an enemy got through
  void RecoverySummonResources();
  void RecastSkills();
  void RemoveFallen();

  // BattleCommands.cpp
  void InputProcessed();
  void Apply(const 入力& input);
  void Reserve(const スキル発動& input, Unit& unit);
  bool IsOnField(const Piece& piece) const;
  // Whoever falls or leaves stays on the field until the tick ends, or for seconds while a chain gathers.
  bool IsFighting(const Piece& piece) const;
  void Enter(Piece& piece, Zone& zone);

  // BattleOutcome.cpp
  void ConditonCheck();
  void FieldReset();
  void ChangeWave();

  static thread_local std::unique_ptr<BattleData> shown_;
  Targets picked_;
};

template <> const BattleData* Running<const BattleData>::get() const;

}
