// The speed of our records beside that of msgpack-cxx, with the same bytes: a player's cards, mostly numbers,
// and a chat log, mostly texts. Its records are shared like ours, since a list may lack one.

#include <benchmark/benchmark.h>

#define MSGPACK_NO_BOOST
#include <msgpack.hpp>

#include "core/Shared/Hubs/ChatMessage.h"
#include "core/Shared/Services/CardInfo.h"

using namespace VORN;

namespace {

struct PlainCard {
  int64_t id = 0, cardId = 0, characterId = 0;
  std::vector<int64_t> skinIds;
  int32_t numbers[12] = {};

  template <class Packer> void msgpack_pack(Packer& packer) const {
    packer.pack_array(16);
    packer.pack(id), packer.pack(cardId), packer.pack(characterId), packer.pack(skinIds);
    for (int32_t number : numbers) packer.pack(number);
  }
  void msgpack_unpack(const msgpack::object& object) {
    auto* item = object.via.array.ptr;
    item[0].convert(id), item[1].convert(cardId), item[2].convert(characterId), item[3].convert(skinIds);
    for (int i = 0; i < 12; ++i) item[4 + i].convert(numbers[i]);
  }
};

struct PlainUser {
  int64_t id = 0;
  std::string name;
  int64_t icon = 0, frame = 0;
  int32_t kind = 0;
  MSGPACK_DEFINE_ARRAY(id, name, icon, frame, kind)
};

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

// Four lines: ours and theirs, written and read.
template <class Plain, class T> bool Compare(const std::string& name, const T& value) {
  auto add = [&](const char* what, auto run) {
    benchmark::RegisterBenchmark((name + what).c_str(), [=](benchmark::State& state) {
      for (auto _ : state) run();
    });
  };
  std::string bytes = Pack(value);
  auto readPlain = [=] {
    return msgpack::unpack(bytes.data(), bytes.size())
        .get()
        .template as<std::vector<std::shared_ptr<Plain>>>();
  };
  auto writePlain = [plain = readPlain()] {
    msgpack::sbuffer buffer;
    msgpack::pack(buffer, plain);
    benchmark::DoNotOptimize(buffer.data());
    return buffer.size();
  };
  if (writePlain() != bytes.size()) std::abort();
  add(" written", [=] { benchmark::DoNotOptimize(Pack(value)); });
  add(" written by msgpack-cxx", [=] { benchmark::DoNotOptimize(writePlain()); });
  add(" read", [=] { benchmark::DoNotOptimize(Unpack<T>(bytes)); });
  add(" read by msgpack-cxx", [=] { benchmark::DoNotOptimize(readPlain()); });
  return true;
}

const bool compared = Compare<PlainCard>("Cards", Cards()) && Compare<PlainUser>("Users", Users());

}
