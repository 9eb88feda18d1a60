#pragma once

// What a card of the hand shows of its unit or tactics piece.

#include "core/Battle/Pieces/TacticalPiece.h"
#include "core/Battle/Pieces/Unit.h"

namespace Battle {

class ICard {
public:
  virtual ~ICard() = default;
  virtual int32_t Id() const = 0;
  virtual const Battle::ActiveSkill* ActiveSkill() const = 0;
  virtual Zone::SectionType SectionType() const = 0;
  virtual bool IsDead() const = 0;
  // 1 and more when the wait is over; not finite for a unit that never waits.
  virtual float RespawnElapsedTickRate() const = 0;
  virtual bool Execute(int32_t x, int32_t y) = 0;
};

class CardBase : public ICard {
public:
  int32_t Id() const override { return id_; }

  // Counts up with each call.
  static int32_t SequentialNumber() { return sequentialNumber++; }
  static void ResetSequentialNumber() { sequentialNumber = 0; }

protected:
  int32_t id_ = SequentialNumber();

private:
  static inline int32_t sequentialNumber = 0;
};

// The hand's views have the same names as these two.
namespace Data {

class UnitCard final : public CardBase {
public:
  explicit UnitCard(const Battle::Unit* unit) : Unit(unit) { id_ = unit ? unit->Id : -1; }

  const Battle::Unit* Unit;

  const Battle::ActiveSkill* ActiveSkill() const override { return Unit ? Unit->ActiveSkill.get() : nullptr; }
  Zone::SectionType SectionType() const override { return Unit ? Unit->SectionType : Zone::SectionType::N; }
  bool IsDead() const override { return Unit && Unit->IsDead(); }
  float RespawnElapsedTickRate() const override;
  bool Execute(int32_t, int32_t) override { return true; }
};

class TacticalCard final : public CardBase {
public:
  explicit TacticalCard(const TacticalPiece* piece) : Piece(piece) { id_ = piece ? piece->Id : -1; }

  const TacticalPiece* Piece;

  const Battle::ActiveSkill* ActiveSkill() const override {
    return Piece ? Piece->ActiveSkill.get() : nullptr;
  }
  Zone::SectionType SectionType() const override { return Zone::SectionType::N; }
  bool IsDead() const override { return Piece && Piece->IsDead(); }
  float RespawnElapsedTickRate() const override { return 1; }
  // Queues playing the card on that zone.
  bool Execute(int32_t x, int32_t y) override;
};

}

}
