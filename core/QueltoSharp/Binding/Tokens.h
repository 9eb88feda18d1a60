#pragma once

// The library hands a context value back with every callback. It is a token, not an address: it leads to the
// object only while that lives, and whoever found it keeps it alive for the length of the call.

#include <cstdint>
#include <memory>
#include <mutex>
#include <unordered_map>

namespace QueltoSharp {

template <class T> class Tokens {
public:
  static void* Add(const std::shared_ptr<T>& object) {
    auto& all = All();
    std::lock_guard hold(all.lock);
    all.objects.emplace(++all.last, object);
    return reinterpret_cast<void*>(all.last);
  }
  static std::shared_ptr<T> Find(void* token) {
    auto& all = All();
    std::lock_guard hold(all.lock);
    auto place = all.objects.find(reinterpret_cast<uintptr_t>(token));
    return place == all.objects.end() ? nullptr : place->second.lock();
  }
  static void Remove(void* token) {
    auto& all = All();
    std::lock_guard hold(all.lock);
    all.objects.erase(reinterpret_cast<uintptr_t>(token));
  }

private:
  struct Table {
    std::mutex lock;
    std::unordered_map<uintptr_t, std::weak_ptr<T>> objects;
    uintptr_t last = 0;
  };
  // Never destroyed: callbacks may come while the program ends.
  static Table& All() {
    static auto& all = *new Table;
    return all;
  }
};

}
