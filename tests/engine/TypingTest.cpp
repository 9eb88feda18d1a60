/*
 * Feeds made-up SDL events to Typing and checks which keys and texts come out. The Send functions
 * fill SDL's own queue, and Read drains it through Typing into one string, so a test can queue a
 * whole series before it looks at the result. The state of Typing carries over from one event to
 * the next, which is why the order of events matters.
 */
#include "engine/Draw/Typing.h"

#include <gmock/gmock.h>

#include "tests/engine/TestWindow.h"

#include <SDL.h>
// Defines names such as None for whatever follows.
#include <SDL_syswm.h>

using namespace engine;

namespace {

struct TypingTest : testing::Test {
  void SetUp() override { TestWindow().TakeEvents(); }
  void TearDown() override { typing.Stop(); }

  void Send(SDL_Event event) {
    event.common.timestamp = SDL_GetTicks();
    SDL_PushEvent(&event);
  }
  void SendText(uint32_t type, std::string text) {
    SDL_Event event{};
    event.type = type;
    // copy writes no closing zero; the zeroed event supplies it. Texts of more than 31 bytes are
    // cut, which is about ten Japanese letters.
    text.copy(type == SDL_TEXTEDITING ? event.edit.text : event.text.text, SDL_TEXTINPUTEVENT_TEXT_SIZE - 1);
    Send(event);
  }
  void SendKey(SDL_Keysym key, bool isRepeated = false) {
    SDL_Event event{};
    event.type = SDL_KEYDOWN;
    event.key.keysym = key;
    event.key.repeat = isRepeated;
    Send(event);
  }
  // All that has come since the last call, as texts; keys by their names.
  std::string Read() {
    // One SDL event may yield no window event at all, so the string can be empty although the
    // queue wasn't.
    std::vector<WindowEvent> read;
    SDL_Event event;
    while (SDL_PollEvent(&event)) typing.Read(event, read);
    std::string all;
    for (auto& one : read)
      all += one.kind == WindowEvent::Kind::KeyDown ? "<" + base::EnumText(one.key) + ">" : one.text;
    return all;
  }

  Typing typing;
};

// What the display and SDL tell of an Enter.
TEST_F(TypingTest, KeysThatAnInputMethodTakesMeanNothing) {
  // Told and Released are X11 messages with keycode 36, Text is an X11 key press with keycode 0,
  // and the others are key events of SDL. An Enter counts once both Reported and Told have come,
  // in either order: Reported and Text alone read as nothing.
  enum Part { Told, Reported, Repeated, Text, Backspace, Released };
  struct Case {
    const char* what;
    std::vector<Part> parts;
    const char* read;
  } cases[] = {
      {"nobody else wants it", {Told, Reported}, "<Enter>"},
      {"it confirms a word", {Reported, Text}, ""},
      {"the input method gives it back", {Reported, Told}, "<Enter>"},
      {"it does so after another key was released", {Reported, Told, Repeated}, "<Enter>"},
      {"it is held down", {Reported, Told, Repeated, Told, Repeated, Told}, "<Enter>"},
      {"it is held down after it has confirmed a word", {Reported, Text, Repeated, Told}, ""},
      {"a Backspace before it was given back late", {Backspace, Told, Reported, Told}, "<Backspace><Enter>"},
      {"it confirms a word, asked for by SDL", {Told, Released, Told, Reported}, "<Enter>"},
      {"it is held down after that",
       {Told, Told, Reported, Told, Repeated, Released, Told, Reported},
       "<Enter>"},
      {"another is pressed later", {Reported, Text, Told, Reported, Told, Reported}, "<Enter><Enter>"},
  };
  SDL_SysWMmsg told{}, text{}, released{};
  for (auto* message : {&told, &text, &released}) {
    message->subsystem = SDL_SYSWM_X11;
    message->msg.x11.event.type = message == &released ? KeyRelease : KeyPress;
  }
  told.msg.x11.event.xkey.keycode = released.msg.x11.event.xkey.keycode = 36;
  SDL_Event display{};
  display.type = SDL_SYSWMEVENT;
  SendKey({.sym = SDLK_RETURN});
  EXPECT_EQ(Read(), "<Enter>") << "other displays tell nothing";
  for (auto& one : cases) {
    typing = {};
    // Each case begins with a message from the display, since without one Typing takes every key
    // as it comes, as checked above. The messages stay in place until Read because the events
    // point to them.
    display.syswm.msg = &text;
    Send(display);
    for (Part part : one.parts) {
      display.syswm.msg = part == Told ? &told : part == Released ? &released : &text;
      SDL_Keycode code = part == Backspace ? SDLK_BACKSPACE : SDLK_RETURN;
      bool isKey = part == Reported || part == Repeated || part == Backspace;
      isKey ? SendKey({.sym = code}, part == Repeated) : Send(display);
    }
    EXPECT_EQ(Read(), one.read) << one.what;
  }
}

// Whoever leaves a field keeps what is still being converted there, and some input methods hand it over
// besides.
TEST_F(TypingTest, NothingComesTwice) {
  typing.Start(false);
  SendText(SDL_TEXTEDITING, "またね");
  EXPECT_EQ(Read(), "またね");
  typing.Stop();
  typing.Start(false);
  // The text was already handed out before Stop, so its late arrival is swallowed, even in two
  // pieces. Once it has all come, the same text counts as new.
  SendText(SDL_TEXTINPUT, "また");
  SendText(SDL_TEXTINPUT, "ね");
  EXPECT_EQ(Read(), "");
  SendText(SDL_TEXTINPUT, "またね");
  EXPECT_EQ(Read(), "またね");
  // Another window comes to the front.
  SendText(SDL_TEXTEDITING, "おやすみ");
  Read();
  SDL_Event blur{};
  blur.type = SDL_WINDOWEVENT;
  blur.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
  Send(blur);
  SendText(SDL_TEXTEDITING, "");
  SendText(SDL_TEXTINPUT, "おやすみ");
  EXPECT_EQ(Read(), "おやすみ");
}

TEST_F(TypingTest, PlainFieldsReadTheKeys) {
  struct Case {
    const char* what;
    SDL_Keysym key;
    const char* typed;
  } cases[] = {
      {"a letter", {SDL_SCANCODE_Q, SDLK_a}, "a"},
      {"a capital", {SDL_SCANCODE_Q, SDLK_a, KMOD_LSHIFT}, "A"},
      {"Caps Lock", {SDL_SCANCODE_Q, SDLK_a, KMOD_CAPS}, "A"},
      {"a digit", {SDL_SCANCODE_2, SDLK_2}, "2"},
      {"the keypad", {SDL_SCANCODE_KP_0, SDLK_KP_0, KMOD_NUM}, "0"},
      {"a command", {SDL_SCANCODE_B, SDLK_b, KMOD_LCTRL}, ""},
  };
  typing.Start(true);
  for (auto& one : cases) {
    SendKey(one.key);
    std::string read = Read();
    // Cuts off the key's name, as in "<A>a". Without a name find returns npos, which plus 1 is 0,
    // so the whole string is compared.
    EXPECT_EQ(read.substr(read.find('>') + 1), one.typed) << one.what;
  }
}

}
