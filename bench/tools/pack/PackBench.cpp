#include <benchmark/benchmark.h>

#include <filesystem>

#include "base/Home.h"
#include "tools/pack/Publish.h"

namespace {

const base::DateTime Today(2026, 4, 1);

// From the texts to the archive, as after one changed row.
void PackTheWorld(benchmark::State& state) {
  for (auto _ : state) {
    pack::Problems problems;
    auto world = pack::World::Read("content/tables", Today, problems);
    pack::CheckColumns(world, problems);
    pack::CheckWorld(world, problems);
    benchmark::DoNotOptimize(pack::PackTables(world).make());
  }
}
BENCHMARK(PackTheWorld)->Unit(benchmark::kMillisecond);

// A hundred times as many items as rows in all our tables.
void PackALargeWorld(benchmark::State& state) {
  std::string text =
      "[*]\nsubCategory = Enhancement\ntype = Enhancement\nrarity = 1\n\n| id | name | description |\n";
  for (int i = 0; i < 150'000; ++i)
    text += "| " + std::to_string(i + 1) + " | 経験テープ | 深夜ラジオの録音。 |\n";
  for (auto _ : state) {
    pack::Problems problems;
    std::vector<pack::TextTable> texts{pack::ReadTableText("Item.txt", text, problems)};
    pack::World world(std::move(texts), Today, problems);
    pack::CheckColumns(world, problems);
    benchmark::DoNotOptimize(pack::PackTables(world).make());
  }
}
BENCHMARK(PackALargeWorld)->Unit(benchmark::kMillisecond);

}
