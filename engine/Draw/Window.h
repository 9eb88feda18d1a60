#pragma once

// The window on the desktop, or one that nobody sees but that draws the same. There is one at a time; it
// comes before the first picture and goes after the last. Main thread only.

#include <stdexcept>
#include <string>
#include <vector>

#include "base/Enum.h"
#include "base/Text.h"
#include "engine/Core/Vectors.h"

struct SDL_Window;

namespace engine {

struct Pixels;

// Keys that mean something beyond the letter that they type.
ENUM(Key, Other, Escape, Enter, Tab, Backspace, Delete, Left, Right, Up, Down, Home, End, Space, A, C, V, X,
     Z)

// Something that happened to the window, as it came. Places are in pixels from the lower left corner.
struct WindowEvent {
  MEMBER_ENUM(Kind, PointerMove, PointerDown, PointerUp, Wheel, TouchDown, TouchMove, TouchUp, KeyDown, KeyUp,
              Text, Composition, Focus, Blur, Pause, Resume, Resize, Quit)
  Kind kind = Kind::PointerMove;
  Vec2 place{0, 0};
  // Wheel: lines to the right and up.
  Vec2 lines{0, 0};
  // The mouse button from 1 (left) on, or the finger.
  int64_t pointer = 0;
  Key key = Key::Other;
  bool shift = false, control = false;
  // PointerDown: how often it was pressed in a row at this place.
  int clicks = 1;
  // Text: what was typed. Composition: what the Japanese input shows until it is confirmed, the caret's place
  // in it and the length of the part being converted, both in characters; empty when it was given up.
  base::Text text;
  int caret = 0, selected = 0;
};

// What keeps the game from showing itself, as one sentence for the player.
struct WindowError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

struct WindowOptions {
  std::string title = "Vorn";
  // The size without a display. On a desktop the window takes this shape and the height that fits.
  int width = 1080, height = 1920;
  bool headless = false;
};

class Window {
public:
  // Throws WindowError.
  explicit Window(const WindowOptions& options = {});
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  // In pixels.
  Vec2 Size() const { return size_; }
  bool IsHeadless() const { return headless_; }
  // False while it is minimised or hidden.
  bool IsSeen() const;

  // The picture that stands for the program in the taskbar.
  void SetIcon(const Pixels& icon);

  // What happened since the last call.
  std::vector<WindowEvent> TakeEvents();
  // Adds an event as if the player had caused it, for plays and tests.
  void Push(WindowEvent event) { events_.push_back(std::move(event)); }
  // Shows what has been drawn.
  void Show();
  // How long a frame lasts on this screen: Loop::FrameSeconds, or a trifle more where every picture then
  // stands for the same number of refreshes.
  double FrameSeconds() const { return frameSeconds_; }
  // Sleeps, but takes in what the player does meanwhile: accents are lost when their keys wait for a whole
  // frame.
  void Wait(double seconds);

  // Text events come only in between. `field` is where the conversion's list may open.
  void StartTyping(Rect field);
  void StopTyping();

private:
  void Open(const WindowOptions& options);
  void Measure();
  void FollowScreen();
  void Read();

  SDL_Window* window_ = nullptr;
  void* context_ = nullptr;
  std::vector<WindowEvent> events_;
  Vec2 size_{0, 0};
  // Pixels in one unit of the desktop's pointer.
  Vec2 density_{1, 1};
  double frameSeconds_;
  bool headless_;
};

}
