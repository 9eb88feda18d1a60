// A crowded screen as the game has them: 250 rows of a plate, three icons and four texts in a column, 2,000
// elements in all. What is measured is layout, tweens, components and the building of the draw lists, not the
// drawing itself.

#include <benchmark/benchmark.h>

#include "engine/Core/Loop.h"
#include "engine/Ui/Canvas.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"
#include "engine/Ui/LayoutGroup.h"
#include "engine/View/Stage.h"

namespace {

using namespace engine;

class Rows {
public:
  static constexpr int Count = 250;

  Rows() {
    // Static and never deleted: one window serves every Rows, however often the library calls the
    // benchmarks.
    static auto* window = new Window({.width = 1080, .height = 1920, .headless = true});
    // Rows does not clear up after itself, so each new one begins by emptying the loop.
    Loop::Reset();
    Stage::Open(*window);
    auto plates = Sprite::Whole("plate", std::make_shared<Texture>(Pixels::Plain(136, 136, 0xFFFFFFFF)));
    plates->border = {40, 40, 40, 48};
    auto icons = Sprite::Whole("icon", std::make_shared<Texture>(Pixels::Plain(112, 112, 0xFFFFFFFF)));
    Object& screen = Object::Create("Screen");
    screen.Add<Canvas>();
    Object& list = Frame("List", screen, {0, 0}, {1024, 1900});
    list.Add<VerticalLayout>();
    // A row holds its own plate, three icons and four texts: 250 * 8 = 2,000 elements. At 7 high
    // the rows take 1,750 of the list's 1,900.
    for (int i = 0; i < Count; ++i) {
      Object& row = Frame("Row", list, {0, 0}, {1020, 7});
      row.Add<Image>().SetSprite(plates);
      for (int k = 0; k < 3; ++k) Frame("Icon", row, {k * 60 - 400, 0}, {6, 6}).Add<Image>().SetSprite(icons);
      for (int k = 0; k < 4; ++k) {
        auto& label = Frame("Text", row, {k * 130 - 200, 0}, {120, 7}).Add<Label>();
        label.size = 6;
        label.SetText("体力 " + std::to_string(i));
        // Four labels a row in order, so label n stands in row n / 4, column n % 4.
        labels.push_back(label);
      }
    }
    // These frames run untimed, to keep the first work on a new screen out of the measurement.
    Loop::RunFrame();
    Loop::RunFrame();
  }

  static Object& Frame(std::string_view name, Object& parent, Vec2 offset, Vec2 size) {
    Object& object = Object::Create(name, &parent);
    object.SetAnchors({.offset = offset, .size = size});
    return object;
  }

  std::vector<Handle<Label>> labels;
};

void UnchangedScreen(benchmark::State& state) {
  Rows rows;
  for (auto _ : state) Loop::RunFrame();
}
BENCHMARK(UnchangedScreen)->Unit(benchmark::kMicrosecond);

// 100 move, 60 fade, 40 show a new number.
void ChangingScreen(benchmark::State& state) {
  Rows rows;
  // Painting is called by hand after each frame instead.
  Loop::SetDrawing(false);
  int frame = 0;
  for (auto _ : state) {
    ++frame;
    for (int i = 0; i < 200; ++i) {
      // Steps of 5 spread the changes over rows and columns: 0 is row 0, column 0, and 5 is row 1,
      // column 1. The last is 995 of 1,000.
      Label& label = *rows.labels[std::size_t(i * 5)];
      if (i < 100) {
        // One step right in odd frames and one back in even ones, so nothing drifts away however
        // long the run.
        label.Owner().SetOffset(label.Owner().Offset() + Vec2(frame % 2 ? 1 : -1, 0));
      } else if (i < 160) {
        label.SetAlpha(frame % 2 ? 0.5f : 1.0f);
      } else {
        // Differs from the frame before, yet stays between 160 and 298, so the text keeps its
        // length.
        label.SetText("体力 " + std::to_string(frame % 100 + i));
      }
    }
    Loop::RunFrame();
    Stage::Paint();
  }
}
BENCHMARK(ChangingScreen)->Unit(benchmark::kMicrosecond);

}
