#pragma once

#include <string>

#include "base/Text.h"

namespace Vorn {

// A few values by name that older versions kept apart from the save files, in "preferences.ini" of the home
// folder. Each change is written at once; a value that can't be written lasts for this run.
class Preferences {
public:
  // Absent when there is none.
  static base::Text Get(const std::string& key);
  static void Set(const std::string& key, const base::Text& value);
  static void Delete(const std::string& key);
};

}
