#pragma once

// The identifier by which this device asks for its next account. The server may do as it is asked while its
// answer is lost, or the program dies before it has written the answer down. So the identifier lies on the
// disk before it is sent, and every further attempt sends the same one: the server knows it again, and
// answers as it did the first time.
//
// Each account that is taken over has one of its own. A new account that is made in between uses up only the
// one of new accounts.

#include "base/Text.h"

namespace Vorn {

class NextIdentifier {
public:
  // Random UUIDs that nobody can guess, since they open the account. Both throw when it can't be kept.
  static base::Text OfNewAccount();
  static base::Text OfTakeover(uint64_t code);
  // The one that a takeover of that account has sent before, while the account's file doesn't hold it. Absent
  // when there is none.
  static base::Text OfMissedTakeover(uint64_t code);
  // Once the account's file holds it, the next account needs another.
  static void ForgetIfUsed();
};

}
