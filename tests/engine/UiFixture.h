#pragma once

#include <gtest/gtest.h>

#include "engine/Core/Loop.h"
#include "engine/Files/Assets.h"
#include "engine/Files/Template.h"
#include "engine/Files/Theme.h"
#include "engine/Ui/Register.h"
#include "engine/View/Stage.h"
#include "tests/engine/TestWindow.h"

namespace engine {

// Screens from templates in a window of 400 by 300 pixels. Canvases with scaling=Pixels are just as large.
struct UiFixture : testing::Test {
  std::shared_ptr<MemorySource> source = std::make_shared<MemorySource>();
  std::unique_ptr<Bundle> bundle;

  void SetUp() override {
    Stage::Open(TestWindow());
    RegisterUi();
    Theme::Load("body = 36 800\nsmall = 20 500");
    Template::TakeErrors();
  }
  void TearDown() override { Loop::Reset(); }
  Object& Build(std::string_view text) {
    source->Put("test.txt", std::string(text));
    bundle = std::make_unique<Bundle>(source);
    Object& built = bundle->FindTemplate("test")->Build();
    for (auto& error : Template::TakeErrors()) ADD_FAILURE() << error.Text();
    return built;
  }
  // At a place counted from the lower left, in the picture that the window shows.
  uint32_t At(int x, int y) {
    if (taken_ != Loop::FrameNumber()) pixels_ = Graphics::Read(), taken_ = Loop::FrameNumber();
    return pixels_.At(x, pixels_.height - 1 - y);
  }

private:
  Pixels pixels_;
  uint64_t taken_ = 0;
};

}
