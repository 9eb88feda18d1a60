/*
 * Opens a native dialog, passes its handle to the library's entries and turns its events into
 * calls of DialogEvent. The library gets a token as context, by which Callback finds the
 * listeners. A derived class ends both handle and token by calling Forget with its own destroy
 * entry.
 */
#pragma once

// What the dialogs of the native library share: a handle, and the events that come back from it. `Event` is
// the dialog's enumeration of them.

#include <exception>
#include <memory>
#include <string>
#include <utility>

#include "base/Event.h"
#include "base/Text.h"
#include "base/Utf.h"
#include "core/QueltoSharp/Stub.h"
#include "core/QueltoSharp/Tokens.h"

namespace QueltoSharp {

template <class Event> class NativeDialog {
  // Shared, so that Callback holds a share of its own while the listeners run.
  struct Listeners {
    base::Event<Event> event;
    std::exception_ptr failure;
  };
  // Must stand before DialogEvent, which is bound to a member of it during construction.
  std::shared_ptr<Listeners> listeners_ = std::make_shared<Listeners>();
  void* context_ = nullptr;

public:
  NativeDialog() = default;
  NativeDialog(const NativeDialog&) = delete;

  // What a listener throws comes out of the dialog's next call.
  base::Event<Event>& DialogEvent = listeners_->event;

protected:
  ~NativeDialog() = default;

  void Open(auto& create, void* instance, void* parent, const base::Text& caption, int32_t width,
            int32_t height) {
    std::u16string text = base::ToUtf16(caption);
    native::ZQ_W32_DIALOGPARAM parameters{caption.IsNull() ? nullptr : text.c_str(), width, height};
    context_ = Tokens<Listeners>::Add(listeners_);
    obzekt_ = create(instance, parent, &parameters, Callback, context_);
    Rethrow();
  }
  void Forget(auto& destroy) {
    if (auto* obzekt = std::exchange(obzekt_, nullptr)) destroy(obzekt);
    if (auto* context = std::exchange(context_, nullptr)) Tokens<Listeners>::Remove(context);
  }

  auto Call(auto& entry, auto... arguments) {
    // A void result can't be kept in a variable while Rethrow runs, hence the two branches.
    if constexpr (std::is_void_v<decltype(entry(obzekt_, arguments...))>) {
      entry(obzekt_, arguments...);
      Rethrow();
    } else {
      auto result = entry(obzekt_, arguments...);
      Rethrow();
      return result;
    }
  }
  void SendText(auto& entry, const base::Text& text) {
    // Holds the UTF-16 units until the entry returns. A null text goes as a null pointer, an empty
    // one as an empty string.
    std::u16string units = base::ToUtf16(text);
    Call(entry, text.IsNull() ? nullptr : units.c_str());
  }

private:
  static void Callback(int32_t event, void* context) {
    auto listeners = Tokens<Listeners>::Find(context);
    if (!listeners) return;
    try {
      listeners->event(Event(event));
    } catch (...) {
      // An exception must not pass through native frames. If several events fail during one call,
      // the first failure is kept.
      if (!listeners->failure) listeners->failure = std::current_exception();
    }
  }
  void Rethrow() {
    // Cleared before it is thrown, so it comes out once.
    if (auto failure = std::exchange(listeners_->failure, nullptr)) std::rethrow_exception(failure);
  }

  native::Dialog* obzekt_ = nullptr;
};

}
