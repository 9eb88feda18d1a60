#include "engine/Drive/Drive.h"

#include <algorithm>
#include <filesystem>

#include <fmt/format.h>

#include "base/Clock.h"
#include "base/Home.h"
#include "base/Utf.h"
#include "engine/Core/Loop.h"
#include "engine/Drive/Sight.h"
#include "engine/Input/Input.h"
#include "engine/Ui/Label.h"
#include "engine/View/Stage.h"

namespace engine {

namespace {

// The one finger of a play.
constexpr int64_t Finger = 1;
// Something that never stands still, such as a pulsing button, is tapped all the same.
constexpr int MostMovingFrames = 30;
// Frames in which a finger is drawn over the screen, and rests before it is lifted, so that a list stays.
constexpr int DragFrames = 8, RestFrames = 12;

Routine<> Sleep(DriveLine line) { co_await RealSeconds(line.Number(0)); }

Routine<> Check(bool holds, std::string otherwise) {
  if (!holds) throw DriveFailure(otherwise);
  co_return;
}

}

Drive::Drive(std::string text, std::string file, Window& window, std::string shots)
    : text_(std::move(text)), file_(std::move(file)), shots_(std::move(shots)), window_(window) {
  AddOwn();
}

Drive::~Drive() { playing_.Stop(); }

void Drive::Add(std::string command, Command run) {
  commands_.push_back({std::move(command), std::move(run)});
}

void Drive::AddOwn() {
  auto isText = [](std::string text) { return [text] { return !Sight::FindTexts(text).empty(); }; };
  auto isObject = [](std::string name) { return [name] { return !Sight::FindObjects(name).empty(); }; };
  Add("wait text", [isText](DriveLine line) {
    return WaitUntil(isText(line.Word(0)), line.Number(1, Patience), "it didn't appear");
  });
  Add("wait object", [isObject](DriveLine line) {
    return WaitUntil(isObject(line.Word(0)), line.Number(1, Patience), "it didn't appear");
  });
  Add("expect text", [isText](DriveLine line) { return Check(isText(line.Word(0))(), "it isn't there"); });
  Add("expect no text", [isText](DriveLine line) { return Check(!isText(line.Word(0))(), "it is there"); });
  Add("expect object",
      [isObject](DriveLine line) { return Check(isObject(line.Word(0))(), "it isn't there"); });
  Add("tap at", [this](DriveLine line) {
    return Touch(Sight::FromSheet({line.Number(0), line.Number(1)}), {0, 0}, 0);
  });
  Add("tap", [this](DriveLine line) { return Tap(line, int(line.Number(1, 1)), 0); });
  Add("hold", [this](DriveLine line) { return Tap(line, 1, line.Number(1)); });
  Add("drag", [this](DriveLine line) { return Drag(line); });
  Add("type", [this](DriveLine line) { return Type(line); });
  Add("shot", [this](DriveLine line) { return Shoot(line); });
  Add("sleep", Sleep);
}

// The longest name wins: "tap at" before "tap".
const Drive::Named* Drive::Find(const DriveLine& line) const {
  const Named* found = nullptr;
  for (auto& command : commands_) {
    if (line.Begins(command.name) && (!found || command.name.size() >= found->name.size())) found = &command;
  }
  return found;
}

void Drive::Start() {
  int number = 0;
  for (auto& text : base::Split(text_, "\n")) {
    ++number;
    try {
      DriveLine line(text, number);
      if (line.IsEmpty()) continue;
      if (!Find(line)) throw DriveFailure("no such command");
      lines_.push_back(std::move(line));
    } catch (const DriveFailure& failure) {
      problem_ = fmt::format("{}:{}: {}: {}", file_, number, base::Trim(text), failure.what());
      isOver_ = true;
      return;
    }
  }
  playing_ = StartRoutine(Play());
}

Routine<> Drive::Play() {
  for (const DriveLine& line : lines_) {
    // What the last line has changed stands in its place first.
    co_await EndOfFrame();
    line_ = line.Number();
    std::string why;
    try {
      const Named* command = Find(line);
      co_await command->run(line.Without(command->name));
      continue;
    } catch (const std::exception& error) {
      why = error.what();
    }
    co_await EndOfFrame();
    Fail(line, why);
    break;
  }
  isOver_ = true;
}

void Drive::Fail(const DriveLine& line, std::string_view why) {
  problem_ = fmt::format("{}:{}: {}: {}", file_, line.Number(), line.Text(), why);
  if (!shots_.empty()) Loop::Guard("showing where a play failed", [&] { WritePicture("failed"); });
}

Routine<> Drive::WaitUntil(std::function<bool()> holds, double seconds, std::string otherwise) {
  double end = Loop::RealTime() + seconds * std::max(base::Clock::Speed(), 1.0);
  while (!holds()) {
    if (Loop::RealTime() > end) throw DriveFailure(otherwise);
    co_await EndOfFrame();
  }
}

Routine<> Drive::Touch(Vec2 point, Vec2 way, double seconds) {
  using Kind = WindowEvent::Kind;
  window_.Push({.kind = Kind::TouchDown, .place = point, .pointer = Finger});
  co_await NextFrame();
  if (seconds > 0) co_await RealSeconds(seconds);
  if (way != Vec2(0)) {
    for (int frame = 1; frame <= DragFrames; ++frame) {
      window_.Push({.kind = Kind::TouchMove,
                    .place = point + way * (float(frame) / float(DragFrames)),
                    .pointer = Finger});
      co_await NextFrame();
    }
    for (int frame = 0; frame < RestFrames; ++frame) co_await NextFrame();
  }
  window_.Push({.kind = Kind::TouchUp, .place = point + way, .pointer = Finger});
  co_await NextFrame();
}

// A control that can't be touched yet is waited for like anything else, since what covers it may be waiting
// for a server; so is one that moves.
Routine<> Drive::Tap(DriveLine line, int number, double seconds) {
  double end = Loop::RealTime() + Patience * std::max(base::Clock::Speed(), 1.0);
  Vec2 point{-1, -1};
  for (int moving = 0; moving < MostMovingFrames; ++moving) {
    Sight::Target target;
    std::string why;
    try {
      target = Sight::FindControl(line.Word(0), line.IsQuoted(0), number);
    } catch (const DriveFailure& failure) {
      if (Loop::RealTime() > end) throw;
      why = failure.what();
    }
    if (!why.empty()) {
      moving = 0;
    } else if (std::exchange(point, target.point) == target.point) {
      break;
    }
    co_await EndOfFrame();
  }
  co_await Touch(point, {0, 0}, seconds);
}

Routine<> Drive::Drag(DriveLine line) {
  auto found = Sight::FindObjects(line.Word(0));
  if (found.empty()) throw DriveFailure("no such object can be seen");
  Vec2 way = Sight::WayFromSheet({line.Number(1), line.Number(2)});
  co_await Touch(Sight::Place(*found.front()).value().Centre(), way, 0);
}

Routine<> Drive::Type(DriveLine line) {
  using Kind = WindowEvent::Kind;
  if (!Input::Focus()) throw DriveFailure("no field has the focus");
  auto parts = base::Split(line.Word(0), "\n");
  for (std::size_t i = 0; i < parts.size(); ++i) {
    if (i) window_.Push({.kind = Kind::KeyDown, .key = Key::Enter});
    if (!parts[i].empty()) window_.Push({.kind = Kind::Text, .text = parts[i]});
  }
  co_await NextFrame();
}

Routine<> Drive::Shoot(DriveLine line) {
  if (shots_.empty()) throw DriveFailure("no folder for pictures was given");
  WritePicture(line.Word(0));
  co_return;
}

void Drive::WritePicture(const std::string& name) const {
  auto png = Stage::Shoot().ToPng();
  base::ReplaceFile(std::filesystem::path(shots_) / (name + ".png"), png);
}

}
