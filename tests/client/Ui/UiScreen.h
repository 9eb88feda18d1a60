#pragma once

#include <cstdio>
#include <cstdlib>
#include <functional>
#include <thread>

#include <gmock/gmock.h>

#include "base/Log.h"
#include "client/Ui/Instantiate.h"
#include "client/Ui/Register.h"
#include "engine/Controls/Register.h"
#include "engine/Core/Loop.h"
#include "engine/Input/Input.h"
#include "engine/Ui/Canvas.h"
#include "engine/Ui/Register.h"
#include "engine/View/Stage.h"
#include "tests/base/Patience.h"
#include "tools/look/Content.h"

namespace Vorn {

// The game's own templates on a screen of 1080 by 1920, with fingers on it.
struct UiScreen : testing::Test {
  using Kind = engine::WindowEvent::Kind;

  // One for the whole program: the graphics driver is gone before static variables are. Tests that tap no
  // fixed places can be looked at in other shapes, with VORN_SIZE=1440x1920.
  static engine::Window& Window() {
    static auto* window = [] {
      engine::WindowOptions options{.headless = true};
      if (auto* size = std::getenv("VORN_SIZE")) std::sscanf(size, "%dx%d", &options.width, &options.height);
      return new engine::Window(options);
    }();
    return *window;
  }

  static void SetUpTestSuite() {
    Window();
    static auto content = look::OpenContent();
    engine::Bundle::SetBuiltIn(content);
  }
  void SetUp() override {
    engine::Stage::Open(Window());
    Window().TakeEvents();
    engine::Input::Open(Window());
    engine::RegisterUi();
    engine::RegisterControls();
    RegisterUi();
    engine::Template::TakeErrors();
    base::Log::TakeMistakes();
    engine::Loop::SetDrawing(false);
  }
  void TearDown() override {
    engine::Loop::Reset();
    for (auto& mistake : base::Log::TakeMistakes()) {
      auto isAllowed = [&](auto& words) { return mistake.find(words) != mistake.npos; };
      if (std::ranges::none_of(allowed, isAllowed)) ADD_FAILURE() << mistake;
    }
  }
  // A logged mistake fails the test, unless it holds these words.
  void Allow(std::string words) { allowed.push_back(std::move(words)); }
  std::vector<std::string> allowed;

  static void Run(double seconds) {
    for (double time = 0; time < seconds; time += engine::Loop::FrameSeconds) engine::Loop::RunFrame();
  }
  // Frames until then, or a failure of the test. With frames of 0 seconds, a slow machine costs no game time.
  static void RunUntil(const std::function<bool()>& condition, double frame = engine::Loop::FrameSeconds) {
    for (Patience patience; !condition();) {
      if (patience.IsOver()) {
        ADD_FAILURE() << "waited in vain";
        return;
      }
      engine::Loop::RunFrame(frame);
      std::this_thread::sleep_for(std::chrono::microseconds(300));
    }
  }
  // Places are in design units, counted from the upper left corner.
  void Finger(Kind kind, engine::Vec2 place, int64_t id = 1) {
    Window().Push({.kind = kind, .place = {place.x, 1920 - place.y}, .pointer = id});
  }
  void Tap(engine::Vec2 place) {
    Finger(Kind::TouchDown, place);
    engine::Loop::RunFrame();
    Finger(Kind::TouchUp, place);
    engine::Loop::RunFrame();
  }
  // The middle of an object, as a place to tap.
  static engine::Vec2 Middle(const engine::Object& object) {
    engine::Vec2 place = engine::Canvas::Of(object)->ToScreen(object).Centre();
    return {place.x, 1920 - place.y};
  }
};

}
