#pragma once

// For what a language changes beyond captions: pictures with words, widths, the order of parts. On the
// topmost object of a tree it is told when that tree's captions have been written. As with a button, a
// template can name an operation instead of code that listens:
//
//   Shop
//     + ロゲールカスタマイザー calls=FitTabs

#include <string>

#include "base/Event.h"
#include "engine/Controls/Button.h"

namespace Vorn {

// "Locale customiser"
class ロゲールカスタマイザー : public engine::Component {
public:
  std::string calls;
  FIELDS(calls)

  base::Event<> OnChangeLocale;

  // Tells the listeners, then calls the operation.
  void Raise() {
    OnChangeLocale();
    if (!IsDestroyed() && !calls.empty()) engine::CallUpwards(Owner(), calls);
  }
};

}
