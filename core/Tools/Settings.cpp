/*
 * Reads vorn.ini once for the modules' settings and checks it against what they have registered.
 * Each module's record enters Records through Know during static initialisation. Mistakes compares
 * the sections with those records and lets MistakesIn judge the values by each record's function;
 * Tell prints the outcome.
 */
#include "core/Tools/Settings.h"

#include <algorithm>
#include <cstdio>
#include <iterator>

#include <fmt/format.h>

#include "base/Home.h"
#include "base/Log.h"

namespace Vorn {

const Plist::いに& Settings::File() {
  // Read on first use and kept, so later edits of the file don't reach the settings.
  static const Plist::いに file = [] {
    Plist::いに file(base::Home::Path("vorn.ini"));
    try {
      file.Load();
    } catch (const std::exception&) {
      // The sections before the fault count. Mistakes tells of it.
    }
    return file;
  }();
  return file;
}

std::vector<Settings::Record>& Settings::Records() {
  // Local to the function because Know runs while static objects of other files are initialised,
  // in no fixed order; the vector is thus made before its first use.
  static std::vector<Record> records;
  return records;
}

bool Settings::Know(Record record) {
  Records().push_back(std::move(record));
  // The result only gives isKnown_ a value to be initialised with.
  return true;
}

std::vector<std::string> Settings::Mistakes(const std::vector<std::string>& others) {
  return Mistakes(Plist::いに(base::Home::Path("vorn.ini")), others);
}

std::vector<std::string> Settings::Mistakes(const Plist::いに& source,
                                            const std::vector<std::string>& others) {
  std::vector<std::string> mistakes;
  // Load changes the object, so it works on a copy. Sections read before a fault are still checked
  // below.
  auto file = source;
  try {
    file.Load();
  } catch (const Plist::いに::BrokenFile& fault) {
    mistakes.push_back(fault.Reason + "; it and all that follows is ignored");
  } catch (const std::exception& error) {
    mistakes.push_back(error.what());
  }
  // Other programs' sections are skipped in the loop, but stand here too so that they can be
  // suggested for a misspelt name.
  auto known = others;
  for (auto& record : Records()) known.push_back(record.section);
  for (auto& [name, section] : file.Sections()) {
    if (std::ranges::find(others, name) != others.end()) continue;
    if (std::ranges::find(known, name) != known.end()) {
      std::ranges::move(MistakesIn(section), std::back_inserter(mistakes));
      continue;
    }
    // A name that failed the exact comparison may still pass this looser one; the message then
    // adds the known spelling.
    auto meant = std::ranges::find_if(known, [&](auto& other) { return base::SameLetters(other, name); });
    mistakes.push_back(fmt::format("there is no section [{}]{}", name,
                                   meant == known.end() ? "" : ", but [" + *meant + "]"));
  }
  return mistakes;
}

std::vector<std::string> Settings::MistakesIn(const std::string& section) {
  auto* found = File().Sections().Find(section);
  // A section that the file lacks is no mistake, as its settings keep their defaults.
  return found ? MistakesIn(*found) : std::vector<std::string>();
}

std::vector<std::string> Settings::MistakesIn(const Plist::いに::VR& section) {
  std::vector<std::string> mistakes;
  for (auto& [key, text] : section.Values) {
    auto verdict = Verdict::Unknown;
    // Several modules may share a section.
    for (auto& record : Records()) {
      // Relies on the order Unknown, Misfit, Good: if one module doesn't know a key (0) and
      // another can read it (2), the verdict is 2 and nothing is reported.
      if (record.section == section.Name) verdict = std::max(verdict, record.judge(key, text));
    }
    if (verdict == Verdict::Unknown)
      mistakes.push_back(fmt::format("[{}] has no setting {}", section.Name, key));
    if (verdict == Verdict::Misfit)
      mistakes.push_back(fmt::format("{} in [{}] can't be \"{}\"", key, section.Name, text));
  }
  return mistakes;
}

void Settings::Tell(const std::vector<std::string>& mistakes) {
  for (auto& mistake : mistakes) {
    std::fprintf(stderr, "vorn.ini: %s\n", mistake.c_str());
    base::Log::Warn("vorn.ini: " + mistake);
  }
}

}
