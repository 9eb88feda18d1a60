#pragma once

#include "base/Text.h"

namespace Vorn {

// The texts that every player must be able to read: the terms of service, the privacy policy, and the
// licences of the libraries in the game. Whoever runs the game writes them.
class ExplanationOfTerms {
public:
  static const base::Text TeamOfService, PrivacyPolicy, RightNotation;
};

}
