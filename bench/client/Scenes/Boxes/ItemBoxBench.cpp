// An item box with 2,000 stacks in one tab.

#include "bench/client/ScrollBench.h"
#include "client/Scenes/Boxes/ItemBoxController.h"
#include "core/Master/Fill.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn {

static void ScrollItemBox(benchmark::State& state) {
  ScrollBench screen;
  auto& table = MasterDataCollection::itemMaster;
  // The table needs at least three rows, since id % 3 picks from places 0 to 2. New rows go behind
  // them, so those places keep their content.
  base::List<ItemRow> rows(table.All().begin(), table.All().end());
  auto datum = std::make_shared<ItemBoxBridgeDatum>();
  for (int64_t id = 1; id <= 2000; ++id) {
    // Copies of the three tapes.
    auto row = rows[size_t(id % 3)];
    row.id = id;
    rows.push_back(row);
    datum->ItemBoxInfo->UserItemInfoList.push_back(VORN::UserItemInfo{id, id, id});
  }
  // The rows have to be there before the scene loads, since the stacks refer to them by id.
  Fill(table, rows);
  screen.Load("ItemBox", datum);
  screen.Settle();
  screen.TapCaption("育成・その他");
  screen.Scroll(state, *engine::Loop::FindFirst<ItemBoxContent>()->scrollRect);
}
BENCHMARK(ScrollItemBox)->Iterations(1)->Unit(benchmark::kMillisecond);

}
