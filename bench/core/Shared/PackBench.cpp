// How fast records are packed and unpacked: a player's cards, mostly numbers, and a chat log, mostly texts.

#include <benchmark/benchmark.h>

#include "core/Shared/Hubs/ChatMessage.h"
#include "core/Shared/Services/CardInfo.h"

using namespace VORN;

namespace {

List<Ref<UserCardInfo>> Cards() {
  List<Ref<UserCardInfo>> cards;
  for (int i = 0; i < 500; ++i) {
    cards.push_back(UserCardInfo{.Id = 9'000'000'000 + i,
                                 .CharacterCardId = 1'102'000'000 + i,
                                 .CharacterId = 1'101'000 + i,
                                 .SkinIds = {1'103'000'000 + i, 1'103'100'000 + i},
                                 .AwakeCount = i % 6,
                                 .EvolutionCount = i % 5,
                                 .Level = i % 100,
                                 .Exp = i * 3571,
                                 .Cost = 12,
                                 .ActiveSkillLevel = i % 10});
  }
  return cards;
}

List<Ref<ChatUserInfo>> Users() {
  List<Ref<ChatUserInfo>> users;
  for (int i = 0; i < 500; ++i) {
    users.push_back(ChatUserInfo{.UserId = 70'000 + i,
                                 .Name = i % 2 ? "ヴォルンの冒険者たち" : "Adventurer of the week",
                                 .ProfileIconId = 1'104'000'000 + i,
                                 .ProfileIconFrameId = 3});
  }
  return users;
}

template <class T> bool Measure(const std::string& name, const T& value) {
  auto add = [&](const char* what, auto run) {
    benchmark::RegisterBenchmark((name + what).c_str(), [=](benchmark::State& state) {
      for (auto _ : state) run();
    });
  };
  add(" written", [=] { benchmark::DoNotOptimize(Pack(value)); });
  add(" read", [bytes = Pack(value)] { benchmark::DoNotOptimize(Unpack<T>(bytes)); });
  return true;
}

const bool measured = Measure("Cards", Cards()) && Measure("Users", Users());

}
