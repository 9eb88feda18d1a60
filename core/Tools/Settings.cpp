#include "core/Tools/Settings.h"

#include <algorithm>

#include <fmt/format.h>

#include "base/Home.h"

namespace Vorn {

const Plist::いに& Settings::File() {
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
  static std::vector<Record> records;
  return records;
}

bool Settings::Know(Record record) {
  Records().push_back(std::move(record));
  return true;
}

std::vector<std::string> Settings::Mistakes(const std::vector<std::string>& others) {
  return Mistakes(Plist::いに(base::Home::Path("vorn.ini")), others);
}

std::vector<std::string> Settings::Mistakes(const Plist::いに& source,
                                            const std::vector<std::string>& others) {
  std::vector<std::string> mistakes;
  auto file = source;
  try {
    file.Load();
  } catch (const Plist::いに::BrokenFile& fault) {
    mistakes.push_back(fault.Reason + "; it and all that follows is ignored");
  } catch (const std::exception& error) {
    mistakes.push_back(error.what());
  }
  for (auto& [name, section] : file.Sections()) {
    if (std::ranges::find(others, name) != others.end()) continue;
    bool isKnown = std::ranges::any_of(Records(), [&](auto& record) { return record.section == name; });
    if (!isKnown) {
      auto meant = std::ranges::find_if(
          Records(), [&](auto& record) { return base::SameLetters(record.section, name); });
      mistakes.push_back(fmt::format("there is no section [{}]{}", name,
                                     meant == Records().end() ? "" : ", but [" + meant->section + "]"));
      continue;
    }
    for (auto& [key, text] : section.Values) {
      auto verdict = Verdict::Unknown;
      // Several modules may share a section.
      for (auto& record : Records()) {
        if (record.section == name) verdict = std::max(verdict, record.judge(key, text));
      }
      if (verdict == Verdict::Unknown) mistakes.push_back(fmt::format("[{}] has no setting {}", name, key));
      if (verdict == Verdict::Misfit) {
        mistakes.push_back(fmt::format("{} in [{}] can't be \"{}\"", key, name, text));
      }
    }
  }
  return mistakes;
}

}
