// A crowded screen: 2,000 elements in rows, each row a plate, icons and texts. The copy of the finished
// triangles is the measure for the others.

#include <cstring>
#include <string>

#include <benchmark/benchmark.h>
#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>

#include "engine/Draw/DrawList.h"
#include "engine/Draw/Shapes.h"
#include "engine/Draw/TextLayout.h"

namespace {

using namespace engine;

class Screen {
public:
  static constexpr int Count = 2000;

  Screen() : meshes_(Count), offsets_(Count, Vec2(0)) {
    auto plates = std::make_shared<Texture>(Pixels::Plain(136, 136, 0xFFFFFFFF));
    auto icons = std::make_shared<Texture>(Pixels::Plain(112, 112, 0xFFFFFFFF));
    auto plate = Sprite::Whole("plate", plates);
    plate->border = {40, 40, 40, 48};
    for (int i = 0; i < Count; ++i) {
      // Rows of a plate, three icons and four texts.
      int row = i / 8, part = i % 8;
      Vec2 low(20 + row % 2 * 520, 10 + row / 2 * 15);
      if (part == 0) {
        AddSliced(meshes_[i], *plate, {low, low + Vec2(510, 14)});
        textures_.push_back(plates);
      } else if (part < 4) {
        AddSprite(meshes_[i], *Sprite::Whole("icon", icons),
                  {low + Vec2(part * 20, 2), low + Vec2(part * 20 + 12, 12)});
        textures_.push_back(icons);
      } else {
        Vec2 at = low + Vec2(part * 100 - 300, 1);
        textures_.push_back(
            TextLayout("体力 " + std::to_string(i), {.size = 10}).Fill(meshes_[i], {at, at + Vec2(90, 12)}));
      }
    }
  }

  // As the owner of a list does it once a frame.
  void Frame(int changed) {
    for (int i = 0; i < changed; ++i) offsets_[i * (Count / changed)].x = float(frame_ % 3);
    ++frame_;
    list.Clear();
    for (int i = 0; i < Count; ++i) {
      list.Add({.mesh = &meshes_[i],
                .matrix = glm::translate(Mat4(1), Vec3(offsets_[i], 0)),
                .texture = textures_[i],
                .outline = {0, 0, 0, 1}});
    }
    list.Build(glm::orthoLH(0.0f, 1080.0f, 0.0f, 1920.0f, -1.0f, 1.0f), {{0, 0}, {1080, 1920}});
  }

  DrawList list;

private:
  std::vector<Mesh> meshes_;
  std::vector<Vec2> offsets_;
  std::vector<std::shared_ptr<Texture>> textures_;
  int frame_ = 0;
};

void Changing(benchmark::State& state) {
  Screen screen;
  for (auto _ : state) screen.Frame(200);
  state.counters["calls"] = double(screen.list.Calls());
}
BENCHMARK(Changing)->Unit(benchmark::kMicrosecond);

void Unchanged(benchmark::State& state) {
  Screen screen;
  for (auto _ : state) screen.Frame(0);
  state.counters["builds"] = double(screen.list.Builds());
}
BENCHMARK(Unchanged)->Unit(benchmark::kMicrosecond);

void PlainCopy(benchmark::State& state) {
  Screen screen;
  screen.Frame(0);
  auto& corners = screen.list.Corners();
  std::vector<DrawList::Corner> copy(corners.size());
  for (auto _ : state) {
    std::memcpy(copy.data(), corners.data(), corners.size() * sizeof corners[0]);
    benchmark::ClobberMemory();
  }
  state.counters["corners"] = double(corners.size());
}
BENCHMARK(PlainCopy)->Unit(benchmark::kMicrosecond);

// One text of a row that changes each frame.
void ChangingText(benchmark::State& state) {
  Mesh mesh;
  int number = 0;
  for (auto _ : state) {
    TextLayout("残り体力 " + std::to_string(++number % 1000), {.size = 28, .outline = 0.2f})
        .Fill(mesh, {{0, 0}, {300, 40}});
  }
}
BENCHMARK(ChangingText)->Unit(benchmark::kMicrosecond);

}
