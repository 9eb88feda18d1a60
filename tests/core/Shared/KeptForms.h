#pragma once

// Compares forms with a list that is kept beside the tests. Peers of another version and files that players
// have must stay readable:
//
//   a method, or a shelf        stays exactly as it is
//   a record, a union's kinds   may grow at the end, since positions are what counts there
//   an enumeration              may get further names, wherever they stand; each keeps its number
//
// Whatever is new, or has grown, has to be entered in the list. The failure tells the lines.

#include <map>
#include <sstream>
#include <string>

#include <gtest/gtest.h>

#include "base/Home.h"
#include "core/Shared/Forms.h"

namespace VORN {

using FormLines = std::map<std::string, std::string>;

inline FormLines ReadForms(const std::string& file) {
  FormLines lines;
  std::istringstream text(base::ReadFile(file));
  for (std::string name, form; std::getline(text, name, ':') && std::getline(text, form);) lines[name] = form;
  return lines;
}

inline bool IsReadable(const std::string& name, const std::string& kept, const std::string& now) {
  if (!name.starts_with("enum ")) return now.starts_with(kept);
  std::istringstream values(kept);
  for (std::string value; std::getline(values, value, ',');) {
    if (now.find(value + ",") == now.npos) return false;
  }
  return true;
}

inline void ExpectKept(FormLines lines, const std::string& file) {
  for (auto& [name, form] : ReadForms(file)) {
    auto now = lines.find(name);
    if (now == lines.end() || !IsReadable(name, form, now->second)) {
      ADD_FAILURE() << "Other versions, and files that players have, go by this line of " << file << ":\n"
                    << name << ":" << form << "\nNow they are read wrongly, or not at all.";
    } else if (now->second != form) {
      continue;
    }
    lines.erase(name);
  }
  std::string missing;
  for (auto& [name, form] : lines) missing += name + ":" + form + "\n";
  EXPECT_TRUE(missing.empty()) << "Enter in " << file << ", in place of older lines of the same names:\n"
                               << missing;
}

}
