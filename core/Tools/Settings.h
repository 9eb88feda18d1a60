#pragma once

// Everything that could be another way, and is decided once: hosts, ports, keys, limits. Each module lists
// its own in a record with their defaults, and the file vorn.ini in the home folder changes what it names:
//
//   struct WireSettings {
//     static constexpr const char* Section = "Wire";
//     int32_t Port = 443;
//     FIELDS(Port)
//   };
//   int32_t port = Settings::Of<WireSettings>().Port;
//
// Client, server and packer read the same file, so they agree by themselves.

#include "core/Tools/IniFile.h"

namespace Vorn {

class Settings {
public:
  // A module's settings, read on the first call and fixed from then on.
  template <class T> static const T& Of() {
    static const T settings = [] {
      T settings;
      File().復元(T::Section, settings);
      return settings;
    }();
    return settings;
  }

private:
  static const Plist::いに& File();
};

}
