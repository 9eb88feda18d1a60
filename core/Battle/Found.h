#pragma once

#include <cstdint>
#include <string_view>

#include "base/Format.h"
#include "base/Log.h"

namespace Battle {

// Passes a row on. When there is none, it logs who has asked: the table names only itself, and nothing while
// it isn't filled.
template <class Row> const Row* Found(const Row* row, std::string_view reader, int64_t id) {
  if (!row) base::Log::Error(base::Format("{0}.Read id:{1} not found!", reader, id));
  return row;
}

}
