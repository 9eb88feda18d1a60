/*
 * Keeps the dispatcher and the quit handler of the process behind one mutex, and sends jobs and
 * the wish to quit on to them. The mutex is held only to read or change this state, not while
 * foreign code handles a job or quits.
 */
#include "core/Tools/System/Platform.h"

#include <memory>
#include <mutex>
#include <stdexcept>
#include <utility>

#include "base/Log.h"
#include "core/Tools/InchikiDispatcher.h"

namespace ツール {
namespace {

std::mutex mutex;
bool initialized = false;
std::weak_ptr<InchikiDispatcher> context;
std::function<void()> quitProgram;

}

void ポリポリ::初期化() {
  std::lock_guard lock(mutex);
  if (std::exchange(initialized, true)) return;
  context = InchikiDispatcher::Instance();
}

void ポリポリ::後始末() {
  std::lock_guard lock(mutex);
  // The dispatcher stays known until the next 初期化 replaces it, as long as somebody else keeps it
  // alive.
  initialized = false;
}

void ポリポリ::ﾃﾞｽﾊﾟｯﾁ(DispatchDelegaty delegaty) {
  std::unique_lock lock(mutex);
  auto dispatcher = context.lock();
  lock.unlock();
  if (!dispatcher) throw std::logic_error("ポリポリ.初期化()が呼ばれてない");
  dispatcher->Schedule(std::move(delegaty));
}

void ポリポリ::MassageBox(std::string_view title, std::string_view message) {
  base::Log::Error(std::string(title) + ": " + std::string(message));
}

void ポリポリ::EmergencyMassageBox(std::string_view title, std::string_view message) {
  MassageBox(title, message);
}

void ポリポリ::CTD() {
  std::unique_lock lock(mutex);
  auto quit = quitProgram;
  // Unlocked first, since a handler that calls SetQuit would otherwise deadlock.
  lock.unlock();
  if (quit) quit();
}

void ポリポリ::SetQuit(std::function<void()> quit) {
  std::lock_guard lock(mutex);
  quitProgram = std::move(quit);
}

}
