#pragma once

// What dialogs need of the desktop. Tests put one of their own in its place, which answers without a player.

#include <cstdint>
#include <memory>
#include <string>

namespace native {

// A bar that fills up. It goes with the object.
class ProgressWindow {
public:
  virtual ~ProgressWindow() = default;
  // `part` runs from 0 to 1.
  virtual void Draw(const std::string& title, const std::string& text, double part) = 0;
  // Whether the player has asked for it to close since the last call.
  virtual bool TakeCloseRequest() = 0;
};

class Desktop {
public:
  virtual ~Desktop() = default;

  // Returns when the player has closed the message; false when it can't be shown.
  virtual bool ShowMessage(const std::string& title, const std::string& text) = 0;
  // Null when there is no display.
  virtual std::unique_ptr<ProgressWindow> OpenProgress(int32_t width, int32_t height) = 0;
  // Takes in what has happened to the windows, and rests for so many milliseconds.
  virtual void Pump(int32_t duration) = 0;
  virtual void Beep() = 0;

  static Desktop& Current();
  // Null brings the real one back.
  static void Use(Desktop* desktop);
};

}
