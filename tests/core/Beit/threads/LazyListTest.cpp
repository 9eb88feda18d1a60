/*
 * Lets four threads index one shared list at the same time, then compares the addresses they got:
 * all who ask for a row must receive the same object.
 */
#include "core/Beit/LazyList.h"

#include <thread>

#include <gmock/gmock.h>

using namespace BeitLeader;

namespace {

struct Row {
  int32_t id = 0;
  base::Text name;
  FIELDS(id, name)
  BEITABLE()
};

TEST(LazyList, ThreadsAskAtOnceAndGetTheSameObjects) {
  base::List<Row> rows;
  for (int32_t i = 0; i < 2000; ++i) rows.push_back({i, std::to_string(i)});
  auto list = LazyList<Row>::Open(BeitConvert::SerializeObzekt(rows), false);
  std::vector<std::vector<const Row*>> seen(4);
  std::vector<std::thread> threads;
  for (auto& mine : seen) {
    // Each thread fills a vector of its own, so they compete for nothing but the list.
    threads.emplace_back([&] {
      for (size_t i = 0; i < list->size(); ++i) mine.push_back(&(*list)[i]);
    });
  }
  for (auto& thread : threads) thread.join();
  for (auto& mine : seen) EXPECT_EQ(mine, seen[0]);
  EXPECT_EQ(seen[0][1999]->name, "1999");
}

}
