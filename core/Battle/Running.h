#pragma once

namespace Battle {

// The way in for screens: like a pointer to that part of the battle that is shown, and null outside a battle.
// The rules never use it, so any number of battles can run beside it.
template <class Part> class Running {
public:
  Part* get() const;
  Part* operator->() const { return get(); }
  Part& operator*() const { return *get(); }
  explicit operator bool() const { return get(); }
};

}
