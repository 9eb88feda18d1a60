// battle: fights without a screen, to balance the game's world and to find out where two clients part.
//
//   battle play [--operation 1] [--difficulty 0] [--members 3] [--level 10] [--seed 1] [--record FILE]
//   battle replay FILE
//   battle rooms COUNT [--seed 0]
//
// `play` lets bots fight a battle of content/tables and tells how it went. `replay` plays a recorded or
// written script again. `rooms` plays battles of three clients over bad connections, and exits with 1 when
// two of them ever saw something else.

#include <fstream>
#include <iostream>
#include <map>

#include "tools/battle/Content.h"
#include "tools/battle/Match.h"
#include "tools/battle/Room.h"
#include "tools/battle/WildWorld.h"

namespace {

using namespace battle;

int Usage() {
  std::cerr << "usage: battle play [--operation 1] [--difficulty 0] [--members 3] [--level 10] [--seed 1] "
               "[--record FILE]\n       battle replay FILE\n       battle rooms COUNT [--seed 0]\n";
  return 2;
}

int Play(const Script& script, bool withBots, const std::string& record) {
  Match match(script);
  if (!match.Play(withBots)) throw std::runtime_error("the tables don't make a battle of this");
  std::cout << match.Report();
  if (record.empty()) return 0;
  std::ofstream file(record);
  match.script.Write(file);
  if (!file.flush()) throw std::runtime_error("can't write " + record);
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
  std::map<std::string, std::string> options{{"--operation", "1"}, {"--difficulty", "0"}, {"--members", "3"},
                                             {"--level", "10"},    {"--seed", "1"},       {"--record", ""}};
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
  auto number = [&](const char* name) { return std::stol(options[name]); };
  try {
    if (words.size() == 2 && words[0] == "rooms")
      return PlayRooms(uint32_t(std::stol(words[1])), uint32_t(number("--seed")));
    if (words.size() == 1 && words[0] == "play") {
      Content::Load("content/tables");
      return Play(Content::Draw(number("--operation"), number("--difficulty"), int(number("--members")),
                                int32_t(number("--level")), uint32_t(number("--seed"))),
                  true, options["--record"]);
    }
    if (words.size() == 2 && words[0] == "replay") {
      Content::Load("content/tables");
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
