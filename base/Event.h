#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

namespace base {

// Whoever listens for longer than a call hands out its lifeline: when it goes, so do its listeners.
using Lifeline = std::weak_ptr<const void>;

// A list of listeners, called in the order in which they came. It may be changed while it runs: a listener
// added meanwhile waits for the next call, a removed one is not called any more. Events belong to one thread.
template <class... Args> class Event {
public:
  using Function = std::function<void(Args...)>;
  using Token = uint64_t;

  Token Add(Function function) { return AddEntry({0, nullptr, std::move(function), {}, false}); }
  // The listener falls with its owner.
  Token Add(Lifeline owner, Function function) {
    return AddEntry({0, nullptr, std::move(function), std::move(owner), true});
  }
  // Once per key: a second listener under the same key changes nothing.
  Token AddOnce(const void* key, Lifeline owner, Function function) {
    for (auto& entry : *entries_) {
      if (entry.Lives() && entry.key == key) return entry.token;
    }
    return AddEntry({0, key, std::move(function), std::move(owner), true});
  }
  void Remove(Token token) {
    for (auto& entry : *entries_) {
      if (entry.token == token) entry.token = 0;
    }
    Sweep();
  }
  void Clear() {
    for (auto& entry : *entries_) entry.token = 0;
    Sweep();
  }
  bool Empty() const {
    return std::none_of(entries_->begin(), entries_->end(), [](const Entry& entry) { return entry.Lives(); });
  }

  void operator()(Args... args) const {
    // The event may die in a listener's hands; the list outlives the call.
    auto entries = entries_;
    auto running = running_;
    ++*running;
    struct End {
      int& running;
      ~End() { --running; }
    } end{*running};
    std::size_t count = entries->size();
    for (std::size_t i = 0; i < count; ++i) {
      if (!(*entries)[i].Lives()) continue;
      auto function = (*entries)[i].function;
      (*function)(args...);
    }
  }

private:
  struct Entry {
    Token token;
    const void* key;
    std::shared_ptr<Function> function;
    Lifeline owner;
    bool owned;

    Entry(Token token, const void* key, Function function, Lifeline owner, bool owned)
        : token(token), key(key), function(std::make_shared<Function>(std::move(function))),
          owner(std::move(owner)), owned(owned) {}
    bool Lives() const { return token && !(owned && owner.expired()); }
  };

  Token AddEntry(Entry entry) {
    Sweep();
    entry.token = ++last_;
    entries_->push_back(std::move(entry));
    return last_;
  }
  void Sweep() {
    if (*running_) return;
    std::erase_if(*entries_, [](const Entry& entry) { return !entry.Lives(); });
  }

  std::shared_ptr<std::vector<Entry>> entries_ = std::make_shared<std::vector<Entry>>();
  std::shared_ptr<int> running_ = std::make_shared<int>(0);
  Token last_ = 0;
};

}
