#include <cstdio>
#include <exception>

#include "client/App/Game.h"

int main(int count, char** words) {
  try {
    auto options = Vorn::Options::Read({words + 1, words + count});
    return Vorn::Game(options).Run();
  } catch (const Vorn::Options::Fault& fault) {
    std::fprintf(stderr, "vorn: %s\n", fault.what());
    return 2;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "vorn: %s\n", error.what());
    return 1;
  }
}
