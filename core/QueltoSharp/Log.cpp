/*
 * Hands the native library's log lines to the registered handlers. The library knows the log by a
 * token, so a line that comes after Terminate finds no log and is dropped. The native callback is
 * set with the first handler and cleared with the last.
 */
#include "core/QueltoSharp/Log.h"

#include <atomic>
#include <utility>

#include "core/QueltoSharp/Binding/StringExtrnsion.h"
#include "core/QueltoSharp/Binding/Tokens.h"

namespace QueltoSharp {
namespace {

std::mutex instanceLock;
std::shared_ptr<Log> instance;

}

void Log::Initialize() {
  std::lock_guard hold(instanceLock);
  if (instance) return;
  instance = std::make_shared<Log>();
  instance->thisHandle_ = Tokens<Log>::Add(instance);
}

std::shared_ptr<Log> Log::Instance() {
  std::lock_guard hold(instanceLock);
  return instance;
}

void Log::Terminate() {
  std::lock_guard hold(instanceLock);
  if (!instance) return;
  NativeMethods::QltSetLogDelegaty(nullptr, nullptr);
  Tokens<Log>::Remove(instance->thisHandle_);
  instance = nullptr;
}

Log::Token Log::AddLogEvent(LogDelegaty handler) {
  std::lock_guard hold(lock_);
  if (handlers_.empty()) NativeMethods::QltSetLogDelegaty(InternalLogDelegaty, thisHandle_);
  // Tokens count up from 1 and aren't reused, so an old token can't remove a newer handler.
  handlers_.push_back({++last_, std::move(handler)});
  return last_;
}

void Log::RemoveLogEvent(Token handler) {
  std::lock_guard hold(lock_);
  // An unknown token erases nothing and leaves the native callback as it is.
  if (std::erase_if(handlers_, [&](const Handler& one) { return one.token == handler; }) &&
      handlers_.empty()) {
    NativeMethods::QltSetLogDelegaty(nullptr, nullptr);
  }
}

void Log::Put(LogLevel level, const base::Text& tag, const base::Text& message) {
  auto pointer = [](const base::Text& text) { return text.IsNull() ? nullptr : text.c_str(); };
  NativeMethods::QltPutLog(level, pointer(tag), pointer(message));
}

void Log::InternalLogDelegaty(void* client, LogLevel level, const char* tag, const char* message) {
  auto log = Tokens<Log>::Find(client);
  if (!log) return;
  std::unique_lock hold(log->lock_);
  // Handlers run on a copy, with the lock released, so that one may add or remove handlers without
  // a deadlock. One removed meanwhile can still get this line.
  auto handlers = log->handlers_;
  hold.unlock();
  for (auto& handler : handlers) {
    try {
      handler.call(level, StringExtrnsion::PtrToString(tag), StringExtrnsion::PtrToString(message));
    } catch (...) {
      // Nothing may be thrown into the library, and a log line is not worth more.
    }
  }
}

}
