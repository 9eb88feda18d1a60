#pragma once

#include "core/Battle/Field/Track.h"
#include "core/Battle/Pieces/Piece.h"

namespace Battle {

// An enemy that walks: it follows a track with its waits, halts while somebody blocks it, and attacks only
// then. Its statistics grow with the battle's difficulty.
class Enemy : public Piece {
public:
  // Keeps enemies apart that stand on one spot. Only shown: the rules use CurrentPosition.
  Vector2 DisplayOffset;
  base::Text ModelColor;
  const Battle::Track* Track = nullptr;
  bool IsBlocked = false;
  int32_t BaseScore = 0;
  bool trackEnd = false;
  int32_t currentTrackIndex = 0;
  int32_t trackWaitTick = 0;
  const Battle::Track::DestinationData* NextDestinationData = nullptr;
  bool IsBoss = false;

  static std::unique_ptr<Enemy> Read(int32_t id, int64_t difficultyLevel);
  Enemy(const EnemyObzekt::Obzekt& row, int64_t difficultyLevel);

  // Puts the enemy at the track's start and sends it off.
  void SetTrack(const Battle::Track& track);
  void SetStartHp(int32_t hp) { Hp = hp; }

  bool IsCanAttack() override { return IsBlocked && IsAttackCoolTickEnd(); }
  Vector2 DisplayPosition() const override { return CurrentPosition + DisplayOffset; }
  void MoveStart(Coord destination) override;
  bool Move() override { return !IsBlocked && Piece::Move(); }
  void OnMoveEnd() override;
  void MoveWait() override;
  bool IsBossEnemy() const override { return IsBoss; }
  void Blocked() override { IsBlocked = true; }
  void Unblocked() override { IsBlocked = false; }
};

// An enemy that holds its ground and attacks whenever it can. Difficulty does not change it.
class ImmotileEnemy : public Piece {
public:
  bool IsBoss = false;

  static std::unique_ptr<ImmotileEnemy> Read(int32_t id);
  explicit ImmotileEnemy(const EnemyObzekt::Obzekt& row);

  bool IsCanAttack() override { return IsAttackCoolTickEnd(); }
  bool IsBossEnemy() const override { return IsBoss; }
};

}
