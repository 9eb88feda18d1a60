#pragma once

// The small padlock on a control whose destination the program doesn't have. The control keeps its place and
// its colours, but neither sinks nor clicks. Once the destination exists the lock is never seen, and no
// template has to change:
//
//   Cards from=bars/tab
//     + Button calls=ToCharacter
//     Lock from=parts/lock
//       + Lock until=CardList

#include <string>

#include "engine/Core/Object.h"

namespace Vorn {

class Lock : public engine::Component {
public:
  // A name of Destinations. Empty for a control that waits for nothing.
  std::string until;
  FIELDS(until)

  void OnCreated() override { SetUntil(until); }

  // For controls whose destination only the code knows.
  void SetUntil(std::string destination);
};

}
