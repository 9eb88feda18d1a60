// What a player waits for between starting the game and standing at home. This program starts the real server
// and then itself as the real client, with a stopwatch hung into the frames:
//
//   first_frame_ms       from the start of the process until the first frame of the logos has been drawn
//   first_frame_cpu_ms   what all its threads compute for that, which a busy machine changes less
//   to_home_ms           what the main thread computes from the title until home is uncovered
//   longest_frame_ms     the most that it computes in a frame of a scene change: to the title, home and back
//
// A tour of ten rounds through all scenes, with every file cached, also tells:
//
//   longest_change_ms    the longest scene change, by the clock, less its two fades
//   memory_growth        the resident memory after the last round, as a multiple of that after the second
//
// Only the first two include drawing. It needs vorn-server beside it, and content that pack has packed.

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <thread>

#include <benchmark/benchmark.h>
#include <fmt/format.h>
#include <spawn.h>
#include <sys/wait.h>

#include "base/Clock.h"
#include "base/Home.h"
#include "base/Log.h"
#include "bench/client/ThreadTime.h"
#include "client/App/Game.h"
#include "client/Frame/SceneBase.h"
#include "client/Frame/SceneManager.h"
#include "client/Loader/DownloadResourceManager.h"
#include "core/Wire/ServerAddress.h"
#include "engine/Core/Loop.h"
#include "engine/Core/Scenes.h"
#include "engine/View/Stage.h"

namespace {

using namespace Vorn;
namespace fs = std::filesystem;

constexpr const char* NewPlayer = R"(server newcomers skip-tutorial
wait scene Start
tap Start
wait object NameInput
tap Name
type "ミナト"
tap "OK"
wait text "プッシュ通知をオンにすることがオススメです。"
tap "OK"
wait home
wait scene Start 600
sleep 1
)";
constexpr const char* KnownPlayer = R"(wait scene Start
tap Start
wait home
wait scene Start
sleep 1
)";

constexpr int Rounds = 10;
constexpr const char* TouredScenes[] = {"CardList",   "Deck",    "Gacha",        "Shop",       "ItemBox",
                                        "PresentBox", "Mission", "ScenarioList", "UserProfile"};

std::string TourDrive() {
  std::string drive = "wait scene Start\ntap Start\nwait scene Home 60\n";
  for (int round = 0; round < Rounds; ++round) {
    for (auto* scene : TouredScenes) drive += fmt::format("scene {}\nsleep 0.2\n", scene);
    drive += "scene Home\nsleep 1\n";
  }
  return drive;
}

double ResidentPages() {
  double size = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> size >> resident;
  return resident;
}

struct Times {
  // By the machine's steady clock, which all processes share.
  double firstFrameAt = 0;
  double firstFrameCpu = 0, toHome = 0, longestFrame = 0, longestChange = 0, memoryGrowth = 0;
  std::string longestIn;
};

// ---- in the client

class Stopwatch {
public:
  // With "--fill-cache" the player stays at home until everything has been downloaded; with "--tour" the
  // drive decides where the player goes.
  explicit Stopwatch(std::string_view mode)
      : fillsCache_(mode == "--fill-cache"), isTour_(mode == "--tour") {}

  // Before everything else of a frame: looks back on the last one.
  void OnFrame() {
    double computed = Milliseconds(CLOCK_THREAD_CPUTIME_ID) - frameBegan_;
    if (times.firstFrameAt) {
      Note(computed);
    } else if (engine::Scenes::Current() == "Splash") {
      engine::Stage::Shoot();
      times.firstFrameAt = Milliseconds(CLOCK_MONOTONIC);
      times.firstFrameCpu = Milliseconds(CLOCK_PROCESS_CPUTIME_ID);
    }
    frameBegan_ = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
    if (isTour_) return NoteTour();
    if (Stands("Home")) StayAtHome();
  }

  Times times;

private:
  static bool Stands(std::string_view scene) {
    auto* controller = SceneManager::CurrentController();
    return engine::Scenes::Current() == scene && !SceneManager::IsCovered() && controller &&
           !controller->IsLoading();
  }

  void Note(double computed) {
    bool stands = Stands(engine::Scenes::Current());
    bool isChanging = !std::exchange(stood_, stands) || !stands;
    if (isChanging && computed > times.longestFrame) {
      times.longestFrame = computed;
      times.longestIn = engine::Scenes::Current();
    }
    if (hasSeenTitle_ && framesAtHome_ == 0) times.toHome += computed;
    hasSeenTitle_ = hasSeenTitle_ || Stands("Start");
  }

  void NoteTour() {
    constexpr double Fades = 1000;
    double now = Milliseconds(CLOCK_MONOTONIC);
    if (!Stands(engine::Scenes::Current())) {
      if (!changeBegan_) changeBegan_ = now;
      return;
    }
    double began = std::exchange(changeBegan_, 0);
    if (!began) return;
    if (!atHome_.empty()) times.longestChange = std::max(times.longestChange, now - began - Fades);
    if (!Stands("Home")) return;
    atHome_.push_back(ResidentPages());
    if (atHome_.size() > 2) times.memoryGrowth = atHome_.back() / atHome_[2];
  }

  void StayAtHome() {
    // Long enough for the figure, the badges and the first dialog to come.
    constexpr int Frames = 60;
    // Downloads begin with the frames, so it takes more of them to be done soon.
    constexpr double Haste = 30;
    if (++framesAtHome_ != Frames) return;
    if (!fillsCache_) return SceneManager::ToTitle();
    base::Clock::SetSpeed(Haste);
    DownloadResourceManager::DownloadResourceFull(SceneManager::ToTitle);
  }

  const bool fillsCache_, isTour_;
  double frameBegan_ = 0, changeBegan_ = 0;
  // The resident memory at each arrival at home; the first is that from the title.
  std::vector<double> atHome_;
  bool stood_ = false, hasSeenTitle_ = false;
  int framesAtHome_ = 0;
};

[[noreturn]] void Play(std::string_view mode) {
  base::Log::SetLevel(base::LogLevel::Warning);
  Stopwatch stopwatch(mode);
  engine::Loop::On(engine::Phase::Input, [&] { stopwatch.OnFrame(); });
  int outcome = Game({.IsHeadless = true, .Drive = base::Home::Path("bench.drive")}).Run();
  auto& [firstFrameAt, firstFrameCpu, toHome, longestFrame, longestChange, memoryGrowth, longestIn] =
      stopwatch.times;
  base::ReplaceFile(base::Home::Path("bench.times"),
                    fmt::format("{} {} {} {} {} {} {}", firstFrameAt, firstFrameCpu, toHome, longestFrame,
                                longestChange, memoryGrowth, longestIn));
  std::quick_exit(outcome);
}

// ---- around it

pid_t Spawn(const fs::path& program, std::string word = "") {
  std::string name = program;
  char* words[] = {name.data(), word.empty() ? nullptr : word.data(), nullptr};
  pid_t process = 0;
  if (posix_spawn(&process, name.c_str(), nullptr, nullptr, words, environ) != 0) {
    throw std::runtime_error(name + " can't be started");
  }
  return process;
}

// A new home with its server.
class Device {
public:
  Device() {
    home_ = fs::temp_directory_path() / fmt::format("vorn-start-{}", getpid());
    fs::remove_all(home_);
    setenv("VORN_HOME", home_.c_str(), 1);
    setenv("no_proxy", "127.0.0.1", 1);
    server_ = Spawn(Program().parent_path() / "vorn-server");
    while (!ServerAddress::Read()) {
      if (waitpid(server_, nullptr, WNOHANG) != 0) throw std::runtime_error("the server has ended");
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
  }
  ~Device() {
    kill(server_, SIGTERM);
    waitpid(server_, nullptr, 0);
    fs::remove_all(home_);
  }

  // One run of the client; `firstFrameAt` counts from its start.
  Times Play(const std::string& drive, const char* mode = "--play") const {
    base::ReplaceFile(home_ / "bench.drive", drive);
    double startedAt = Milliseconds(CLOCK_MONOTONIC);
    int status = 0;
    waitpid(Spawn(Program(), mode), &status, 0);
    if (status != 0) throw std::runtime_error("the play has failed");
    Times times;
    std::istringstream(base::ReadFile(home_ / "bench.times")) >> times.firstFrameAt >> times.firstFrameCpu >>
        times.toHome >> times.longestFrame >> times.longestChange >> times.memoryGrowth >> times.longestIn;
    times.firstFrameAt -= startedAt;
    return times;
  }

private:
  static fs::path Program() { return fs::read_symlink("/proc/self/exe"); }

  fs::path home_;
  pid_t server_ = 0;
};

// The worst of the runs counts.
void Report(benchmark::State& state, const Times& times) {
  auto keepWorst = [&](const char* name, double value) {
    bool isWorst = value > state.counters[name].value;
    if (isWorst) state.counters[name] = value;
    return isWorst;
  };
  keepWorst("first_frame_ms", times.firstFrameAt);
  keepWorst("first_frame_cpu_ms", times.firstFrameCpu);
  keepWorst("to_home_ms", times.toHome);
  if (keepWorst("longest_frame_ms", times.longestFrame)) state.SetLabel("longest in " + times.longestIn);
}

void EmptyCache(benchmark::State& state) {
  for (auto _ : state) Report(state, Device().Play(NewPlayer));
}
BENCHMARK(EmptyCache)->Iterations(1)->Unit(benchmark::kSecond);

void WarmCache(benchmark::State& state) {
  Device device;
  device.Play(NewPlayer, "--fill-cache");
  for (auto _ : state) Report(state, device.Play(KnownPlayer));
}
BENCHMARK(WarmCache)->Iterations(3)->Unit(benchmark::kSecond);

void Tour(benchmark::State& state) {
  Device device;
  device.Play(NewPlayer, "--fill-cache");
  for (auto _ : state) {
    auto times = device.Play(TourDrive(), "--tour");
    state.counters["longest_frame_ms"] = times.longestFrame;
    state.counters["longest_change_ms"] = times.longestChange;
    state.counters["memory_growth"] = times.memoryGrowth;
    state.SetLabel("longest frame in " + times.longestIn);
  }
}
BENCHMARK(Tour)->Iterations(1)->Unit(benchmark::kSecond);

}

int main(int count, char** words) {
  std::string_view mode = count > 1 ? words[1] : "";
  if (mode == "--play" || mode == "--fill-cache" || mode == "--tour") Play(mode);
  benchmark::Initialize(&count, words);
  try {
    benchmark::RunSpecifiedBenchmarks();
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
