#include "client/App/OtherPlayers.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include "base/Clock.h"
#include "base/Home.h"
#include "base/ParseNumber.h"

namespace Vorn {

namespace {

// In the notes, since the first player may be killed and start anew; its children stay its children.
pid_t ProcessOf(engine::Drive& drive, int player) {
  return base::RequireNumber<pid_t>(drive.Notes().Read(fmt::format("process-{}", player)).value_or("0"));
}

// Empty while the player runs, and when it has ended well.
std::string Outcome(engine::Drive& drive, int player, int waitOptions) {
  int status = 0;
  pid_t process = ProcessOf(drive, player);
  if (!process || waitpid(process, &status, waitOptions) <= 0 || status == 0) return "";
  return drive.Notes().Read("problem").value_or(
      fmt::format("player {} has ended with status {}", player, status));
}

// The note that this program has taken over, or written, last.
std::string knownClock;

}

void OtherPlayers::Start(engine::Drive& drive, const Options& options) {
  for (int player = 2; player <= drive.PlayerCount(); ++player) {
    Options others = options;
    others.Player = player;
    std::vector<std::string> words{
        "env", "VORN_HOME=" + fmt::format("{}/home-{}", options.DriveFolder, player),
        "VORN_SERVER=" + base::Home::Path().string(), "VORN_CLOCK=" + base::Clock::Shared(),
        std::filesystem::read_symlink("/proc/self/exe").string()};
    // One file takes the sound of one player.
    if (std::getenv("VORN_SOUND")) words.insert(words.begin() + 1, "VORN_SOUND=silent");
    std::ranges::move(others.Words(), std::back_inserter(words));
    std::vector<char*> arguments;
    for (auto& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    pid_t process = 0;
    if (posix_spawnp(&process, "env", nullptr, nullptr, arguments.data(), environ) != 0)
      return drive.Abort(fmt::format("player {} can't be started", player));
    drive.Notes().Write(fmt::format("process-{}", player), std::to_string(process));
  }
}

void OtherPlayers::Watch(engine::Drive& drive) {
  if (drive.PlayerCount() == 1) return;
  if (auto clock = drive.Notes().Read("clock"); clock && *clock != knownClock)
    base::Clock::Adopt(knownClock = *clock);
  if (drive.Player() != 1) {
    if (getppid() == 1) drive.Abort("the first player is gone");
    // One who plays a long line would otherwise go on alone.
    if (auto problem = drive.Notes().Read("problem")) drive.Abort(*problem);
    return;
  }
  for (int player = 2; player <= drive.PlayerCount(); ++player) {
    if (auto problem = Outcome(drive, player, WNOHANG); !problem.empty()) drive.Abort(problem);
  }
}

void OtherPlayers::ShareClock(engine::Drive& drive) {
  drive.Notes().Write("clock", knownClock = base::Clock::Shared());
}

std::string OtherPlayers::WaitForEnd(engine::Drive& drive) {
  std::string first;
  for (int player = 2; player <= drive.PlayerCount(); ++player) {
    auto problem = Outcome(drive, player, 0);
    if (first.empty()) first = problem;
  }
  return first;
}

}
