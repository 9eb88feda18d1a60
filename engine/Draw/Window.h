#pragma once

// The window on the desktop, or one that nobody sees but that draws the same. There is one at a time; it
// comes before the first picture and goes after the last. Main thread only.

#include <stdexcept>
#include <string>
#include <vector>

#include "engine/Draw/Typing.h"

struct SDL_Window;

namespace engine {

struct Pixels;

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

  // What is typed comes as texts from now on. See Typing for plain letters.
  void StartTyping(bool isPlain) { typing_.Start(isPlain); }
  void StopTyping() { typing_.Stop(); }
  // Where it appears. The input method's list of candidates opens beside it.
  void PlaceTyping(Rect place);

private:
  void Open(const WindowOptions& options);
  void Measure();
  void FollowScreen();
  void Read();

  SDL_Window* window_ = nullptr;
  void* context_ = nullptr;
  std::vector<WindowEvent> events_;
  Typing typing_;
  Vec2 size_{0, 0};
  // Pixels in one unit of the desktop's pointer.
  Vec2 density_{1, 1};
  double frameSeconds_;
  bool headless_;
};

}
