#include "client/App/DeviceCommands.h"

#include <csignal>
#include <fstream>

#include <fmt/format.h>
#include <malloc.h>
#include <sys/resource.h>
#include <unistd.h>

#include "base/Home.h"
#include "base/Log.h"
#include "base/Utf.h"
#include "engine/Draw/Device.h"

// Only programs that are built under the address sanitizer have it.
extern "C" __attribute__((weak)) std::size_t __sanitizer_get_current_allocated_bytes();

namespace Vorn {

namespace {

using engine::DriveFailure;
using engine::DriveLine;
using Kind = engine::WindowEvent::Kind;
using Action = std::function<void(const DriveLine&)>;

// The game gets a frame to notice.
engine::Routine<> Do(Action action, DriveLine line) {
  action(line);
  co_await engine::NextFrame();
}

std::filesystem::path FileOf(const DriveLine& line) { return base::Home::Path(line.Word(0)); }

bool HasFile(const DriveLine& line) {
  if (!std::filesystem::exists(FileOf(line))) return false;
  return line.Count() < 2 || base::ReadFile(FileOf(line)).find(line.Word(1)) != std::string::npos;
}

engine::Routine<> WaitFile(DriveLine line) {
  auto isThere = [line] {
    if (!HasFile(line)) return false;
    auto pieces = base::Split(base::ReadFile(FileOf(line)), line.Word(1));
    return double(pieces.size()) > line.Number(2, 1);
  };
  return engine::Drive::WaitUntil(isThere, engine::Drive::Patience, "it isn't written there");
}

// With no file allowed to grow, writing fails as it does on a full disk, and only for this program.
void SetDiskFull(bool isFull) {
  std::signal(SIGXFSZ, SIG_IGN);
  rlimit limit;
  getrlimit(RLIMIT_FSIZE, &limit);
  limit.rlim_cur = isFull ? 0 : limit.rlim_max;
  setrlimit(RLIMIT_FSIZE, &limit);
}

// Megabytes that the game holds, without what it has freed already. The sanitizer keeps that for a while.
double HeldMemory() {
  if (__sanitizer_get_current_allocated_bytes)
    return double(__sanitizer_get_current_allocated_bytes()) / (1 << 20);
  malloc_trim(0);
  std::ifstream pages("/proc/self/statm");
  double all = 0, resident = 0;
  pages >> all >> resident;
  return resident * double(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

engine::Routine<> ExpectMemory(double noted, DriveLine line) {
  if (noted == 0) throw DriveFailure("no memory was noted before");
  double most = noted * (1 + line.Number(0) / 100);
  // On a busy machine workers may still hold what the last scene has asked for.
  co_await engine::Drive::WaitUntil([most] { return HeldMemory() <= most; }, engine::Drive::Patience,
                                    fmt::format("it holds more than {:.0f} MB", most));
  base::Log::Info(fmt::format("The game holds {:.0f} MB, at first {:.0f} MB", HeldMemory(), noted));
}

}

void AddDeviceCommands(engine::Drive& drive, engine::Window& window) {
  auto add = [&](const char* command, Action action) { drive.Add(command, std::bind_front(Do, action)); };
  add("file write", [](auto& line) { base::ReplaceFile(FileOf(line), line.Word(1)); });
  add("file remove", [](auto& line) {
    if (!std::filesystem::remove(FileOf(line))) throw DriveFailure("it isn't there");
  });
  drive.Add("wait file", WaitFile);
  add("expect file", [](auto& line) {
    if (!HasFile(line)) throw DriveFailure("it isn't there");
  });
  add("expect no file", [](auto& line) {
    if (HasFile(line)) throw DriveFailure("it is there");
  });
  add("disk full", [](auto&) { SetDiskFull(true); });
  add("disk free", [](auto&) { SetDiskFull(false); });
  add("focus lost", [&window](auto&) { window.Push({.kind = Kind::Blur}); });
  add("focus back", [&window](auto&) { window.Push({.kind = Kind::Focus}); });
  add("paste", [&window](auto&) { window.Push({.kind = Kind::Text, .text = engine::Device::Clipboard()}); });
  auto noted = std::make_shared<double>(0);
  add("note memory", [noted](auto&) { *noted = HeldMemory(); });
  drive.Add("expect memory", [noted](DriveLine line) { return ExpectMemory(*noted, line); });
  add("expect address", [](auto& line) {
    auto& opened = engine::Device::LastAddress();
    if (!opened.starts_with(line.Word(0))) throw DriveFailure("it is \"" + opened + "\"");
  });
}

}
