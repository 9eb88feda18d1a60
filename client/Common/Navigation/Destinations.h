#pragma once

// Opens dialogs and overlay screens of another scene family by name, since families don't include one
// another. The module that owns such a dialog or screen registers a function that opens it. Scenes are
// reached through ToSceneController.
//
//   Destinations::Register("Oshirase", [](auto&) { Oshirase::CallOshiraseInfo(); });

#include <functional>
#include <string>

#include "base/Any.h"

namespace Vorn {

class Destinations {
public:
  // `subject` is what the dialog or screen is about, such as a circle.
  using Opener = std::function<void(const base::Any& subject)>;

  // A null opener removes the name.
  static void Register(const std::string& name, Opener opener);
  // A name without an opener is logged as a mistake.
  static void Open(const std::string& name, const base::Any& subject = {});
};

}
