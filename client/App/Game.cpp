#include "client/App/Game.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>

#include <linux/close_range.h>
#include <sched.h>
#include <unistd.h>

#include "base/Clock.h"
#include "base/Home.h"
#include "base/Log.h"
#include "client/App/DeviceCommands.h"
#include "client/App/DriveCommands.h"
#include "client/App/Monkey.h"
#include "client/App/OtherPlayers.h"
#include "client/App/Register.h"
#include "client/Common/Debug/DebugPanel.h"
#include "client/Common/Jobs/ProgramEnd.h"
#include "client/Frame/ModuleCommands.h"
#include "client/Frame/SceneManager.h"
#include "core/Tools/Assets/DataFolder.h"
#include "core/Tools/InchikiDispatcher.h"
#include "core/Wire/RpcLibrary.h"
#include "engine/Core/Loop.h"
#include "engine/Core/Scenes.h"
#include "engine/Draw/Pixels.h"
#include "engine/Files/Assets.h"
#include "engine/Files/Template.h"
#include "engine/Input/Input.h"
#include "engine/View/Stage.h"

namespace Vorn {

namespace {

constexpr const char* FirstScene = "Splash";
// After a longer halt the game goes on from where it was instead of leaping.
constexpr double LongestStep = 1.0 / 3;
// Seconds for which a drive can send the game to the background.
constexpr double LongestAbsence = 3600;

// The template is read on a worker; its objects are made when the scene takes over.
std::function<void()> PrepareScene(const std::string& name) {
  auto screen = engine::Bundle::BuiltIn().FindTemplate("scenes/" + name);
  return [screen, name] {
    // A plain scene stands outside the scene frame and needs no SceneBase.
    if (screen && screen->Build().tag == "PlainScene") return;
    if (!SceneManager::CurrentController())
      base::Log::Mistake("The scene " + name + " has no controller with the tag SceneController");
  };
}

// Nothing is closed or written before: whatever is to last must lie on the disk already.
void StartAnew(const Options& options) {
  auto words = options.Words();
  words.insert(words.begin(), "vorn");
  std::vector<char*> arguments;
  for (auto& word : words) arguments.push_back(word.data());
  arguments.push_back(nullptr);
  setenv("VORN_CLOCK", base::Clock::Shared().c_str(), 1);
  close_range(3, ~0u, CLOSE_RANGE_CLOEXEC);
  // While a thread replaces the program, Linux refuses new threads to all that share its working directory,
  // and a worker that is starting one would abort the game first.
  unshare(CLONE_FS);
  execv("/proc/self/exe", arguments.data());
}

}

Game::Game(const Options& options)
    : options_(options),
      window_({.width = options.Width, .height = options.Height, .headless = options.IsHeadless}) {
  base::Log::SetFile(base::Home::Path("client.log"));
  base::Log::KeepTerminalQuiet();
  // Who plays without a display listens to nothing, unless a file is to keep it.
  if (options.IsHeadless) setenv("VORN_SOUND", "silent", 0);
  auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  DataFolder::Set(program / "content" / "built-in");
  engine::Bundle::SetBuiltIn(
      std::make_shared<engine::Bundle>(std::make_shared<engine::FolderSource>(DataFolder::Path())));
  if (auto icon = engine::Bundle::BuiltIn().ReadFile("window-icon.png"))
    window_.SetIcon(engine::Pixels::FromPng({reinterpret_cast<const uint8_t*>(icon->data()), icon->size()},
                                            "window-icon.png"));
  engine::Input::Open(window_);
  engine::Stage::Open(window_);
  RegisterGame();
  engine::Scenes::SetSource(PrepareScene);
  engine::Input::Happened().Add([this](const engine::WindowEvent& event) {
    if (event.kind == engine::WindowEvent::Kind::Quit) isRunning_ = false;
  });
  ProgramEnd::Open(window_);
}

Game::~Game() {
  // The dispatcher goes with its object, and workers may still have something to tell.
  ツール::InchikiDispatcher::StopDispatch(true);
  engine::Loop::Reset();
}

int Game::Run() {
  engine::Bundle::BuiltIn().FindTemplate("frame/Frame")->Build().KeepOverScenes();
  engine::Scenes::Load(FirstScene);
  KeepRpcLibraryRunning();
  if (options_.HasDebugPanel) DebugPanel::CreateObject();
  if (!options_.Drive.empty()) ReadDrive();
  // Without a display only the pictures that a drive asks for are drawn.
  if (window_.IsHeadless()) engine::Loop::SetDrawing(false);
  RunFrames();
  if (!drive_) return 0;
  auto problem = drive_->Problem();
  // The first player tells what went wrong.
  if (options_.Player != 1) return problem.empty() ? 0 : 1;
  auto others = OtherPlayers::WaitForEnd(*drive_);
  if (problem.empty()) problem = others;
  StopOwnServer();
  if (problem.empty()) return 0;
  std::fprintf(stderr, "%s\n", problem.c_str());
  return 1;
}

void Game::ReadDrive() {
  if (options_.DriveFolder.empty()) {
    options_.DriveFolder = base::Home::Path("drive").string();
    std::filesystem::remove_all(options_.DriveFolder);
  }
  drive_ = std::make_unique<engine::Drive>(base::ReadFile(options_.Drive), options_.Drive, window_,
                                           options_.Shots);
  drive_->Join(options_.Player, options_.DriveFolder, options_.DriveStep);
  AddDriveCommands(*drive_, window_,
                   {.goAway = [this](base::TimeSpan span) { awayUntil_ = base::Clock::Steady() + span; },
                    .startAnew =
                        [this](const std::vector<std::string>& moreWords) {
                          auto words = options_.Words();
                          words.insert(words.end(), moreWords.begin(), moreWords.end());
                          auto options = Options::Read(words);
                          options.DriveStep = drive_->Step();
                          StartAnew(options);
                        }});
  AddDeviceCommands(*drive_, window_);
  AddMonkeyCommands(*drive_);
  ModuleCommands::AddTo(*drive_);
  drive_->Start();
  if (options_.Player == 1 && !options_.DriveStep) OtherPlayers::Start(*drive_, options_);
}

void Game::RunFrames() {
  last_ = next_ = base::Clock::Steady();
  while (isRunning_ && !(drive_ && drive_->IsOver())) {
    auto now = base::Clock::Steady();
    if (drive_) OtherPlayers::Watch(*drive_);
    engine::Loop::RunFrame(std::min((now - last_).TotalSeconds(), LongestStep));
    last_ = now;
    WaitForNextFrame();
  }
}

void Game::WaitForNextFrame() {
  // A clock that stands still would make any span endless.
  auto wait = [this](base::TimeSpan span, double longest) {
    window_.Wait(std::min(base::Clock::RealTime(span).TotalSeconds(), longest));
  };
  if (awayUntil_.ticks) {
    // In the background no frame runs.
    wait(std::exchange(awayUntil_, {}) - base::Clock::Steady(), LongestAbsence);
    window_.Push({.kind = engine::WindowEvent::Kind::Resume});
    last_ = next_ = base::Clock::Steady();
  }
  double frame = window_.FrameSeconds();
  next_ = std::max(next_ + base::TimeSpan::FromSeconds(frame), base::Clock::Steady());
  wait(next_ - base::Clock::Steady(), frame);
}

}
