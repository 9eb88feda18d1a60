#pragma once

// A battle as text: who fights where with which cards, and what everybody does in which tick. Recorded
// battles and written ones look alike:
//
//   operation 1
//   difficulty 3
//   room 42
//   wave 1
//   member 10 11:5 12:5 21:5          a member's id, and cards with their levels
//   member 11 11:5:1,0,3,1,1,1,1,1,1  also awakenings, evolutions, and the levels of the skill, of the five
//                                     passive skills and of the self-destruction
//   33 10 summon 0 3 4 1              in tick 33, member 10 summons unit 0 to the zone 3, 4 of score class 1
//   210 10 skill 0                    also: retreat, explode, join
//
// Units are counted from 0: members by their ids, their cards as listed.

#include <iosfwd>

#include "core/Battle/BattleData.h"

namespace Battle {

struct Script {
  struct Line {
    int64_t tick = 0;
    int64_t memberId = 0;
    std::string action;
    int32_t unit = 0;
    // Of a summon.
    int32_t x = 0, y = 0, score = 0;

    入力 ToInput(const BattleData& battle) const;
  };

  BattleStart start;
  std::vector<Line> lines;

  // Throws std::runtime_error that names the line.
  static Script Read(std::istream& text);
  void Write(std::ostream& text) const;
  // Notes an input; false for one that a script can't say.
  bool Add(const BattleData& battle, int64_t tick, int64_t memberId, const 入力& input);
  void AddMember(int64_t id, const std::vector<std::pair<int64_t, int32_t>>& cards);
};

}
