#pragma once

// What comes from the keyboard, by itself or through an input method: the program of the desktop that makes
// Japanese of the letters that are typed. The input method gets each key first. A key that it takes, such as
// the Enter that confirms a word, means nothing here.

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Draw/WindowEvent.h"

union SDL_Event;
struct SDL_KeyboardEvent;
struct SDL_Rect;
struct SDL_SysWMEvent;

namespace engine {

class Typing {
public:
  // Once the window is open.
  void Open();
  // Texts come only in between. Plain letters and digits are read from the keys, past the input method: it
  // would show a password, and learn it.
  void Start(bool isPlain);
  void Stop();
  // What is typed appears there: in units of the desktop's pointer, from the window's upper left corner.
  void Place(const SDL_Rect& place);

  // Adds what an event means to `events`. False when it has nothing to do with typing.
  bool Read(const SDL_Event& event, std::vector<WindowEvent>& events);

private:
  struct Press {
    // As SDL names the key, and SDL's milliseconds.
    int32_t code = 0;
    uint32_t time = 0;
    // What it means once it is given back.
    std::optional<WindowEvent> event;
  };

  void ReadPress(const SDL_KeyboardEvent& key, std::vector<WindowEvent>& events);
  void ReadDisplay(const SDL_SysWMEvent& event, std::vector<WindowEvent>& events);
  bool GiveBack(int32_t code, std::vector<WindowEvent>& events);
  bool IsLate(std::string_view text, uint32_t time);

  bool isPlain_ = false;
  // What the input method shows now, and what it still showed when the typing stopped.
  base::Text composed_;
  std::string late_;
  uint32_t startedAt_ = 0;
  // See ReadDisplay: what an input method may give back, and the letter of a press that the display tells of
  // right before SDL reports it.
  std::vector<Press> asked_;
  std::optional<char> told_;
  // The key whose press an input method has taken, until it is released, by the display's number; 0 for none.
  // Whether the press that the display has told of last is a repetition of it.
  uint32_t taken_ = 0;
  bool isTakenHeld_ = false;
  bool hearsOfPresses_ = false;
};

}
