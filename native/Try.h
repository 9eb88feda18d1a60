#pragma once

// Nothing may be thrown out of an entry, since its caller was not built with this library. An entry does its
// work in here and answers with its failure value when memory or anything else runs out.

#include <utility>

namespace native {

template <class Result, class Work> Result Try(Result failure, Work&& work) noexcept {
  try {
    return std::forward<Work>(work)();
  } catch (...) {
    return failure;
  }
}

}
