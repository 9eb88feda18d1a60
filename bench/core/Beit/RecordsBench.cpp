// A table of the game, written and read as records.

#include <benchmark/benchmark.h>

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

List<Item> Make(int rows = Rows) {
  List<Item> table;
  for (int i = 0; i < rows; ++i) {
    Item& item = table.emplace_back();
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
  auto table = Make();
  for (auto _ : state) {
    BeitLeader::BeitWriter writer;
    writer.Write(table);
    writer.Flush();
    benchmark::DoNotOptimize(writer.Content().data());
  }
}

void ReadBeit(benchmark::State& state) {
  auto bytes = BeitLeader::BeitConvert::SerializeObzekt(Make());
  for (auto _ : state) benchmark::DoNotOptimize(BeitLeader::BeitConvert::DeserializeList<Item>(bytes));
}

// Until any one row of a large table can be used, against building them all.
void OpenInPlace(benchmark::State& state) {
  auto bytes = BeitLeader::BeitConvert::SerializeObzekt(Make(LargeTable));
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
  auto bytes = BeitLeader::BeitConvert::SerializeObzekt(Make(LargeTable));
  for (auto _ : state) benchmark::DoNotOptimize(BeitLeader::BeitConvert::DeserializeList<Item>(bytes));
}

BENCHMARK(WriteBeit)->Unit(benchmark::kMillisecond);
BENCHMARK(ReadBeit)->Unit(benchmark::kMillisecond);
BENCHMARK(OpenInPlace)->Unit(benchmark::kMillisecond)->Iterations(20);
BENCHMARK(OpenByReadingAll)->Unit(benchmark::kMillisecond);

}
