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
#include "core/QueltoSharp/Binding/Stub.h"
#include "core/QueltoSharp/Binding/Tokens.h"

namespace QueltoSharp {

template <class Event> class NativeDialog {
  struct Listeners {
    base::Event<Event> event;
    std::exception_ptr failure;

    void Rethrow() {
      if (failure) std::rethrow_exception(std::exchange(failure, nullptr));
    }
  };
  // Before DialogEvent, which lies in it.
  std::shared_ptr<Listeners> listeners_ = std::make_shared<Listeners>();

public:
  NativeDialog(const NativeDialog&) = delete;

  // A listener may destroy or delete the dialog. What it throws comes out of the dialog's call that it ran
  // in, or else of the next one.
  base::Event<Event>& DialogEvent = listeners_->event;

  void Destroy() {
    if (auto* obzekt = std::exchange(obzekt_, nullptr)) destroy_(obzekt);
    Tokens<Listeners>::Remove(std::exchange(context_, nullptr));
  }
  void Dispose() { Destroy(); }

protected:
  explicit NativeDialog(Stub<void(native::Dialog*)>& destroy) : destroy_(destroy) {}
  ~NativeDialog() { Dispose(); }

  // In place of the dialog that it had.
  void Open(auto& create, void* instance, void* parent, const base::Text& caption, int32_t width,
            int32_t height) {
    Destroy();
    std::u16string text = base::ToUtf16(caption);
    native::ZQ_W32_DIALOGPARAM parameters{caption.IsNull() ? nullptr : text.c_str(), width, height};
    auto listeners = listeners_;
    auto& destroy = destroy_;
    void* context = context_ = Tokens<Listeners>::Add(listeners);
    auto* obzekt = create(instance, parent, &parameters, Callback, context);
    // The first event comes before the handle does, and its listener may have wanted the dialog gone.
    if (Tokens<Listeners>::Find(context)) {
      obzekt_ = obzekt;
    } else {
      destroy(obzekt);
    }
    listeners->Rethrow();
  }

  auto Call(auto& entry, auto... arguments) {
    auto listeners = listeners_;
    if constexpr (std::is_void_v<decltype(entry(obzekt_, arguments...))>) {
      entry(obzekt_, arguments...);
      listeners->Rethrow();
    } else {
      auto result = entry(obzekt_, arguments...);
      listeners->Rethrow();
      return result;
    }
  }
  void SendText(auto& entry, const base::Text& text) {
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
      if (!listeners->failure) listeners->failure = std::current_exception();
    }
  }

  Stub<void(native::Dialog*)>& destroy_;
  native::Dialog* obzekt_ = nullptr;
  void* context_ = nullptr;
};

}
