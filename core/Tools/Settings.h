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
      // Makes the record known before main().
      static_cast<void>(&isKnown_<T>);
      T settings;
      File().復元(T::Section, settings);
      return settings;
    }();
    return settings;
  }

  // What vorn.ini says in vain, a sentence each: lines that can't be read, sections and names that no module
  // of this program has, values that don't fit. `others` are the sections that only another program reads.
  static std::vector<std::string> Mistakes(const std::vector<std::string>& others);
  static std::vector<std::string> Mistakes(const Plist::いに& file, const std::vector<std::string>& others);
  // Only those in a section, for the program that alone reads it.
  static std::vector<std::string> MistakesIn(const std::string& section);
  // To the terminal, where the player who has edited the file looks, and to the log.
  static void Tell(const std::vector<std::string>& mistakes);

private:
  enum class Verdict { Unknown, Misfit, Good };
  struct Record {
    std::string section;
    Verdict (*judge)(const std::string& name, std::string_view text);
  };

  static std::vector<std::string> MistakesIn(const Plist::いに::VR& section);
  static const Plist::いに& File();
  static std::vector<Record>& Records();
  static bool Know(Record record);

  template <class T> static Verdict Judge(const std::string& name, std::string_view text) {
    auto verdict = Verdict::Unknown;
    T settings;
    base::ForEachOwnMember<T>([&](auto member) {
      if constexpr (!std::is_same_v<decltype(member), base::Hole>) {
        if (member.name != name) return;
        verdict = Plist::いに::Read(text, member.of(settings)) ? Verdict::Good : Verdict::Misfit;
      }
    });
    return verdict;
  }
  template <class T> static inline const bool isKnown_ = Know({T::Section, &Judge<T>});
};

}
