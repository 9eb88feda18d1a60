#include "engine/Draw/Typing.h"

#include <algorithm>
#include <string>

#include <SDL.h>
// These define names such as None and Status for whatever follows.
#include <SDL_syswm.h>
#include <X11/Xutil.h>

namespace engine {

namespace {

Key KeyOf(SDL_Keycode code) {
  switch (code) {
  case SDLK_ESCAPE:
  case SDLK_AC_BACK: return Key::Escape;
  case SDLK_RETURN:
  case SDLK_KP_ENTER: return Key::Enter;
  case SDLK_TAB: return Key::Tab;
  case SDLK_BACKSPACE: return Key::Backspace;
  case SDLK_DELETE: return Key::Delete;
  case SDLK_LEFT: return Key::Left;
  case SDLK_RIGHT: return Key::Right;
  case SDLK_UP: return Key::Up;
  case SDLK_DOWN: return Key::Down;
  case SDLK_HOME: return Key::Home;
  case SDLK_END: return Key::End;
  case SDLK_SPACE: return Key::Space;
  case SDLK_a: return Key::A;
  case SDLK_c: return Key::C;
  case SDLK_v: return Key::V;
  case SDLK_x: return Key::X;
  case SDLK_z: return Key::Z;
  default: return Key::Other;
  }
}

bool IsLetter(int code) {
  return (code >= '0' && code <= '9') || (code >= 'A' && code <= 'Z') || (code >= 'a' && code <= 'z');
}

// The letter or digit that a key types by itself, 0 for none. SDL names the keys of the upper row by their
// digits, whether these are typed with Shift or without.
char LetterOf(const SDL_Keysym& key) {
  if (key.mod & (KMOD_CTRL | KMOD_ALT | KMOD_GUI | KMOD_MODE)) return 0;
  if (key.sym == SDLK_KP_0) return '0';
  if (key.sym >= SDLK_KP_1 && key.sym <= SDLK_KP_9) return char('1' + (key.sym - SDLK_KP_1));
  if (!IsLetter(key.sym)) return 0;
  bool isCapital = bool(key.mod & KMOD_SHIFT) != bool(key.mod & KMOD_CAPS);
  return char(key.sym >= 'a' && isCapital ? key.sym - 'a' + 'A' : key.sym);
}

// The same exactly, as the display knows it: French keyboards type digits with Shift, others signs.
char LetterOf(XKeyEvent key) {
  char letter = 0;
  bool isCommand = key.state & (ControlMask | Mod1Mask | Mod4Mask);
  bool isOne = !isCommand && XLookupString(&key, &letter, 1, nullptr, nullptr) == 1;
  return isOne && IsLetter(letter) ? letter : 0;
}

// As SDL names that key, 0 when it has another name there.
SDL_Keycode CodeOf(XKeyEvent key) {
  return SDL_GetKeyFromName(key.display ? XKeysymToString(XLookupKeysym(&key, 0)) : nullptr);
}

}

void Typing::Open() {
  // See ReadDisplay.
  SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
  SDL_StopTextInput();
}

void Typing::Start(bool isPlain) {
  // Else the input method goes on with what it composes for another field.
  Stop();
  isPlain_ = isPlain;
  startedAt_ = 0;
  if (!isPlain) SDL_StartTextInput();
}

void Typing::Stop() {
  isPlain_ = false;
  SDL_StopTextInput();
  if (!composed_.empty()) late_ = std::exchange(composed_, {});
}

void Typing::Place(const SDL_Rect& place) { SDL_SetTextInputRect(&place); }

bool Typing::Read(const SDL_Event& event, std::vector<WindowEvent>& events) {
  using Kind = WindowEvent::Kind;
  if (!startedAt_) startedAt_ = event.common.timestamp;
  switch (event.type) {
  case SDL_SYSWMEVENT: ReadDisplay(event.syswm, events); return true;
  case SDL_KEYDOWN: ReadPress(event.key, events); return true;
  case SDL_KEYUP: events.push_back({.kind = Kind::KeyUp, .key = KeyOf(event.key.keysym.sym)}); return true;
  case SDL_TEXTINPUT:
    composed_ = "";
    if (!IsLate(event.text.text, event.text.timestamp))
      events.push_back({.kind = Kind::Text, .text = event.text.text});
    return true;
  case SDL_TEXTEDITING:
  case SDL_TEXTEDITING_EXT: {
    bool isLong = event.type == SDL_TEXTEDITING_EXT;
    composed_ = isLong ? event.editExt.text : event.edit.text;
    events.push_back({.kind = Kind::Composition,
                      .text = composed_,
                      .caret = isLong ? event.editExt.start : event.edit.start,
                      .selected = isLong ? event.editExt.length : event.edit.length});
    if (isLong) SDL_free(event.editExt.text);
    return true;
  }
  case SDL_WINDOWEVENT:
    if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) taken_ = 0;
    // Input methods give up what they compose when another window comes to the front.
    if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST && !composed_.empty()) {
      events.push_back({.kind = Kind::Text, .text = composed_});
      startedAt_ = event.common.timestamp;
      late_ = std::exchange(composed_, {});
    }
    return false;
  default: return false;
  }
}

// When the typing stops or the window loses the keys, the field takes what is being composed as it is shown.
// Some input methods hand it over all the same, but after Stop SDL reads that only once somebody types again,
// maybe in another field.
bool Typing::IsLate(std::string_view text, uint32_t time) {
  // Counted from the first event, since a slow machine may read none for a while. Later it is typed anew.
  constexpr uint32_t Longest = 500;
  // Long texts come in pieces.
  bool isLate = !late_.empty() && late_.starts_with(text) && time - startedAt_ < Longest;
  late_.erase(0, isLate ? text.size() : late_.size());
  return isLate;
}

void Typing::ReadPress(const SDL_KeyboardEvent& key, std::vector<WindowEvent>& events) {
  auto told = std::exchange(told_, std::nullopt);
  if (told && GiveBack(key.keysym.sym, events)) return;
  WindowEvent press{.kind = WindowEvent::Kind::KeyDown,
                    .key = KeyOf(key.keysym.sym),
                    .shift = bool(key.keysym.mod & KMOD_SHIFT),
                    .control = bool(key.keysym.mod & (KMOD_CTRL | KMOD_GUI))};
  // They press buttons, and a key that is held down presses only one.
  bool isRepeated = std::exchange(isTakenHeld_, false) || key.repeat;
  bool isHeld = isRepeated && (press.key == Key::Enter || press.key == Key::Escape);
  bool isAsked = hearsOfPresses_ && !told, waits = isAsked && !isPlain_;
  if (isAsked) asked_.push_back({.code = key.keysym.sym, .time = key.timestamp});
  if (waits && !isHeld) asked_.back().event = press;
  if (waits || isHeld) return;
  events.push_back(press);
  if (char letter = !isPlain_ ? 0 : told ? *told : LetterOf(key.keysym))
    events.push_back({.kind = WindowEvent::Kind::Text, .text = std::string(1, letter)});
}

// An older kind of input method, XIM, is asked by the X library. SDL reports such a key at once, whoever
// takes it in the end. But it also passes on what the display says, and that tells of a press only when no
// input method wants it: right before SDL reports the key, or later, when the input method has given it back.
// SDL then doesn't report it again, unless something else was pressed or released meanwhile.
//
// A newer kind is asked by SDL itself, after the display has told of the press. SDL then doesn't report a key
// that was taken. Is that key held down, it takes the first repetition for a new press.
void Typing::ReadDisplay(const SDL_SysWMEvent& event, std::vector<WindowEvent>& events) {
  if (event.msg->subsystem != SDL_SYSWM_X11) return;
  hearsOfPresses_ = true;
  const XEvent& told = event.msg->msg.x11.event;
  if (told.type == KeyRelease && told.xkey.keycode == taken_) taken_ = 0;
  if (told.type != KeyPress) return;
  // Without a key it brings a text that was composed of the keys before.
  if (told.xkey.keycode == 0) return asked_.clear();
  constexpr uint32_t LongestAnswer = 1000;
  std::erase_if(asked_, [&](const Press& press) { return event.timestamp - press.time > LongestAnswer; });
  SDL_Event next;
  bool isReported =
      SDL_PeepEvents(&next, 1, SDL_PEEKEVENT, SDL_FIRSTEVENT, SDL_LASTEVENT) == 1 && next.type == SDL_KEYDOWN;
  // After a key that was given back, the next one may have been pressed already.
  SDL_Keycode code = asked_.empty() ? 0 : CodeOf(told.xkey);
  if (isReported && (asked_.empty() || next.key.keysym.sym == code)) {
    told_ = isPlain_ ? LetterOf(told.xkey) : char(0);
    isTakenHeld_ = told.xkey.keycode == taken_;
  } else if (!GiveBack(code, events)) {
    taken_ = told.xkey.keycode;
  }
}

// False when no input method was asked for the key.
bool Typing::GiveBack(int32_t code, std::vector<WindowEvent>& events) {
  auto found = std::find_if(asked_.rbegin(), asked_.rend(),
                            [&](const Press& press) { return code == 0 || press.code == code; });
  if (found == asked_.rend()) return false;
  if (found->event) events.push_back(*found->event);
  asked_.erase(std::next(found).base());
  return true;
}

}
