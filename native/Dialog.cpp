#include <SDL.h>

#include <algorithm>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "native/Desktop.h"
#include "native/Try.h"
#include "native/api/Entries.h"

namespace native {
namespace {

// Both kinds of dialogs number their events alike.
constexpr int32_t Created = int32_t(MessageDialogEvent::CREATE), Closed = int32_t(MessageDialogEvent::CLOSE),
                  CloseAsked = int32_t(MessageDialogEvent::COMMAND_CLOSE);

std::string FromUtf16(const char16_t* text) {
  if (!text) return {};
  // With the zero at the end, which the result needs, too.
  size_t size = (std::char_traits<char16_t>::length(text) + 1) * sizeof *text;
  auto free = [](char* bytes) { SDL_free(bytes); };
  std::unique_ptr<char, decltype(free)> bytes(
      SDL_iconv_string("UTF-8", "UTF-16LE", reinterpret_cast<const char*>(text), size), free);
  return bytes ? bytes.get() : "";
}

}

// A listener may destroy the dialog that it hears from, so whoever works on one holds it.
class Dialog {
public:
  Dialog(const ZQ_W32_DIALOGPARAM& parameters, DialogProc callback, void* client)
      : title(FromUtf16(parameters.Caption)), width(parameters.Width), height(parameters.Height),
        callback_(callback), client_(client) {}

  static std::vector<std::shared_ptr<Dialog>>& All() {
    static auto& all = *new std::vector<std::shared_ptr<Dialog>>;
    return all;
  }
  // Null for a handle that is none any more, or whose dialog has been ended.
  static std::shared_ptr<Dialog> Find(Dialog* handle) {
    for (auto& dialog : All()) {
      if (dialog.get() == handle && !dialog->isEnded_) return dialog;
    }
    return nullptr;
  }

  void Raise(int32_t event) {
    if (callback_ && !isEnded_) callback_(event, client_);
  }
  void Draw() {
    double range = double(maximum) - minimum;
    double part = range > 0 ? std::clamp((double(value) - minimum) / range, 0.0, 1.0) : 0;
    if (window) window->Draw(title, text, part);
  }
  void Close() {
    if (!std::exchange(isShown, false)) return;
    window = nullptr;
    Raise(Closed);
  }
  // Nothing is seen or heard of it afterwards. The handle stays its owner's: if it went now, the next dialog
  // could get the same one.
  void End() {
    isEnded_ = true;
    window = nullptr;
  }

  std::string title, text;
  int32_t width, height;
  int32_t minimum = 0, maximum = 100, value = 0;
  bool canClose = true;
  bool isShown = false;
  std::unique_ptr<ProgressWindow> window;

private:
  DialogProc callback_;
  void* client_;
  bool isEnded_ = false;
};

namespace {

Dialog* Create(const ZQ_W32_DIALOGPARAM* parameters, DialogProc callback, void* client) {
  if (!parameters) return nullptr;
  return Try<Dialog*>(nullptr, [&] {
    auto dialog = std::make_shared<Dialog>(*parameters, callback, client);
    Dialog::All().push_back(dialog);
    dialog->Raise(Created);
    return dialog.get();
  });
}

void Destroy(Dialog* handle) {
  if (auto dialog = Dialog::Find(handle)) dialog->End();
  std::erase_if(Dialog::All(), [&](auto& dialog) { return dialog.get() == handle; });
}

void Close(Dialog* handle) {
  if (auto dialog = Dialog::Find(handle)) dialog->Close();
}

QLT_RESULT Change(Dialog* handle, auto&& change) {
  return Try(QLT_RESULT::FAILED, [&] {
    auto dialog = Dialog::Find(handle);
    if (!dialog) return QLT_RESULT::FAILED;
    change(*dialog);
    dialog->Draw();
    return QLT_RESULT::OK;
  });
}

}

// Every dialog starts what it needs itself.
void QltCommonDialogInit(void*) {}
void QltCommonDialogDispose(void*) {
  for (auto& dialog : Dialog::All()) dialog->End();
}

Dialog* QltMessageDialogCreate(void*, void*, ZQ_W32_DIALOGPARAM* parameters, DialogProc callback,
                               void* client) {
  return Create(parameters, callback, client);
}
void QltMessageDialogDestroy(Dialog* dialog) { Destroy(dialog); }
// Returns when the player has closed it.
QLT_RESULT QltMessageDialogShow(Dialog* handle) {
  return Try(QLT_RESULT::FAILED, [&] {
    auto dialog = Dialog::Find(handle);
    if (!dialog || !Desktop::Current().ShowMessage(dialog->title, dialog->text)) return QLT_RESULT::FAILED;
    dialog->isShown = true;
    dialog->Raise(CloseAsked);
    dialog->Close();
    return QLT_RESULT::OK;
  });
}
QLT_RESULT QltMessageDialogSetTitle(Dialog* dialog, const char16_t* text) {
  return Change(dialog, [&](Dialog& it) { it.title = FromUtf16(text); });
}
QLT_RESULT QltMessageDialogSetText(Dialog* dialog, const char16_t* text) {
  return Change(dialog, [&](Dialog& it) { it.text = FromUtf16(text); });
}
// Nothing runs while a message waits for the player, so only a listener who hears of the answer finds it
// shown.
void QltMessageDialogClose(Dialog* dialog) { Close(dialog); }

Dialog* QltProgressDialogCreate(void*, void*, ZQ_W32_DIALOGPARAM* parameters, DialogProc callback,
                                void* client) {
  return Create(parameters, callback, client);
}
void QltProgressDialogDestroy(Dialog* dialog) { Destroy(dialog); }
QLT_RESULT QltProgressDialogShow(Dialog* handle) {
  return Try(QLT_RESULT::FAILED, [&] {
    auto dialog = Dialog::Find(handle);
    if (!dialog) return QLT_RESULT::FAILED;
    if (!dialog->window) dialog->window = Desktop::Current().OpenProgress(dialog->width, dialog->height);
    dialog->isShown = dialog->window != nullptr;
    dialog->Draw();
    return dialog->isShown ? QLT_RESULT::OK : QLT_RESULT::FAILED;
  });
}
QLT_RESULT QltProgressDialogSetRange(Dialog* dialog, int32_t minimum, int32_t maximum) {
  return Change(dialog, [&](Dialog& it) { it.minimum = minimum, it.maximum = maximum; });
}
QLT_RESULT QltProgressDialogSetValue(Dialog* dialog, int32_t value) {
  return Change(dialog, [&](Dialog& it) { it.value = value; });
}
QLT_RESULT QltProgressDialogSetText(Dialog* dialog, const char16_t* text) {
  return Change(dialog, [&](Dialog& it) { it.text = FromUtf16(text); });
}
void QltProgressDialogSetCloseButtonState(Dialog* dialog, int32_t enable) {
  Change(dialog, [&](Dialog& it) { it.canClose = enable != 0; });
}
void QltProgressDialogClose(Dialog* dialog) { Close(dialog); }

// A progress dialog only tells that the player wants it closed; its owner decides.
void QltMassagePool_ProcessMassage(int32_t, int32_t duration) {
  Try(false, [&] {
    Desktop::Current().Pump(duration);
    auto all = Dialog::All();
    for (auto& dialog : all) {
      if (dialog->window && dialog->window->TakeCloseRequest() && dialog->canClose) dialog->Raise(CloseAsked);
    }
    return true;
  });
}
void QltMessageBeep(int32_t) { Desktop::Current().Beep(); }

}
