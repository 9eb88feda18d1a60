// The show of a ten-draw from its first frame to its last, every pause ended at once. A frame is what the
// main thread computes plus putting the picture together; the graphics card's work is left out.

#include "bench/client/ScrollBench.h"
#include "client/Frame/SceneManager.h"
#include "client/Scenes/GachaDraw/GachaAnimationSceneController.h"
#include "engine/View/Stage.h"

namespace Vorn {

static void TenDrawShow(benchmark::State& state) {
  ScrollBench screen;
  GachaBridgeDatum datum{.GachaResultInfo = VORN::GachaResultInfo{}};
  for (auto* card : MasterDataCollection::GetCharacterCardsUniqueList()) {
    auto& items = datum.GachaResultInfo->Items;
    if (items.size() < 10) items.push_back(VORN::GachaResultItem{card->uniqueCardId});
  }
  screen.Load("GachaAnimation", datum);
  auto& stage = *static_cast<GachaAnimationSceneController*>(SceneManager::CurrentController())
                     ->_gachaAnimationController;
  stage.IsAnimationCompleteEvent = [] {};
  // A process's first picture opens the fonts; the game has done that long before.
  engine::Stage::Paint(true);
  double frames = 0, sum = 0, longest = 0;
  for (auto _ : state) {
    for (; !stage.IsAnimationComplete(); ++frames) {
      if (stage.IsAnimationPause()) stage.OnResumeAnimation();
      double before = ThreadMilliseconds();
      engine::Loop::RunFrame();
      engine::Stage::Paint(true);
      double spent = ThreadMilliseconds() - before;
      sum += spent, longest = std::max(longest, spent);
      // Workers decode the next figure meanwhile.
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
  }
  state.counters["frames"] = frames;
  state.counters["frame_ms"] = sum / frames;
  state.counters["longest_frame_ms"] = longest;
}
BENCHMARK(TenDrawShow)->Iterations(1)->Unit(benchmark::kMillisecond);

}
