/*
 * Builds enemies from their master data rows and leads the walking ones along a track. SetTrack
 * puts an enemy at the start; from then on Piece::Move calls OnMoveEnd upon arrival, which takes
 * the next destination and either sets off at once or leaves that to MoveWait. These steps share
 * the track index, the wait counter and the destination at hand. Immotile enemies read the same
 * row values but have neither track nor difficulty.
 */
#include "core/Battle/Pieces/Enemy.h"

#include <cmath>

#include "base/Random.h"
#include "core/Battle/Field/Zone.h"
#include "core/Battle/Texts.h"
#include "core/Battle/Utility.h"
#include "core/Master/MasterDataCollection.h"

namespace Battle {

namespace {

// How much stronger enemies are at a level. Products are the same everywhere, which powers are not.
float DifficultyFactor(int64_t level) {
  // Multiplies by the binary digits of the level: 5 is 101, so the factor takes the first and the
  // fourth power of the base. Level 0 gives 1, and a negative level the reciprocal.
  double factor = 1, power = 1.046f;
  for (uint64_t left = uint64_t(std::abs(double(level))); left; left >>= 1, power *= power) {
    if (left & 1) factor *= power;
  }
  return float(level < 0 ? 1 / factor : factor);
}

// What every enemy takes from its row.
void ReadRow(Piece& piece, const EnemyObzekt::Obzekt& row) {
  piece.PieceType = Piece::Type::Enemy;
  piece.Name = row.name;
  piece.ModelName = row.modelName;
  piece.ModelScale = float(row.scale) / 1000;
  piece.Role = ToEnum<Piece::ClassType>(row.role);
  piece.移動種別 = ToEnum(row.moveType, Piece::MoveType::Walk);
  // The row holds thousandths: 1500 becomes 0.1 zones a tick.
  piece.SetMoveSpead(float(row.moveSpead) / 1000 / 15);
  piece.MaxHp = piece.Hp = row.maxHp;
  piece.Atk = row.atk;
  piece.Def = row.def;
  piece.ForceDef = row.forceDef;
  piece.AttackRange = RangeData::Read(row.attackRangeDataId);
  piece.AttackCoolTick = Utility::MillisecToTick(row.attackCoolTick);
  piece.IsForce = row.isForce;
  for (int64_t id : row.PassiveSkillIds()) piece.AddPassiveSkill(id, 1);
}

}

std::unique_ptr<Enemy> Enemy::Read(int32_t id, int64_t difficultyLevel) {
  auto* row = Vorn::MasterDataCollection::FindEnemy(id);
  return row ? std::make_unique<Enemy>(*row, difficultyLevel) : nullptr;
}

Enemy::Enemy(const EnemyObzekt::Obzekt& row, int64_t difficultyLevel)
    : ModelColor(row.modelColor), BaseScore(row.score), IsBoss(row.isBoss) {
  ReadRow(*this, row);
  float factor = DifficultyFactor(difficultyLevel);
  // To the nearest whole number, halves to the even one.
  auto scaled = [factor](int32_t value) { return ToWhole<int32_t>(std::nearbyint(factor * float(value))); };
  MaxHp = Hp = scaled(row.maxHp);
  Atk = scaled(row.atk);
  Def = scaled(row.def);
  ForceDef = scaled(row.forceDef);
  DisplayOffset.x = base::Random::Between(-0.3f, 0.3f);
  DisplayOffset.y = base::Random::Between(-0.3f, 0.3f);
}

// Only a pointer to the track is kept, so the track must outlive the enemy. The enemy must already
// belong to a battle, since a start without a wait records its direction there.
void Enemy::SetTrack(const Battle::Track& track) {
  Track = &track;
  CurrentZoneCoord = {track.StartX, track.StartY};
  CurrentPosition = SourcePosition = Zone::ToVector2(CurrentZoneCoord);
  NextDestinationData = track.GetDestination(currentTrackIndex);
  if (NextDestinationData && NextDestinationData->WaitTick < 1) MoveStart(NextDestinationData->Destination);
}

void Enemy::MoveStart(Coord destination) {
  using enum DirectionType;
  Piece::MoveStart(destination);
  auto way = DestinationPosition - SourcePosition;
  float across = std::abs(way.x), along = std::abs(way.y);
  // Diagonals belong to up and down; who goes nowhere looks right.
  if (along < across || (along == 0 && across == 0))
    SetDirection(way.x < 0 ? Left : Right);
  else
    SetDirection(way.y < 0 ? Down : Up);
}

void Enemy::OnMoveEnd() {
  // This has to come first: it clears the destination, which MoveStart may set anew below.
  Piece::OnMoveEnd();
  if (trackEnd) return;
  NextDestinationData = Track->GetDestination(++currentTrackIndex);
  // A loop entry is no destination itself; it sends the enemy back to the first one.
  if (NextDestinationData && NextDestinationData->IsLoopData) {
    currentTrackIndex = 0;
    NextDestinationData = Track->GetDestination(0);
  }
  if (!NextDestinationData) {
    trackEnd = true;
  } else if (NextDestinationData->WaitTick < 1) {
    MoveStart(NextDestinationData->Destination);
  }
}

void Enemy::MoveWait() {
  if (trackEnd) return;
  ++trackWaitTick;
  // With a WaitTick of 3, the fourth call sets off.
  if (NextDestinationData && trackWaitTick > NextDestinationData->WaitTick) {
    MoveStart(NextDestinationData->Destination);
    trackWaitTick = 0;
  }
}

std::unique_ptr<ImmotileEnemy> ImmotileEnemy::Read(int32_t id) {
  auto* row = Vorn::MasterDataCollection::FindEnemy(id);
  return row ? std::make_unique<ImmotileEnemy>(*row) : nullptr;
}

ImmotileEnemy::ImmotileEnemy(const EnemyObzekt::Obzekt& row) : IsBoss(row.isBoss) { ReadRow(*this, row); }

}
