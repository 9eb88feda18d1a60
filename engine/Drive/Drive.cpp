#include "engine/Drive/Drive.h"

#include <algorithm>
#include <filesystem>

#include <fmt/format.h>

#include "base/Clock.h"
#include "base/Home.h"
#include "base/Log.h"
#include "base/ParseNumber.h"
#include "base/Utf.h"
#include "engine/Controls/Button.h"
#include "engine/Core/Loop.h"
#include "engine/Core/Scenes.h"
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
constexpr int MostTaps = 4;
// Frames in which a finger is drawn over the screen, and rests before it is lifted, so that a list stays.
constexpr int DragFrames = 8, RestFrames = 12;
// How much longer everything takes in a program that is built under the sanitizers.
#if __has_feature(address_sanitizer)
constexpr double Slowness = 5;
#else
constexpr double Slowness = 1;
#endif

// A dialog takes no keys for a moment of the game's time, which falls behind the clock on a busy machine.
Routine<> Sleep(DriveLine line) {
  constexpr double Opening = 1;
  double seconds = line.Number(0);
  auto last = Loop::FrameNumber() + uint64_t(std::min(seconds, Opening) / Loop::FrameSeconds);
  co_await RealSeconds(seconds);
  while (Loop::FrameNumber() < last) co_await NextFrame();
}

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
  Add("expect no object",
      [isObject](DriveLine line) { return Check(!isObject(line.Word(0))(), "it is there"); });
  Add("wait no text", [isText](DriveLine line) {
    return WaitUntil(std::not_fn(isText(line.Word(0))), line.Number(1, Patience), "it stays");
  });
  Add("wait no object", [isObject](DriveLine line) {
    return WaitUntil(std::not_fn(isObject(line.Word(0))), line.Number(1, Patience), "it stays");
  });
  Add("drag at", [this](DriveLine line) {
    return Touch(Sight::FromDesign({line.Number(0), line.Number(1)}),
                 Sight::WayFromDesign({line.Number(2), line.Number(3)}));
  });
  Add("hold at", [this](DriveLine line) {
    return Touch(Sight::FromDesign({line.Number(0), line.Number(1)}), {0, 0}, line.Number(2));
  });
  Add("pinch", [this](DriveLine line) { return Pinch(line); });
  Add("read", [this](DriveLine line) { return ReadValue(line); });
  for (auto [name, key] : {std::pair("key escape", Key::Escape), std::pair("key enter", Key::Enter)}) {
    Add(name, [this, key](DriveLine) {
      window_.Push({.kind = WindowEvent::Kind::KeyDown, .key = key});
      return Check(true, "");
    });
  }
  Add("erase", [this](DriveLine line) {
    for (int i = 0; i < line.Number(0); ++i)
      window_.Push({.kind = WindowEvent::Kind::KeyDown, .key = Key::Backspace});
    return Check(Input::Focus() != nullptr, "no field has the focus");
  });
  Add("allow", [this](DriveLine line) {
    allowed_.push_back(line.Word(0));
    return Check(!line.Word(0).empty(), "it must name the mistake");
  });
  Add("tap at", [this](DriveLine line) {
    return Touch(Sight::FromDesign({line.Number(0), line.Number(1)}), {0, 0}, 0);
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

void Drive::Join(int player, const std::filesystem::path& folder, int played) {
  player_ = player, step_ = played;
  notes_ = DriveNotes(folder);
}

int Drive::PlayerCount() const {
  return steps_.empty() ? 1 : std::ranges::max(steps_, {}, &DriveStep::player).player;
}

void Drive::Start() {
  try {
    steps_ = ReadDriveScript(text_, file_, [this](auto& line) { return Find(line) != nullptr; });
  } catch (const DriveFailure& failure) {
    return Abort(failure.what());
  }
  // What was allowed before the program started anew stays so.
  for (int i = 0; i < step_; ++i) {
    auto& step = steps_.at(std::size_t(i));
    if (step.player == player_ && step.line.Begins("allow")) allowed_.push_back(step.line.Word(1));
  }
  MarkPlayed();
  playing_ = StartRoutine(Play());
}

Routine<> Drive::Play() {
  for (auto next = std::size_t(step_); next < steps_.size(); ++next) {
    const DriveStep& step = steps_[next];
    if (step.player != player_) continue;
    co_await WaitForOthers(int(next));
    // What the last line has changed stands in its place first.
    co_await EndOfFrame();
    if (isOver_) co_return;
    step_ = int(next) + 1;
    std::string why;
    try {
      if (!step.line.Begins("allow")) CheckMistakes();
      co_await Perform(WithValues(step.line));
      MarkPlayed();
      continue;
    } catch (const std::exception& error) {
      why = error.what();
    }
    co_await EndOfFrame();
    co_return Fail(step, why);
  }
  co_await WaitForOthers(int(steps_.size()));
  co_await EndOfFrame();
  try {
    CheckMistakes();
  } catch (const DriveFailure& failure) {
    if (!isOver_ && !steps_.empty()) Fail(steps_.back(), failure.what());
  }
  isOver_ = true;
}

Routine<> Drive::Perform(DriveLine line) {
  const Named* command = Find(line);
  if (!command) throw DriveFailure("no such command");
  co_await command->run(line.Without(command->name));
}

// Until so many steps are over, or somebody has failed.
Routine<> Drive::WaitForOthers(int count) {
  if (count == 0 || steps_[std::size_t(count - 1)].player == player_) co_return;
  auto note = fmt::format("played-{}", steps_[std::size_t(count - 1)].player);
  while (!isOver_ && base::RequireNumber<int>(notes_.Read(note).value_or("0")) < count) {
    if (auto problem = notes_.Read("problem")) Abort(*problem);
    co_await NextFrame();
  }
}

void Drive::MarkPlayed() {
  if (PlayerCount() > 1) notes_.Write(fmt::format("played-{}", player_), std::to_string(step_));
}

void Drive::CheckMistakes() {
  auto mistakes = base::Log::TakeMistakes();
  std::ranges::move(Sight::CutTexts(), std::back_inserter(mistakes));
  for (auto& mistake : mistakes) {
    auto isAllowed = [&](auto& words) { return mistake.find(words) != mistake.npos; };
    if (std::ranges::none_of(allowed_, isAllowed)) throw DriveFailure("a mistake came before it: " + mistake);
    base::Log::Info("Allowed: " + mistake);
  }
}

DriveLine Drive::WithValues(const DriveLine& line) const {
  std::string text = line.Text();
  for (std::size_t at = 0; (at = text.find('$', at)) != text.npos; ++at) {
    auto end = std::min(text.find_first_not_of("abcdefghijklmnopqrstuvwxyz", at + 1), text.size());
    if (auto value = notes_.Read("value-" + text.substr(at + 1, end - at - 1)))
      text.replace(at, end - at, *value);
  }
  return {text, line.Number()};
}

void Drive::Abort(const std::string& problem) {
  if (isOver_) return;
  problem_ = problem, isOver_ = true;
  if (!notes_.Read("problem")) notes_.Write("problem", problem);
  if (shots_.empty() || steps_.empty()) return;
  auto name = player_ == 1 ? "failed" : fmt::format("failed-{}", player_);
  Loop::Guard("showing where a play failed", [&] { WritePicture(name); });
}

void Drive::Fail(const DriveStep& step, std::string_view why) {
  auto problem = fmt::format("{}: {}: {}", step.place, step.line.Text(), why);
  for (auto& mistake : base::Log::TakeMistakes()) problem += "\n  logged meanwhile: " + mistake;
  Abort(problem);
}

uint64_t Drive::LastFrame(double seconds) {
  double frames = seconds / Loop::FrameSeconds * Slowness * std::max(base::Clock::Speed(), 1.0);
  return Loop::FrameNumber() + uint64_t(frames);
}

Routine<> Drive::WaitUntil(std::function<bool()> holds, double seconds, std::string otherwise) {
  auto last = LastFrame(seconds);
  while (!holds()) {
    if (Loop::FrameNumber() > last) throw DriveFailure(otherwise);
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
Routine<Drive::Reached> Drive::Reach(DriveLine line, int number) {
  auto last = LastFrame(Patience);
  Vec2 point{-1, -1};
  Handle<Button> button;
  for (int moving = 0; moving < MostMovingFrames; ++moving) {
    Sight::Target target;
    std::string why;
    try {
      target = Sight::FindControl(line.Word(0), line.IsQuoted(0), number);
      button = target.control->Get<Button>();
    } catch (const DriveFailure& failure) {
      if (Loop::FrameNumber() > last) throw;
      why = failure.what();
    }
    if (!why.empty()) {
      moving = 0;
    } else if (std::exchange(point, target.point) == target.point) {
      break;
    }
    co_await EndOfFrame();
  }
  co_return Reached{button, point};
}

// A button that is covered or rebuilt during the tap is tapped again.
Routine<> Drive::Tap(DriveLine line, int number, double seconds, int tries) {
  auto [button, point] = co_await Reach(line, number);
  if (seconds > 0 || !button.Lives()) co_return co_await Touch(point, {0, 0}, seconds);
  auto isClicked = std::make_shared<bool>(false);
  auto token = button->clicked.Add([isClicked] { *isClicked = true; });
  co_await Touch(point);
  if (button.Lives()) button->clicked.Remove(token);
  if (*isClicked) co_return;
  if (tries == MostTaps) throw DriveFailure("the button doesn't take the tap");
  co_await Tap(line, number, 0, tries + 1);
}

Routine<> Drive::Drag(DriveLine line) {
  auto found = Sight::FindObjects(line.Word(0));
  if (found.empty()) throw DriveFailure("no such object can be seen");
  Vec2 way = Sight::WayFromDesign({line.Number(1), line.Number(2)});
  co_await Touch(Sight::Place(*found.front()).value().Centre(), way, 0);
}

// Two fingers beside a point, whose distance goes from one number to the other.
Routine<> Drive::Pinch(DriveLine line) {
  using Kind = WindowEvent::Kind;
  Vec2 middle = Sight::FromDesign({line.Number(0), line.Number(1)});
  Vec2 from = Sight::WayFromDesign({line.Number(2) / 2, 0}),
       to = Sight::WayFromDesign({line.Number(3) / 2, 0});
  for (int frame = 0; frame <= DragFrames + 1; ++frame) {
    auto kind = frame == 0 ? Kind::TouchDown : frame > DragFrames ? Kind::TouchUp : Kind::TouchMove;
    Vec2 half = from + (to - from) * (float(std::min(frame, DragFrames)) / float(DragFrames));
    window_.Push({.kind = kind, .place = middle - half, .pointer = Finger});
    window_.Push({.kind = kind, .place = middle + half, .pointer = Finger + 1});
    co_await NextFrame();
  }
}

Routine<> Drive::ReadValue(DriveLine line) {
  for (Object* object : Sight::FindObjects(line.Word(0))) {
    for (Label* label : object->GetAllBelow<Label>())
      co_return notes_.Write("value-" + line.Word(1), Sight::Read(*label));
  }
  throw DriveFailure("no such object with a text can be seen");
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
  if (Scenes::Current() == crowdedScene) co_return;
  auto covered = Sight::CoveredTexts();
  if (covered.empty()) co_return;
  // What moves covers others only for a while.
  co_await Seconds(3);
  auto later = Sight::CoveredTexts();
  for (auto& sentence : covered) {
    if (std::ranges::find(later, sentence) != later.end()) base::Log::Mistake(sentence);
  }
}

void Drive::WritePicture(const std::string& name) const {
  auto png = Stage::Shoot().ToPng();
  base::ReplaceFile(std::filesystem::path(shots_) / (name + ".png"), png);
}

}
