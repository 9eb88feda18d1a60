/*
 * Counts each call of the program's operator new, to show that a full field runs 3000 ticks
 * without one.
 */
#include <cstdlib>
#include <new>

#include <gtest/gtest.h>

#include "tools/battle/FullField.h"

namespace {

std::size_t allocations = 0;

}

void* operator new(std::size_t size) {
  ++allocations;
  // For a size of 0 malloc may give null, which would look like a failure.
  if (void* memory = std::malloc(size ? size : 1)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace battle {
namespace {

TEST(FullField, ARunningBattleTakesNoMemory) {
  FullField field;
  ASSERT_EQ(field.Pieces(), 84u);
  std::size_t before = allocations;
  field.Tick(3000);
  EXPECT_EQ(allocations, before);
}

}
}
