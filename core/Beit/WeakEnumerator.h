#pragma once

// A loop that asks for its next item when it gets there.

#include <cstddef>
#include <functional>
#include <iterator>
#include <optional>
#include <utility>

#include "core/Beit/BeitFormat.h"

namespace BeitLeader {

template <class T> class WeakEnumerator {
public:
  struct Iterator {
    using value_type = T;
    using difference_type = std::ptrdiff_t;

    WeakEnumerator* loop;

    T& operator*() const { return *loop->current_; }
    Iterator& operator++() { return loop->MoveNext(), *this; }
    void operator++(int) { loop->MoveNext(); }
    bool operator==(std::default_sentinel_t) const { return !loop->current_; }
  };

  explicit WeakEnumerator(std::function<std::optional<T>()> next, std::function<void()> reset = nullptr)
      : next_(std::move(next)), reset_(std::move(reset)) {}

  Iterator begin() { return MoveNext(), Iterator{this}; }
  std::default_sentinel_t end() const { return {}; }

  // The next loop begins at the first item. Fails where the items' source knows no way back.
  void Reset() {
    if (!reset_) throw BeitError("Resetできない");
    reset_();
    current_.reset();
  }

private:
  void MoveNext() { current_ = next_(); }

  std::function<std::optional<T>()> next_;
  std::function<void()> reset_;
  std::optional<T> current_;
};

}
