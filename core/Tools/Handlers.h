#pragma once

// A list of handlers that any thread may change while another one calls it: a call goes to those that were in
// the list when it began, in the order in which they came.

#include <algorithm>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

namespace ツール {

template <class Signature> class Handlers;
template <class Result, class... Args> class Handlers<Result(Args...)> {
public:
  using Function = std::function<Result(Args...)>;
  using Token = uint64_t;

  Token Add(Function function) {
    std::lock_guard lock(mutex_);
    auto longer = std::make_shared<List>(*list_);
    longer->emplace_back(++last_, std::move(function));
    list_ = std::move(longer);
    return last_;
  }
  void Remove(Token token) {
    std::lock_guard lock(mutex_);
    auto shorter = std::make_shared<List>(*list_);
    std::erase_if(*shorter, [&](auto& entry) { return entry.first == token; });
    list_ = std::move(shorter);
  }
  bool Empty() const { return Get()->empty(); }

  // The last handler's answer, or a default one without any.
  Result operator()(Args... args) const {
    auto list = Get();
    if constexpr (std::is_void_v<Result>) {
      for (auto& [token, function] : *list) function(args...);
    } else {
      Result result{};
      for (auto& [token, function] : *list) result = function(args...);
      return result;
    }
  }

private:
  using List = std::vector<std::pair<Token, Function>>;

  std::shared_ptr<const List> Get() const {
    std::lock_guard lock(mutex_);
    return list_;
  }

  mutable std::mutex mutex_;
  std::shared_ptr<const List> list_ = std::make_shared<List>();
  Token last_ = 0;
};

}
