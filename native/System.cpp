#include <malloc.h>
#include <sys/utsname.h>

#include <csignal>
#include <cstdio>
#include <mutex>
#include <string>

#include "native/Try.h"
#include "native/api/Entries.h"

namespace native {

class Allocator {};

namespace {

struct LogTarget {
  std::mutex lock;
  LogDelegaty delegaty = nullptr;
  void* client = nullptr;
};
LogTarget& TheLog() {
  static auto& log = *new LogTarget;
  return log;
}

}

const char* qlt_startup() { return "VoskuTheVosk 1.0.6"; }
uint32_t qlt_version() { return Version; }
// Entries are called before the start, too, so every part of the library sets itself up when it is first
// used.
void QltExtender_Initialize() {}
// Databases close with their owners; only windows may be left over.
void QltExtender_Cleanup() { QltCommonDialogDispose(nullptr); }

void QltSetLogDelegaty(LogDelegaty delegaty, void* client) {
  std::lock_guard hold(TheLog().lock);
  TheLog().delegaty = delegaty, TheLog().client = client;
}

void QltPutLog(LogLevel level, const char* tag, const char* message) {
  LogDelegaty delegaty;
  void* client;
  {
    std::lock_guard hold(TheLog().lock);
    delegaty = TheLog().delegaty, client = TheLog().client;
  }
  // Outside the lock: the game may log or change the target from in there.
  if (delegaty) delegaty(client, level, tag, message);
}

void QltRaise(QueltoSignal signal) { std::raise(int(signal)); }

Allocator* KomAllocatorCreate(AllocatorDisposition) {
  return Try<Allocator*>(nullptr, [] { return new Allocator; });
}
void KomAllocatorDispose(Allocator* allocator) { delete allocator; }
void QltExAllocatorCollect(bool force) { malloc_trim(force ? 0 : 1 << 20); }
void QltExAllocatorStatus(bool) {
  auto now = mallinfo2();
  char text[96];
  std::snprintf(text, sizeof text, "%zu bytes in use, %zu free", now.uordblks + now.hblkhd, now.fordblks);
  QltPutLog(LogLevel::INFO, "Allocator", text);
}

bool QltIsWinRTCompatOS() { return false; }

PQLT_OS_VERSION* QltGetOSVersion(PQLT_OS_VERSION* version) {
  utsname system;
  if (!version || uname(&system) != 0) return nullptr;
  unsigned major = 0, minor = 0, build = 0;
  if (std::sscanf(system.release, "%u.%u.%u", &major, &minor, &build) < 1) return nullptr;
  // 4 is the number for every Unix.
  *version = {major, minor, build, 4};
  return version;
}

}
