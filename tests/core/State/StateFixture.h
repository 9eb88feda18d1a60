#pragma once

#include <cstdlib>
#include <filesystem>

#include <gtest/gtest.h>

#include "base/Home.h"

// A home folder of its own for each test.
struct StateFixture : testing::Test {
  StateFixture() {
    char name[] = "/tmp/vorn-state-XXXXXX";
    home = mkdtemp(name);
    base::Home::Set(home);
  }
  ~StateFixture() override {
    base::Home::Set({});
    std::filesystem::remove_all(home);
  }

  std::filesystem::path home;
};
