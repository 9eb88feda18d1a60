// What must not grow or allocate: counted, not timed.

#include <cstdlib>
#include <new>
#include <thread>

#include <gtest/gtest.h>

#include "engine/Core/Loop.h"
#include "engine/Core/Scenes.h"

namespace {

// One set for each thread, so what other threads allocate, such as while a scene loads, does not
// disturb the count.
thread_local bool counts = false;
thread_local long allocations = 0, living = 0;

}

// Replaced for this program: the main thread's allocations are counted while `counts` is set.
void* operator new(std::size_t size) {
  if (counts) ++allocations, ++living;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept {
  // Blocks from before the counting may be freed during it, so living can fall below zero.
  if (counts && memory) --living;
  std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept { ::operator delete(memory); }
void* operator new(std::size_t size, std::align_val_t alignment) {
  if (counts) ++allocations, ++living;
  auto step = std::size_t(alignment);
  // aligned_alloc wants a multiple of the alignment: 40 bytes aligned to 32 become 64. Its blocks
  // go back through free like the others, so every delete can end in the plain one and is counted
  // once.
  if (void* memory = std::aligned_alloc(step, (size + step - 1) / step * step)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory, std::align_val_t) noexcept { ::operator delete(memory); }
void operator delete(void* memory, std::size_t, std::align_val_t) noexcept { ::operator delete(memory); }

namespace {

using namespace engine;

struct Runner : Component {
  Routine<int> Once(int value) { co_return value; }
  Routine<> Wait() { co_await Seconds(100); }
  void OnStarted() override { Start(Wait()); }
};

TEST(Memory, StartingAndEndingARoutineAllocatesOnce) {
  auto& runner = Object::Create("runner").Add<Runner>();
  // A first run outside the count, so that whatever is set up only once doesn't count against the
  // second.
  runner.Start(runner.Once(1));
  Loop::RunFrame();
  allocations = 0;
  counts = true;
  runner.Start(runner.Once(2));
  counts = false;
  EXPECT_LE(allocations, 1);
  Loop::Reset();
}

TEST(Memory, SceneChangesLeaveNothingBehind) {
  Scenes::SetSource([](const std::string&) {
    return std::function<void()>([] {
      Object& root = Object::Create("root");
      for (int i = 0; i < 20; ++i) Object::Create("child", &root).Add<Runner>();
    });
  });
  auto change = [] {
    auto load = Scenes::Load("next");
    while (!load->IsReady()) std::this_thread::yield();
    // Only the two frames are counted, not the loading before them. Each scene goes while its 20
    // runners still wait out their 100 seconds, so suspended routines have to be freed too.
    counts = true;
    Loop::RunFrame();
    Loop::RunFrame();
    counts = false;
  };
  for (int i = 0; i < 100; ++i) change();
  // The first 100 changes let lasting stores reach their size. After that, a single block lost at
  // each change would add up to 1,000, well over the limit.
  living = 0;
  for (int i = 0; i < 1000; ++i) change();
  EXPECT_LT(std::abs(living), 200) << "blocks kept after 1,000 changes of a scene with some 60 blocks";
  Loop::Reset();
}

}
