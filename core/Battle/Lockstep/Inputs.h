#pragma once

// What members do, as the battle applies it. Each kind is a small record; 入力 (input) holds any of them.

#include <variant>

#include "core/Battle/Field/Zone.h"

namespace Battle {

struct 入力Base {
  int32_t PieceId = 0;
  int64_t SenderId = 0;
  int64_t Tick = 0;
  int32_t SequenceNo = 0; // the hub's number of the command

  void SetSenderId(int64_t id) { SenderId = id; }
  // By the tick in which the hub has stamped it.
  void SetProcessedTick(int64_t tick);
  void SetSequenceNo(int32_t no) { SequenceNo = no; }

protected:
  explicit 入力Base(int32_t pieceId) : PieceId(pieceId) {}
};

// Walk to a zone.
struct 移動操作 : 入力Base {
  Coord Destination;
  移動操作(int32_t pieceId, int32_t x, int32_t y) : 入力Base(pieceId), Destination{x, y} {}
};

// Turn.
struct 方向操作 : 入力Base {
  Piece::DirectionType DirectionType;
  方向操作(int32_t pieceId, Piece::DirectionType direction) : 入力Base(pieceId), DirectionType(direction) {}
};

// Summon a unit.
struct 召喚操作 : 入力Base {
  Coord Destination;
  Zone::ScoreType ScoreType;
  召喚操作(int32_t pieceId, int32_t x, int32_t y, Zone::ScoreType score, int64_t senderId = 0)
      : 入力Base(pieceId), Destination{x, y}, ScoreType(score) {
    SenderId = senderId;
  }
};

// Play a tactics card.
struct 戦術カード操作 : 入力Base {
  Coord Destination;
  戦術カード操作(int32_t pieceId, int32_t x, int32_t y) : 入力Base(pieceId), Destination{x, y} {}
};

// Call a unit back.
struct 撤退操作 : 入力Base {
  explicit 撤退操作(int32_t pieceId) : 入力Base(pieceId) {}
};

// Blow a unit up.
struct 自爆操作 : 入力Base {
  explicit 自爆操作(int32_t pieceId) : 入力Base(pieceId) {}
};

// Use a unit's skill.
struct スキル発動 : 入力Base {
  int64_t UserId;
  スキル発動(int32_t pieceId, int64_t userId) : 入力Base(pieceId), UserId(userId) {}
};

// Join a chain with a unit.
struct 連携参加 : 入力Base {
  int64_t UserId;
  連携参加(int32_t pieceId, int64_t userId, int64_t senderId = 0) : 入力Base(pieceId), UserId(userId) {
    SenderId = senderId;
  }
};

using 入力 =
    std::variant<移動操作, 方向操作, 召喚操作, 戦術カード操作, 撤退操作, 自爆操作, スキル発動, 連携参加>;

inline 入力Base& BaseOf(入力& input) {
  return std::visit([](auto& kind) -> 入力Base& { return kind; }, input);
}
inline const 入力Base& BaseOf(const 入力& input) { return BaseOf(const_cast<入力&>(input)); }

}
