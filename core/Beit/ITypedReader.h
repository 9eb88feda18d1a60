#pragma once

// The readers whose record names the type of what they hold: those of arrays, lists and dictionaries, and
// that of an object's members. It has no operations; templates use it to accept only such readers.

#include <concepts>

#include "core/Beit/ClassReader.h"
#include "core/Beit/ItemReaders.h"

namespace BeitLeader {

template <class Reader>
concept ITypedReader = std::derived_from<Reader, ItemReader> || std::derived_from<Reader, ClassReader>;

}
