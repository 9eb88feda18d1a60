/*
 * Fills the game's global tables from the content folder, makes battles from them and has bots
 * play these to count wins. Load must come first: Draw reads the tables and the first cards that
 * it leaves behind. Draw derives waves and decks from one seed, and CountWins plays one Match for
 * each seed.
 */
#include "tools/battle/Content.h"

#include <algorithm>
#include <map>
#include <random>
#include <set>
#include <sstream>
#include <stdexcept>

#include "base/Clock.h"
#include "base/Home.h"
#include "core/Master/MasterDataCollection.h"
#include "tools/battle/Match.h"
#include "tools/pack/ServerFiles.h"

namespace battle {

using Data = Vorn::MasterDataCollection;

namespace {

using Deck = std::vector<std::pair<int64_t, int32_t>>;
// With rows A and B a full deck has up to eight cards.
constexpr std::size_t CardsInRow = 4;

// Reads a kind and a number from each line and ignores the rest; lines that don't begin so are
// passed over.
std::vector<int64_t> CardsIn(const std::string& gifts) {
  std::vector<int64_t> cards;
  std::istringstream lines(gifts);
  for (std::string line; std::getline(lines, line);) {
    std::string kind;
    int64_t id = 0;
    if (std::istringstream(line) >> kind >> id && kind == "CharacterCard") cards.push_back(id);
  }
  return cards;
}

Deck FullDeck(int32_t level, std::mt19937& random) {
  // Of each family the first stage that reaches the level, else its last.
  std::map<int64_t, const CharacterCardObzekt::Obzekt*> families;
  // Relies on the table listing a family's stages from low to high. With maxima of 20, 40 and 60,
  // level 30 stops at the second stage, and level 70 ends with the third.
  for (auto& card : Data::characterCardMaster.All()) {
    auto& chosen = families[card.uniqueCardId];
    if (!chosen || chosen->maxLevel < level) chosen = &card;
  }
  std::vector<const CharacterCardObzekt::Obzekt*> cards;
  for (auto& [family, card] : families) cards.push_back(card);
  // The map hands over the families sorted by id, so the same seed shuffles the same sequence.
  std::ranges::shuffle(cards, random);

  Deck deck;
  for (std::string_view section : {"A", "B"}) {
    std::set<int64_t> characters;
    for (auto* card : cards) {
      if (characters.size() == CardsInRow) break;
      // The section is tested before the insertion, or cards of the other row would use up
      // characters. The set is new for each row, so a character may stand once in both.
      if (card->sectionType != section || !characters.insert(card->characterId).second) continue;
      // A level beyond the last stage is cut to what the card allows: 70 becomes 60 where that is
      // the maximum.
      deck.emplace_back(card->id, std::clamp(level, card->minLevel, card->maxLevel));
    }
  }
  return deck;
}

}

pack::World Content::Load(const std::filesystem::path& content) {
  pack::Problems problems;
  auto world = pack::World::Read(content / "tables", base::Clock::UtcNow(), problems);
  auto newPlayer = base::ReadFile(content / "server" / "NewPlayer.txt");
  // Problems from the tables and from this file gather in one list, and the first is thrown below
  // before any master is filled.
  firstCards_ = CardsIn(pack::ReadServerFile("NewPlayer.txt", newPlayer, world, {}, problems));
  if (!problems.empty()) throw std::runtime_error(problems.front().Text());
  auto fill = [&](auto&... masters) {
    auto one = [&](auto& master) {
      // The table's name is the master's name up to its last "Obzekt": "BattleObzekt" reads the
      // table Battle.
      auto blob = world.Of(master.Name.substr(0, master.Name.rfind("Obzekt"))).rows->Blob();
      master.InitializeFromBeit(base::List<uint8_t>(blob.begin(), blob.end()));
    };
    (one(masters), ...);
  };
  fill(Data::activeSkillMaster, Data::awakeMaster, Data::battleMaster, Data::battleGroupMaster,
       Data::characterCardMaster, Data::combatZoneMaster, Data::enemyMaster, Data::enemySquadMaster,
       Data::fixedBossMaster, Data::operationMaster, Data::passiveSkillMaster, Data::rangeDataMaster,
       Data::seasonMaster, Data::skillEffectMaster, Data::skinMaster, Data::stageMaster,
       Data::tacticsCardMaster, Data::trackMaster, Data::triggerDataMaster, Data::waveMaster,
       Data::waveGroupMaster);
  return world;
}

Script Content::Draw(int64_t battleId, const Party& party, uint32_t seed) {
  auto* battle = Data::battleMaster.FindById(battleId);
  // An unknown battle gives the same empty result as an unknown operation, so one check covers
  // both.
  auto course = battle ? Operation::Read(battle->operationId) : decltype(Operation::Read(0)){};
  if (!course) throw std::runtime_error("there is no such battle");
  Script script{.start = {.OperationId = battle->operationId}};
  script.start.data.Difficulty = battle->difficultyLevel;
  script.start.RoomId = std::to_string(seed);
  BattleRandom random{int32_t(seed)};
  for (auto& group : course->waveGroups) {
    script.start.data.WaveInfoList.push_back(VORN::WaveInfo{.WaveId = group.GachaWaveId(random)});
  }

  Deck first;
  for (int64_t card : firstCards_) first.emplace_back(card, party.level);
  // Decks have their own generator, so the number of waves doesn't change them. It runs on from
  // member to member, which gives each a new shuffle.
  std::mt19937 shuffle(seed);
  for (int member = 1; member <= party.members; ++member) {
    script.AddMember(member, party.isNew ? first : FullDeck(party.level, shuffle));
  }
  return script;
}

int Content::CountWins(int64_t battleId, const Party& party, int tries) {
  int wins = 0;
  // Seeds run from 1 to tries, so a second call meets the same draws.
  for (int seed = 1; seed <= tries; ++seed) {
    Match match(Draw(battleId, party, uint32_t(seed)), party.pace);
    if (!match.Play(true)) throw std::runtime_error("the tables don't make a battle of this");
    wins += match.IsWon();
  }
  return wins;
}

}
