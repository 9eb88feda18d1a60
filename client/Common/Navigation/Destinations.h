#pragma once

// Where a control can lead beyond its own family of scenes. Families don't know one another, so such a place
// has a name: a scene is there when its depth is registered, a dialog or a screen of the circles' layer when
// its module has registered how it opens.
//
//   Destinations::Register("Oshirase", [](auto&) { Oshirase::CallOshiraseInfo(); });
//
// Controls that lead to what the program doesn't have carry a Lock.

#include <functional>
#include <string>

#include "base/Any.h"

namespace Vorn {

class Destinations {
public:
  // Gets what the control is about, such as the circle of its row.
  using Opener = std::function<void(const base::Any& subject)>;

  // Null takes the name back.
  static void Register(const std::string& name, Opener opener);
  // As a scene or by an opener.
  static bool Exists(const std::string& name);
  // Nothing happens for a name without an opener.
  static void Open(const std::string& name, const base::Any& subject = {});
};

}
