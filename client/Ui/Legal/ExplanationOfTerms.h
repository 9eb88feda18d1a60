#pragma once

#include "base/Text.h"

namespace Vorn {

// The texts that every player must be able to read: terms of service, privacy policy, and whose work the game
// stands on. Whoever runs the game writes them.
class ExplanationOfTerms {
public:
  static const base::Text TeamOfService, PrivacyPolicy, RightNotation;
};

}
