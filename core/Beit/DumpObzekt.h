#pragma once

// One stored value with the tag under which it was found, for whoever looks into records without their class.

#include <memory>

#include "core/Beit/BeitValue.h"

namespace BeitLeader {

struct DumpObzekt {
  // A collection answers for itself.
  static std::shared_ptr<DumpObzekt> Of(::BeitLeader::Tag tag, BeitValue value);

  ::BeitLeader::Tag Tag{};
  // The readers leave it at 0; the value knows its own.
  ::BeitLeader::TypeKey TypeKey{};
  BeitValue Value;
};

}
