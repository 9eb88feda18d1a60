#include <cstdio>
#include <cstdlib>
#include <exception>

#include "base/Heap.h"
#include "client/App/Game.h"

int main(int count, char** words) {
  base::UseOneHeap();
  try {
    auto options = Vorn::Options::Read({words + 1, words + count});
    int outcome = Vorn::Game(options).Run();
    // Workers may be in the middle of a download or of the tables: nothing is torn down under their hands.
    std::fflush(nullptr);
    std::quick_exit(outcome);
  } catch (const Vorn::Options::Fault& fault) {
    std::fprintf(stderr, "vorn: %s\n", fault.what());
    return 2;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "vorn: %s\n", error.what());
    return 1;
  }
}
