// battle: fights without a screen, to balance the game's world and to find out where two clients part.
//
//   battle play [--battle 1001] [--members 3] [--deck full|new] [--level 10] [--seed 1] [--record FILE]
//               [--read 0] [--think 0]
//   battle season [--tries 10]
//   battle month [--days 62] [--tries 10]
//   battle replay FILE
//   battle rooms COUNT [--seed 0]
//
// `play` lets bots fight a row of content/tables/Battle.txt and tells how it went; they begin after
// --read seconds and wait --think seconds after each command, as people do. `season` tells for every
// row how often beginners and grown parties win it. `month` tells what a player meets from day to day
// (Month.h). `replay` plays a recorded or written script again. `rooms` plays battles of three clients over
// bad connections, and exits with 1 when two of them ever saw something else.

#include <fstream>
#include <iostream>
#include <map>

#include <fmt/format.h>

#include "base/ParseNumber.h"
#include "core/Master/MasterDataCollection.h"
#include "tools/battle/Content.h"
#include "tools/battle/Match.h"
#include "tools/battle/Month.h"
#include "tools/battle/Room.h"
#include "tools/battle/WildWorld.h"

namespace {

using namespace battle;

int Usage() {
  std::cerr << "usage: battle play [--battle 1001] [--members 3] [--deck full|new] [--level 10] [--seed 1] "
               "[--record FILE] [--read 0] [--think 0]\n       battle season [--tries 10]\n       battle "
               "month [--days 62] [--tries "
               "10]\n       battle replay FILE\n"
               "       battle rooms COUNT [--seed 0]\n";
  return 2;
}

int Play(const Script& script, bool withBots, const std::string& record, Pace pace = {}) {
  Match match(script, pace);
  if (!match.Play(withBots)) throw std::runtime_error("the tables don't make a battle of this");
  std::cout << match.Report();
  if (record.empty()) return 0;
  std::ofstream file(record);
  match.script.Write(file);
  if (!file.flush()) throw std::runtime_error("can't write " + record);
  return 0;
}

int PlaySeason(int tries) {
  std::cout << "wins of " << tries << "           new player      at the level that is advised\n"
            << "battle           level  alone  three  alone  three  three at half of it\n";
  for (auto& row : Vorn::MasterDataCollection::battleMaster.All()) {
    int32_t level = row.stageLevel;
    std::cout << fmt::format("{:<6} {:<9} {:>5}", row.id, row.difficultyType.Str(), level);
    for (auto& party :
         {Party{1, 1, true}, Party{3, 1, true}, Party{1, level}, Party{3, level}, Party{3, level / 2}}) {
      std::cout << fmt::format("{:>7}", Content::CountWins(row.id, party, tries));
    }
    std::cout << '\n';
  }
  return 0;
}

int PlayRooms(uint32_t count, uint32_t seed) {
  WildWorld::Fill();
  int faults = 0;
  for (uint32_t end = seed + count; seed != end; ++seed) {
    auto fault = Room(WildWorld::Start(1 + seed % (WildWorld::operations - 1), seed), seed).Play();
    if (fault.empty()) continue;
    std::cout << "seed " << seed << ": " << fault << '\n';
    ++faults;
  }
  std::cout << count << " battles, " << faults << " of them faulty\n";
  return faults ? 1 : 0;
}

}

int main(int count, char** arguments) {
  std::vector<std::string> words;
  std::map<std::string, std::string> options{
      {"--battle", "1001"}, {"--members", "3"}, {"--deck", "full"}, {"--level", "10"}, {"--seed", "1"},
      {"--tries", "10"},    {"--days", "62"},   {"--record", ""},   {"--read", "0"},   {"--think", "0"}};
  for (int i = 1; i < count; ++i) {
    std::string word = arguments[i];
    if (!word.starts_with("--")) {
      words.push_back(word);
    } else if (options.contains(word) && i + 1 < count) {
      options[word] = arguments[++i];
    } else {
      return Usage();
    }
  }
  auto number = [&](const char* name) { return base::RequireNumber<int64_t>(options[name]); };
  try {
    if (words.size() == 2 && words[0] == "rooms")
      return PlayRooms(uint32_t(base::RequireNumber<int64_t>(words[1])), uint32_t(number("--seed")));
    if (words.size() == 1 && words[0] == "play") {
      if (options["--deck"] != "full" && options["--deck"] != "new") return Usage();
      Content::Load("content");
      Party party{int(number("--members")), int32_t(number("--level")), options["--deck"] == "new"};
      return Play(Content::Draw(number("--battle"), party, uint32_t(number("--seed"))), true,
                  options["--record"], {int32_t(number("--read")), int32_t(number("--think"))});
    }
    if (words.size() == 1 && words[0] == "season") {
      Content::Load("content");
      return PlaySeason(int(number("--tries")));
    }
    if (words.size() == 1 && words[0] == "month") {
      std::cout << Month("content", int(number("--tries"))).Play(int(number("--days")));
      return 0;
    }
    if (words.size() == 2 && words[0] == "replay") {
      Content::Load("content");
      std::ifstream file(words[1]);
      if (!file) throw std::runtime_error("can't read " + words[1]);
      return Play(Script::Read(file), false, options["--record"]);
    }
    return Usage();
  } catch (const std::exception& error) {
    std::cerr << "battle: " << error.what() << '\n';
    return 1;
  }
}
