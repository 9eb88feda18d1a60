#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/Draw/Mesh.h"

namespace Vorn {

template <class T> using ManualReleasePoolDelegaty = std::function<void(T&)>;

// Objects that are borrowed and given back by hand. Main thread only.
template <class T> class ManualReleasePool {
public:
  ManualReleasePool(ManualReleasePoolDelegaty<T> actionOnGet, ManualReleasePoolDelegaty<T> actionOnRelease)
      : retainDelegaty(std::move(actionOnGet)), releaseDelegaty(std::move(actionOnRelease)) {}

  std::unique_ptr<T> Retain() {
    std::unique_ptr<T> element;
    if (obzekt.empty()) {
      element = std::make_unique<T>();
      ++count_;
    } else {
      element = std::move(obzekt.back());
      obzekt.pop_back();
    }
    if (retainDelegaty) retainDelegaty(*element);
    return element;
  }
  void Release(std::unique_ptr<T> element) {
    if (releaseDelegaty) releaseDelegaty(*element);
    obzekt.push_back(std::move(element));
  }

  // All that the pool has made, those that wait in it, and those that are out.
  std::size_t Count() const { return count_; }
  std::size_t InactiveObzekts() const { return obzekt.size(); }
  std::size_t ActiveObzekts() const { return count_ - obzekt.size(); }

private:
  std::vector<std::unique_ptr<T>> obzekt;
  ManualReleasePoolDelegaty<T> retainDelegaty, releaseDelegaty;
  std::size_t count_ = 0;
};

// "Boss vertex": the vertex lists that mesh effects borrow for one rebuild.
class ﾎﾞｽﾊﾞーﾃｯｸｽ {
public:
  using Vertices = std::vector<engine::Vertex>;
  // "Delegate"
  using ﾃﾞﾘｹﾞーﾃｨー = ManualReleasePoolDelegaty<Vertices>;

  static inline ManualReleasePool<Vertices> pool{nullptr, [](Vertices& list) { list.clear(); }};

  // Borrows an empty list; gives it back.
  static std::unique_ptr<Vertices> 出現() { return pool.Retain(); }
  static void 撤退(std::unique_ptr<Vertices> list) { pool.Release(std::move(list)); }
  // Lends a list for the time of one call.
  static void 樹海(const ﾃﾞﾘｹﾞーﾃｨー& work) {
    auto list = 出現();
    work(*list);
    撤退(std::move(list));
  }
};

}
