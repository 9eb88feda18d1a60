// Our world as it is, and a hundred times as large: from the texts to the archive, and from there to the
// rows.

#include <benchmark/benchmark.h>

#include <filesystem>

#include <unistd.h>

#include "base/Home.h"
#include "core/Master/MasterDataCollection.h"
#include "core/Master/MuastingMasterHolder.h"
#include "tools/pack/MapChips.h"
#include "tools/pack/Publish.h"

namespace {

namespace fs = std::filesystem;

const base::DateTime Today(2026, 4, 1);
constexpr int Large = 100;
constexpr std::size_t LargestTable = 100'000;

// Copies keep their references, and get ids that no row of ours has. Some break a rule by that, such as a
// card that has no recipe: they are checked and told like any other fault.
void Multiply(pack::TextTable& table, std::size_t times) {
  constexpr int64_t FirstFreeId = 1'500'000'000;
  int64_t id = FirstFreeId;
  for (std::size_t ours = table.rows.size(), i = 0; i < ours * (times - 1); ++i) {
    auto copy = table.rows[i % ours];
    copy.id = std::exchange(id, id + copy.count);
    table.rows.push_back(std::move(copy));
  }
}

// All that `pack` does unless a picture or sound has changed. The first file is the archive.
pack::PackedFiles Pack(int times) {
  pack::Problems problems;
  std::vector<pack::TextTable> texts;
  for (auto& file : fs::directory_iterator("content/tables")) {
    auto text = base::ReadFile(file.path());
    // As much reading as the larger texts would take.
    for (int i = 1; i < times; ++i)
      benchmark::DoNotOptimize(pack::ReadTableText(file.path(), text, problems));
    auto& table = texts.emplace_back(pack::ReadTableText(file.path(), text, problems));
    bool isLargest = times == Large && table.name == "BattleReward";
    Multiply(table, isLargest ? LargestTable / table.rows.size() + 1 : std::size_t(times));
  }
  pack::World world(std::move(texts), Today, problems);
  pack::CheckColumns(world, problems);
  pack::CheckWorld(world, problems);
  pack::Studio studio("content/pictures");
  benchmark::DoNotOptimize(pack::WorldPictures(world, *studio.Gallery(), problems));
  benchmark::DoNotOptimize(pack::FigureBundles(world, studio, problems));
  benchmark::DoNotOptimize(pack::MapChipBundles(world, studio, problems));
  return pack::PackTables(world).make();
}

void PackWorld(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(Pack(int(state.range())));
}
BENCHMARK(PackWorld)->Arg(1)->Arg(Large)->Unit(benchmark::kMillisecond);

// As a login does it: the archive is opened, deciphered and unpacked, and every table filled.
void OpenLargeWorld(benchmark::State& state) {
  auto file = fs::temp_directory_path() / ("vorn-large-world-" + std::to_string(getpid()));
  base::ReplaceFile(file, Pack(Large).front().content);
  for (auto _ : state) {
    Vorn::MuastingMasterHolder::Rubynize();
    Vorn::MuastingMasterHolder::Behaviour->Load(file.string());
    // Else tables that are filled would stay as they are.
    Vorn::MasterDataCollection::LoadError = true;
    Vorn::MasterDataCollection::Initialize();
  }
  state.counters["rewards"] = double(Vorn::MasterDataCollection::GetAllBattleRewardInfo().size());
  fs::remove(file);
}
BENCHMARK(OpenLargeWorld)->Iterations(5)->MeasureProcessCPUTime()->Unit(benchmark::kMillisecond);

}
