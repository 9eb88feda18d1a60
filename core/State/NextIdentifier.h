#pragma once

// The identifier by which this device asks for its next account, a new one or one that is taken over. The
// server may do as it is asked while its answer is lost, or the program dies before it has written the answer
// down. So the identifier lies on the disk before it is sent, and every further attempt sends the same one:
// the server knows it again, and answers as it did the first time.

#include "base/Text.h"

namespace Vorn {

class NextIdentifier {
public:
  // A random UUID that nobody can guess, since it opens the account. Throws when it can't be kept.
  static base::Text Get();
  // Once the account's file holds it, the next account needs another.
  static void ForgetIfUsed();
};

}
