// A table of the game, written and read as records and as MessagePack: as maps, which name their members too,
// and as arrays, which don't.

#include <benchmark/benchmark.h>
#include <msgpack.hpp>

#include "core/Beit/Beit.h"
#include "core/Beit/LazyList.h"

using base::List, base::Text;

namespace {

constexpr int Rows = 10'000, LargeTable = 100'000;

struct Item {
  int64_t id = 0;
  Text imageId, name, description;
  int64_t salePrice = 0;
  Text mainCategory, type;
  int32_t effectKind = 0;
  int64_t effectValue1 = 0, effectValue2 = 0;
  bool isTreat = false, isGift = false;
  int32_t rarity = 0;
  FIELDS(id, imageId, name, description, salePrice, mainCategory, type, effectKind, effectValue1,
         effectValue2, isTreat, isGift, rarity)
  BEITABLE()
};

struct Members {
  int64_t id = 0;
  std::string imageId, name, description;
  int64_t salePrice = 0;
  std::string mainCategory, type;
  int32_t effectKind = 0;
  int64_t effectValue1 = 0, effectValue2 = 0;
  bool isTreat = false, isGift = false;
  int32_t rarity = 0;
};
struct MapItem : Members {
  MSGPACK_DEFINE_MAP(id, imageId, name, description, salePrice, mainCategory, type, effectKind, effectValue1,
                     effectValue2, isTreat, isGift, rarity)
};
struct ArrayItem : Members {
  MSGPACK_DEFINE(id, imageId, name, description, salePrice, mainCategory, type, effectKind, effectValue1,
                 effectValue2, isTreat, isGift, rarity)
};

template <class T, class Table> Table Make(int rows = Rows) {
  Table table;
  for (int i = 0; i < rows; ++i) {
    T& item = table.emplace_back();
    item.id = 10'000'000 + i;
    item.imageId = "item_" + std::to_string(i);
    item.name = "ひみつの鍵 " + std::to_string(i % 100);
    item.description = "どこかの扉をひらく、古びた小さな鍵。持ち主はまだ見つかっていない。";
    item.salePrice = i % 5000;
    item.mainCategory = "Enhancement";
    item.type = "Stamina";
    item.effectKind = i % 9;
    item.effectValue1 = i;
    item.rarity = i % 5;
  }
  return table;
}

void WriteBeit(benchmark::State& state) {
  auto table = Make<Item, List<Item>>();
  for (auto _ : state) {
    BeitLeader::BeitWriter writer;
    writer.Write(table);
    writer.Flush();
    benchmark::DoNotOptimize(writer.Content().data());
  }
}
template <class T> void WriteMsgPack(benchmark::State& state) {
  auto table = Make<T, std::vector<T>>();
  for (auto _ : state) {
    msgpack::sbuffer buffer;
    msgpack::pack(buffer, table);
    benchmark::DoNotOptimize(buffer.data());
  }
}

void ReadBeit(benchmark::State& state) {
  auto bytes = BeitLeader::BeitConvert::SerializeObzekt(Make<Item, List<Item>>());
  for (auto _ : state) benchmark::DoNotOptimize(BeitLeader::BeitConvert::DeserializeList<Item>(bytes));
}
template <class T> void ReadMsgPack(benchmark::State& state) {
  msgpack::sbuffer buffer;
  msgpack::pack(buffer, Make<T, std::vector<T>>());
  for (auto _ : state) {
    benchmark::DoNotOptimize(msgpack::unpack(buffer.data(), buffer.size()).get().as<std::vector<T>>());
  }
}

// Until any one row of a large table can be used, against building them all.
void OpenInPlace(benchmark::State& state) {
  auto bytes = BeitLeader::BeitConvert::SerializeObzekt(Make<Item, List<Item>>(LargeTable));
  std::optional<BeitLeader::LazyList<Item>> table;
  for (auto _ : state) {
    state.PauseTiming();
    table.reset();
    auto copy = bytes;
    state.ResumeTiming();
    table = BeitLeader::LazyList<Item>::Open(std::move(copy), true);
    benchmark::DoNotOptimize(&(*table)[LargeTable / 2]);
  }
}
void OpenByReadingAll(benchmark::State& state) {
  auto bytes = BeitLeader::BeitConvert::SerializeObzekt(Make<Item, List<Item>>(LargeTable));
  for (auto _ : state) benchmark::DoNotOptimize(BeitLeader::BeitConvert::DeserializeList<Item>(bytes));
}

BENCHMARK(WriteBeit)->Unit(benchmark::kMillisecond);
BENCHMARK(WriteMsgPack<MapItem>)->Unit(benchmark::kMillisecond);
BENCHMARK(WriteMsgPack<ArrayItem>)->Unit(benchmark::kMillisecond);
BENCHMARK(ReadBeit)->Unit(benchmark::kMillisecond);
BENCHMARK(ReadMsgPack<MapItem>)->Unit(benchmark::kMillisecond);
BENCHMARK(ReadMsgPack<ArrayItem>)->Unit(benchmark::kMillisecond);
BENCHMARK(OpenInPlace)->Unit(benchmark::kMillisecond)->Iterations(20);
BENCHMARK(OpenByReadingAll)->Unit(benchmark::kMillisecond);

}
