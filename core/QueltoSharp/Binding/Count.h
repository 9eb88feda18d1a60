#pragma once

#include <cstdint>
#include <iterator>

namespace QueltoSharp {

// The length of a run of bytes as the library takes it. More than it can count becomes −1, which every entry
// refuses with its own failure.
int32_t CountOf(const auto& bytes) { return std::size(bytes) > INT32_MAX ? -1 : int32_t(std::size(bytes)); }

}
