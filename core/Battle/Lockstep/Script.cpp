/*
 * Translates between a script's text, its records and the inputs of a battle. Read goes line by
 * line and lets the first word decide between a setting and an action in a tick; Write puts out
 * the same kinds of line. A record names a unit by its place in the battle's Units, not by its id:
 * Add looks the place up, and Line::ToInput turns it back into the id that the given battle uses.
 */
#include "core/Battle/Lockstep/Script.h"

#include <algorithm>
#include <optional>
#include <sstream>
#include <stdexcept>
#include <utility>

#include <fmt/format.h>

namespace Battle {

namespace {

using Card = VORN::UserCardInfo;

// What a card has beside its level.
constexpr int32_t Card::* Growth[] = {
    &Card::AwakeCount,         &Card::EvolutionCount,     &Card::ActiveSkillLevel,
    &Card::PassiveSkill1Level, &Card::PassiveSkill2Level, &Card::PassiveSkill3Level,
    &Card::PassiveSkill4Level, &Card::PassiveSkill5Level, &Card::DestructSkillLevel};

// The card that the short form "id:level" stands for: awakenings and evolutions stay 0, the skill
// levels are 1. ToText and ToCard must share it, or short cards would be read back with other
// values.
Card NewCard(int64_t id, int32_t level) {
  return {.CharacterCardId = id,
          .Level = level,
          .ActiveSkillLevel = 1,
          .PassiveSkill1Level = 1,
          .PassiveSkill2Level = 1,
          .PassiveSkill3Level = 1,
          .PassiveSkill4Level = 1,
          .PassiveSkill5Level = 1,
          .DestructSkillLevel = 1};
}

std::string ToText(const Card& card) {
  auto text = fmt::format("{}:{}", card.CharacterCardId, card.Level);
  auto fresh = NewCard(card.CharacterCardId, card.Level);
  // One value that differs from a new card's is enough to write out the whole list, since the
  // values are told apart by position alone.
  if (std::ranges::all_of(Growth, [&](auto part) { return card.*part == fresh.*part; })) return text;
  // The first value follows a colon and the others commas, because the exchange returns the old
  // mark and leaves a comma behind.
  for (char mark = ':'; auto part : Growth) text += fmt::format("{}{}", std::exchange(mark, ','), card.*part);
  return text;
}

std::optional<Card> ToCard(const std::string& text) {
  std::istringstream numbers(text);
  auto card = NewCard(0, 0);
  char mark = 0;
  if (!(numbers >> card.CharacterCardId >> mark >> card.Level)) return std::nullopt;
  // For "11:5" the stream hits its end while reading the 5, so this is the short form. If anything
  // follows the level, all of Growth must be there.
  if (numbers.eof()) return card;
  for (auto part : Growth) {
    if (!(numbers >> mark >> card.*part)) return std::nullopt;
  }
  return card;
}

}

入力 Script::Line::ToInput(const BattleData& battle) const {
  bool isKnown = unit >= 0 && std::size_t(unit) < battle.Units.size();
  // A place outside the list gives the id -1 instead of reading past its end.
  int32_t id = isKnown ? battle.Units[std::size_t(unit)]->Id : -1;
  if (action == "summon") return 召喚操作(id, x, y, Zone::ScoreType(score), memberId);
  if (action == "skill") return スキル発動(id, memberId);
  if (action == "join") return 連携参加(id, memberId);
  if (action == "explode") return 自爆操作(id);
  // Read lets five actions through, and four are handled above, so this is "retreat".
  return 撤退操作(id);
}

Script Script::Read(std::istream& text) {
  Script script;
  std::string line;
  for (int number = 1; std::getline(text, line); ++number) {
    // Drops a comment. Without a '#', find returns npos and substr keeps the whole line.
    std::istringstream words(line.substr(0, line.find('#')));
    std::string first;
    // Blank lines are passed over, but still counted, so that the error below names the right
    // line.
    if (!(words >> first)) continue;
    bool isRead = true;
    if (first == "operation") {
      isRead = bool(words >> script.start.OperationId);
    } else if (first == "difficulty") {
      isRead = bool(words >> script.start.data.Difficulty);
    } else if (first == "boss") {
      isRead = bool(words >> script.start.data.CurrentBoosHp);
    } else if (first == "room") {
      std::string id;
      isRead = bool(words >> id);
      script.start.RoomId = id;
    } else if (first == "wave") {
      VORN::WaveInfo wave;
      isRead = bool(words >> wave.WaveId);
      script.start.data.WaveInfoList.push_back(wave);
    } else if (first == "member") {
      VORN::RoomMember member;
      isRead = bool(words >> member.UserId);
      for (std::string text; isRead && words >> text;) {
        auto card = ToCard(text);
        isRead = card.has_value();
        if (card) member.UserCharacterCardInfo.push_back(*card);
      }
      // A second line for the same id replaces the first.
      script.start.RoomMembers[member.UserId] = member;
    } else {
      Line entry;
      // The first word was no keyword, so it has to be the tick. A misspelt keyword fails here as
      // a number.
      std::istringstream start(first);
      isRead = start >> entry.tick && words >> entry.memberId >> entry.action >> entry.unit;
      if (entry.action == "summon") {
        isRead = isRead && words >> entry.x >> entry.y >> entry.score;
      } else {
        constexpr std::string_view others[] = {"skill", "join", "explode", "retreat"};
        isRead = isRead && std::ranges::count(others, entry.action);
      }
      script.lines.push_back(entry);
    }
    if (!isRead) throw std::runtime_error(fmt::format("line {}: can't read \"{}\"", number, line));
  }
  return script;
}

void Script::Write(std::ostream& text) const {
  text << "operation " << start.OperationId << "\ndifficulty " << start.data.Difficulty << "\nroom "
       << start.RoomId << '\n';
  if (start.data.CurrentBoosHp) text << "boss " << start.data.CurrentBoosHp << '\n';
  for (auto& wave : start.data.WaveInfoList) text << "wave " << wave->WaveId << '\n';
  for (auto& [id, member] : start.RoomMembers) {
    text << "member " << id;
    for (auto& card : member->UserCharacterCardInfo) text << ' ' << ToText(*card);
    text << '\n';
  }
  for (auto& line : lines) {
    text << line.tick << ' ' << line.memberId << ' ' << line.action << ' ' << line.unit;
    if (line.action == "summon") text << ' ' << line.x << ' ' << line.y << ' ' << line.score;
    text << '\n';
  }
}

bool Script::Add(const BattleData& battle, int64_t tick, int64_t memberId, const 入力& input) {
  // A piece that is not among the units gets the place just past the last one, for which ToInput
  // yields -1 in a battle with as many units.
  auto unit = std::ranges::find(battle.Units, BaseOf(input).PieceId, &Unit::Id);
  Line line{.tick = tick, .memberId = memberId, .unit = int32_t(unit - battle.Units.begin())};
  if (auto* summon = std::get_if<召喚操作>(&input)) {
    line.action = "summon";
    line.x = summon->Destination.x, line.y = summon->Destination.y, line.score = int32_t(summon->ScoreType);
  } else if (std::holds_alternative<撤退操作>(input)) {
    line.action = "retreat";
  } else if (std::holds_alternative<自爆操作>(input)) {
    line.action = "explode";
  } else if (std::holds_alternative<スキル発動>(input)) {
    line.action = "skill";
  } else if (std::holds_alternative<連携参加>(input)) {
    line.action = "join";
  } else {
    // Walking, turning and tactics cards have no word in a script. Nothing has been added to
    // `lines` yet.
    return false;
  }
  lines.push_back(line);
  return true;
}

void Script::AddMember(int64_t id, const std::vector<std::pair<int64_t, int32_t>>& cards) {
  VORN::RoomMember member;
  member.UserId = id;
  for (auto& [card, level] : cards) member.UserCharacterCardInfo.push_back(NewCard(card, level));
  start.RoomMembers[id] = member;
}

}
