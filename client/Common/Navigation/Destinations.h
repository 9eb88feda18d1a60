#pragma once

// Dialogs and overlay screens that other families open. Families don't know one another, so such a place has
// a name, under which its module registers how it opens. Scenes are reached through ToSceneController.
//
//   Destinations::Register("Oshirase", [](auto&) { Oshirase::CallOshiraseInfo(); });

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
  // A name without an opener is logged as a mistake.
  static void Open(const std::string& name, const base::Any& subject = {});
};

}
