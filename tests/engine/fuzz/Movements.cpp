// Clips, controllers, effects and figures come with downloaded models: whatever their texts say, they are
// read or refused, and what was read can be played.

#include "engine/Effects/EffectFrame.h"
#include "engine/Figures/Pose.h"
#include "engine/Motion/Controller.h"

using namespace engine;

namespace {

void Read(char kind, std::string_view text) {
  static Bundle bundle(std::make_shared<MemorySource>());
  constexpr float Moments[] = {0, 0.3f, 1, 50};
  if (kind == 'e') {
    EffectBook book(text, "effects");
    for (auto& name : book.Names()) {
      for (float moment : Moments) EffectFrame().Fill(book, *book.Find(name), moment, {});
    }
  } else if (kind == 'c') {
    Controller(text, "controller", bundle);
  } else if (kind == 'f') {
    ReadFigureView(text, "figure", bundle);
  } else {
    ClipBook book(text, "clips");
    FigureView view =
        ReadFigureView("bone body - 0 0\nbone weapon body 9 9\nsole body 0 0 1\n", "doll", bundle);
    for (auto& clip : book.Clips()) {
      ClipPose pose(clip, view, nullptr);
      for (float moment : Moments) pose.At(moment).Settle(view);
    }
  }
}

}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, std::size_t size) {
  if (!size) return 0;
  try {
    Read(char(data[0]), {reinterpret_cast<const char*>(data) + 1, size - 1});
  } catch (const std::invalid_argument&) {
  }
  return 0;
}
