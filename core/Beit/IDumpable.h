#pragma once

#include <memory>

namespace BeitLeader {

struct DumpObzekt;

// A reader that a dump may meet. A dump shows single values and doesn't descend, so the readers of objects
// and collections answer null.
class IDumpable {
public:
  virtual ~IDumpable() = default;
  virtual std::shared_ptr<DumpObzekt> Dump() const = 0;
};

}
