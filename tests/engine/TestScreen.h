/*
 * Gives tests of controls a screen built from a template, and fingers and keys to work it with.
 * SetUp must have opened the stage and the input before Build is called. The input helpers push an
 * event into the shared window, and those that run a frame return after it has been through the
 * loop; Finger only pushes, so several events can fall into one frame.
 */
#pragma once

#include <gmock/gmock.h>

#include "engine/Controls/Register.h"
#include "engine/Core/Loop.h"
#include "engine/Files/Assets.h"
#include "engine/Files/Template.h"
#include "engine/Files/Theme.h"
#include "engine/Input/Input.h"
#include "engine/Ui/Register.h"
#include "engine/View/Stage.h"
#include "tests/engine/TestWindow.h"

namespace engine {

// A window of 400 by 300 pixels with fingers on it. Templates' canvases with scaling=Pixels are as large;
// a box at 340,810 of theirs stands in the upper left corner.
struct TestScreen : testing::Test {
  using Kind = WindowEvent::Kind;

  void SetUp() override {
    Stage::Open(TestWindow());
    // The window outlives each test, so events left over from an earlier one are dropped here.
    TestWindow().TakeEvents();
    Input::Open(TestWindow());
    RegisterUi();
    RegisterControls();
    Theme::Load("body = 20 800\naccent = #FFD23A\noff = #5B5480\npink = #FF6A8A");
    Template::TakeErrors();
    Loop::SetDrawing(false);
  }
  void TearDown() override { Loop::Reset(); }

  // Faults in the text fail the test but don't end it. One frame has passed when this returns.
  Object& Build(const std::string& text) {
    source->Put("test.txt", text);
    bundle = std::make_unique<Bundle>(source);
    Object& built = bundle->FindTemplate("test")->Build();
    for (auto& error : Template::TakeErrors()) ADD_FAILURE() << error.Text();
    Loop::RunFrame();
    return built;
  }

  // What happens before the next frame.
  void Finger(Kind kind, Vec2 place, int64_t id = 1) {
    TestWindow().Push({.kind = kind, .place = place, .pointer = id});
  }
  void Down(Vec2 place, int64_t id = 1) { Finger(Kind::TouchDown, place, id), Loop::RunFrame(); }
  void Move(Vec2 place, int64_t id = 1) { Finger(Kind::TouchMove, place, id), Loop::RunFrame(); }
  void Up(Vec2 place, int64_t id = 1) { Finger(Kind::TouchUp, place, id), Loop::RunFrame(); }
  // Takes two frames, one for each event, both with the default pointer 1.
  void Tap(Vec2 place) { Down(place), Up(place); }
  void Press(Key key, bool shift = false, bool control = false) {
    TestWindow().Push({.kind = Kind::KeyDown, .key = key, .shift = shift, .control = control});
    Loop::RunFrame();
  }
  void Type(const char* text) { TestWindow().Push({.kind = Kind::Text, .text = text}), Loop::RunFrame(); }

  std::shared_ptr<MemorySource> source = std::make_shared<MemorySource>();
  std::unique_ptr<Bundle> bundle;
};

}
