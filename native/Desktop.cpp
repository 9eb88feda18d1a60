/*
 * Shows messages and progress bars through SDL, unless a replacement has been set, which
 * Desktop::Current looks up at each call. A progress window holds SDL's video part for as long as
 * it lives. A click on its close button reaches Watch while events are pumped and waits in a flag
 * until TakeCloseRequest fetches it.
 */
#include "native/Desktop.h"

#include <SDL.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <utility>

namespace native {
namespace {

class SdlProgress : public ProgressWindow {
public:
  SdlProgress(int32_t width, int32_t height) {
    // SDL counts these calls, so each successful one needs its own quit, and other users of the
    // video part are not disturbed.
    hasVideo_ = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    if (!hasVideo_) return;
    window_ = SDL_CreateWindow("", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, 0);
    SDL_AddEventWatch(Watch, this);
  }
  ~SdlProgress() override {
    if (!hasVideo_) return;
    // The watch goes first, since it reads the window through this object.
    SDL_DelEventWatch(Watch, this);
    if (window_) SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }
  bool IsOpen() const { return window_; }

  // The library has no letters of its own, so the text stands in the window's title.
  void Draw(const std::string& title, const std::string& text, double part) override {
    SDL_SetWindowTitle(window_, (text.empty() ? title : title + " - " + text).c_str());
    auto* surface = SDL_GetWindowSurface(window_);
    if (!surface) return;
    constexpr int Margin = 24, Thickness = 16;
    // A window of 400 by 100 gets a bar at (24, 42), 352 wide; a part of 0.25 fills 88 of them.
    SDL_Rect bar{Margin, (surface->h - Thickness) / 2, std::max(surface->w - 2 * Margin, 0), Thickness};
    SDL_FillRect(surface, nullptr, SDL_MapRGB(surface->format, 32, 32, 40));
    SDL_FillRect(surface, &bar, SDL_MapRGB(surface->format, 72, 72, 84));
    bar.w = int(bar.w * part);
    SDL_FillRect(surface, &bar, SDL_MapRGB(surface->format, 230, 230, 236));
    SDL_UpdateWindowSurface(window_);
  }
  // Reads and clears in one step, so a request that comes in between isn't lost.
  bool TakeCloseRequest() override { return isAsked_.exchange(false); }

private:
  // Only looks on: the events stay in the queue for whoever else runs windows.
  static int Watch(void* self, SDL_Event* event) {
    auto& progress = *static_cast<SdlProgress*>(self);
    if (event->type == SDL_WINDOWEVENT && event->window.event == SDL_WINDOWEVENT_CLOSE &&
        event->window.windowID == SDL_GetWindowID(progress.window_)) {
      progress.isAsked_ = true;
    }
    return 0;
  }

  SDL_Window* window_ = nullptr;
  // Atomic because SDL may call a watch on whichever thread adds the event.
  std::atomic<bool> isAsked_ = false;
  bool hasVideo_;
};

class SdlDesktop : public Desktop {
public:
  bool ShowMessage(const std::string& title, const std::string& text) override {
    return SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), text.c_str(), nullptr) == 0;
  }
  std::unique_ptr<ProgressWindow> OpenProgress(int32_t width, int32_t height) override {
    auto window = std::make_unique<SdlProgress>(width, height);
    // An object without a window is destroyed on return, which also gives the video part back.
    return window->IsOpen() ? std::move(window) : nullptr;
  }
  void Pump(int32_t duration) override {
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_PumpEvents();
    // A negative duration would become a wait of weeks once cast to unsigned.
    SDL_Delay(uint32_t(std::max(duration, 0)));
  }
  // The terminal's bell.
  void Beep() override { std::fputc('\a', stderr); }
};

// Not owned: it has to live until Use is called with something else.
Desktop* replacement = nullptr;

}

Desktop& Desktop::Current() {
  static SdlDesktop real;
  return replacement ? *replacement : real;
}
void Desktop::Use(Desktop* desktop) { replacement = desktop; }

}
