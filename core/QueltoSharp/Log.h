#pragma once

// What the native library has to say. It only reports while somebody listens, on whatever thread it logs
// from.

#include <functional>
#include <memory>
#include <mutex>
#include <vector>

#include "base/Text.h"
#include "core/QueltoSharp/Binding/Stub.h"

namespace QueltoSharp {

using native::LogLevel;
using native::QueltoSignal;

class Log {
public:
  using LogDelegaty = std::function<void(LogLevel level, const base::Text& tag, const base::Text& message)>;
  using Token = uint64_t;

  // The one log, from Initialize to Terminate; null before and after.
  static void Initialize();
  static std::shared_ptr<Log> Instance();
  static void Terminate();

  Token AddLogEvent(LogDelegaty handler);
  void RemoveLogEvent(Token handler);

  static void Put(LogLevel level, const base::Text& tag, const base::Text& message);
  // Sends the program that signal.
  static void Raise(QueltoSignal signal) { NativeMethods::QltRaise(signal); }

private:
  struct NativeMethods {
    STUB(QltSetLogDelegaty)
    STUB(QltPutLog)
    STUB(QltRaise)
  };
  struct Handler {
    Token token;
    LogDelegaty call;
  };

  static void InternalLogDelegaty(void* client, LogLevel level, const char* tag, const char* message);

  std::mutex lock_;
  std::vector<Handler> handlers_;
  Token last_ = 0;
  void* thisHandle_ = nullptr;
};

}
