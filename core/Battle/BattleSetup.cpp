// How a battle is built. The order fixes the pieces' ids: the first wave's boss and enemies, then the units,
// member by member.

#include <algorithm>

#include "base/Format.h"
#include "base/Log.h"
#include "base/Utf.h"
#include "core/Battle/BattleData.h"
#include "core/Battle/Utility.h"
#include "core/Master/MasterDataCollection.h"

namespace Battle {

// Each thread has a battle of its own; one that was set up on another thread isn't seen here.
thread_local std::unique_ptr<BattleData> BattleData::shown_;
// Asks for the battle at each call, so Instance follows a replacement and is null while there is
// none.
template <> const BattleData* Running<const BattleData>::get() const { return BattleData::Writable(); }
template <> 入力管理* Running<入力管理>::get() const {
  auto* battle = BattleData::Writable();
  return battle ? &battle->入力管理 : nullptr;
}

namespace {

// The first two UTF-16 units of the room's id, the first in the lower half.
int32_t SeedOf(const base::Text& roomId) {
  auto units = base::ToUtf16(roomId);
  // An id with fewer than two units is filled up with zeros. "AB" gives 0x41 | 0x42 << 16, that is
  // 4325441.
  units.resize(2);
  return int32_t(uint32_t(units[0]) | uint32_t(units[1]) << 16);
}

}

std::unique_ptr<BattleData> BattleData::Make(const BattleStart& start) {
  // Built in its final place: the pieces, FirstSummon and SkillCombo refer back to the battle, so
  // only the pointer may be moved. A battle that fails is dropped half built.
  auto battle = std::make_unique<BattleData>();
  return battle->Init(start) ? std::move(battle) : nullptr;
}

bool BattleData::Initialization(const BattleStart& start) {
  // The former battle stays the shown one while the new one is built. It is gone afterwards even
  // if that fails.
  shown_ = Make(start);
  return shown_ != nullptr;
}

bool BattleData::Init(const BattleStart& start) {
  BattleDifficultyLevel = start.data.Difficulty;
  WaveInfoList = start.data.WaveInfoList;
  SelfId = start.SelfId;
  IsTuto = start.IsTuto;
  Scene = start.scene;
  for (auto& [id, member] : start.RoomMembers) MemberIds.push_back(id);
  // Units are numbered member by member, so the order must be the same on all clients and must
  // stand before ReadData.
  std::ranges::sort(MemberIds);
  BattleRandom = Battle::BattleRandom(SeedOf(start.RoomId));
  if (!ReadData(start)) return false;

  MaxLife = CurrentLifeCount = Operation->MaxLife;
  // Starts as already elapsed, so that IsPinch is false until a unit really leaves.
  PinchElapsedTick = PinchActivationTick;
  Condition = BattleCondition::Militancy;
  for (int64_t id : MemberIds) {
    // Every member gets an entry here; later steps only look entries up and pass over an unknown
    // member.
    SummonResourcesCount[id] = Operation->StartSummonCost;
    SkillGaugeValue[id] = Operation->StartSkillCost;
    ResultData[id].UserID = id;
  }
  // The first of the first summons need not wait out the interval.
  AppearranceElapsedTick = AppearranceNecessaryTick;
  // Comes after the units, stores and counters are in place, as it is handed the whole battle.
  if (IsTuto) TutorialBattleData.Begin(*this);
  IsInit = true;
  return true;
}

bool BattleData::ReadData(const BattleStart& start) {
  if (!OperationSetup(start) || !CombatZoneSetup()) return false;
  UnitDataSetup(start);
  // A single unreadable card refuses the whole battle. A member without any data is only logged
  // and adds no units.
  if (std::ranges::count(Units, nullptr)) {
    base::Log::Error("間違ったデータが指定されているぞ。");
    return false;
  }
  CountEnemies();
  // Done once the pieces are registered, since their number gives the size; searches then rarely
  // or never have to allocate.
  picked_.reserve(2 * AllPieces.size());
  return true;
}

bool BattleData::OperationSetup(const BattleStart& start) {
  Operation = Battle::Operation::Read(start.OperationId);
  if (!Operation) {
    base::Log::Error(base::Format("存在しないデータが指定されているぞ。OperationId:{0}", start.OperationId));
    return false;
  }
  // Every wave must be there before the first begins. They are built later: building takes piece ids.
  for (std::size_t i = 0; i < Operation->waveGroups.size(); ++i) {
    // A wave that the hub left out, or sent as null, counts as id 0 and is refused below.
    int64_t id = i < WaveInfoList.size() && WaveInfoList[i] ? WaveInfoList[i]->WaveId : 0;
    if (id > 0 && Vorn::MasterDataCollection::FindWave(id)) continue;
    base::Log::Error(base::Format("存在しないデータが指定されているぞ。WaveGroup.Id:{0} WaveId:{1}",
                                  Operation->waveGroups[i].Id, id));
    return false;
  }
  CurrentWave = Operation->GetCurrentWave(*this);
  return CurrentWave != nullptr;
}

bool BattleData::CombatZoneSetup() {
  // Returns before anything is changed. ChangeWave doesn't look at the result, so the former field
  // then stays in use.
  if (CurrentWave->IsReadFailed) return false;
  CombatZone = CurrentWave->CombatZone.get();
  FixedBoss = CurrentWave->FixedBoss.get();
  // A fixed boss doesn't come through Pop: it stands on the field from the start of the wave,
  // ahead of all who enter later.
  if (FixedBoss) ImmotileEnemies.push_back(FixedBoss->BossEnemy);
  ActivePiece.insert(ActivePiece.end(), ImmotileEnemies.begin(), ImmotileEnemies.end());
  return true;
}

void BattleData::UnitDataSetup(const BattleStart& start) {
  Unit* favorite = nullptr;
  for (int64_t id : MemberIds) {
    // The ids were taken from this same dictionary, so the entry is there; only the member in it
    // may be null.
    auto& member = *start.RoomMembers.Find(id);
    if (!member) {
      base::Log::Error(base::Format("PlayerNo[{0}]のカード情報が存在しなかった", id));
      continue;
    }
    for (auto& card : member->UserCharacterCardInfo) {
      auto* unit = card ? PieceRegister(Unit::Read(*card)) : nullptr;
      // A null is kept on purpose: ReadData finds the bad card by it.
      Units.push_back(unit);
      if (!unit) continue;
      unit->MemberId = id;
      if (id != SelfId) continue;
      MyUnits.push_back(unit);
      if (card->CharacterCardId == member->FavoriteCaracterCardId) favorite = unit;
    }
  }
  // False sorts before true, so a favourite of cost 20 stands before others of 10 and 15. The id
  // settles equal costs.
  std::ranges::sort(MyUnits, {},
                    [&](Unit* unit) { return std::tuple(unit != favorite, unit->SummonCost(), unit->Id); });
}

void BattleData::CountEnemies() {
  KillEnemyCoaunt = 0;
  // Counts the enemies of all waves built so far, so the total grows with each new wave.
  TotalEnemyCount = int32_t(std::ranges::count(AllPieces, Piece::Type::Enemy, &Piece::PieceType));
}

void BattleData::BossStartHpSetup(int64_t startHp) {
  if (startHp > 0 && CurrentWave) CurrentWave->SetBossStartHp(ToWhole<int32_t>(double(startHp)));
}

Piece* BattleData::GetPiece(int32_t id) {
  // The id is the index in AllPieces, so that list must never be reordered or shortened. An id
  // outside it gives null.
  return id >= 0 && std::size_t(id) < AllPieces.size() ? AllPieces[std::size_t(id)].get() : nullptr;
}

Unit* BattleData::FindUnit(int32_t id) {
  auto* piece = GetPiece(id);
  return piece && piece->PieceType == Piece::Type::Unit ? static_cast<Unit*>(piece) : nullptr;
}

bool BattleData::IsMyUnit(int32_t id) const { return std::ranges::count(MyUnits, id, &Piece::Id); }
bool BattleData::IsMyTacticalPiece(int32_t id) const {
  return std::ranges::count(MyTacticalPiece, id, &Piece::Id);
}

int32_t BattleData::MySummonResourcesCount() const {
  auto* resources = SummonResourcesCount.Find(SelfId);
  return resources ? *resources : 0;
}

int32_t BattleData::MySkillGaugeValue() const {
  auto* gauge = SkillGaugeValue.Find(SelfId);
  return gauge ? *gauge : 0;
}

}
