#pragma once

// Files packaged with an Android application are opened by its Java side, which needs the application's asset
// manager.

#include <cstdint>
#include <memory>
#include <string>

#include "core/QueltoSharp/Streams/UltraQueltoStream.h"

namespace QueltoSharp {

// The engine's way to Android's Java classes. Methods are found by name and signature, as Java's native
// interface spells them.
class JavaBridge {
public:
  using Ref = void*;
  virtual ~JavaBridge() = default;

  // The activity that the engine's player runs in.
  virtual Ref CurrentActivity() = 0;
  virtual Ref FindClass(const char* name) = 0;
  virtual Ref GetMethod(Ref object, const char* name, const char* signature) = 0;
  virtual Ref GetStaticMethod(Ref type, const char* name, const char* signature) = 0;
  virtual Ref NewGlobalRef(Ref object) = 0;
  virtual Ref NewString(const std::string& text) = 0;
  virtual Ref CallObjectMethod(Ref object, Ref method) = 0;
  virtual void CallStaticVoidMethod(Ref type, Ref method, Ref argument) = 0;
  virtual int64_t CallStaticLongMethod(Ref type, Ref method, Ref first, Ref second) = 0;
  // A line for the engine's log, which the start-up has switched off.
  virtual void Log(const std::string& line) = 0;
};

class JniHelperEx {
public:
  // Null on every system but Android, where the engine sets it before the program starts.
  static inline JavaBridge* Bridge = nullptr;

  // The first step of the program's start. Does nothing without a bridge.
  static void InitiateNDK();
  // Throws IOException when the application holds no such file, or there is no bridge.
  static std::unique_ptr<UltraQueltoStream> OpenStream(const std::string& path);

  // Global references, made by InitiateNDK and kept for good.
  static inline JavaBridge::Ref AssetManager = nullptr;
  static inline JavaBridge::Ref PluginClass = nullptr;
};

}
