/*
 * Plays touches, mouse buttons and keys into small scenes built from text, and checks which
 * handlers hear of them and in what order. The handler components append their owner's name and a
 * word to one shared list, so a single comparison covers both who was told and when. SetUp
 * registers the common ones under the names the scene text uses, so it has to run before a scene
 * is built, and it empties the list, which outlives each test.
 */
#include "engine/Input/TouchBox.h"
#include "engine/Ui/Canvas.h"
#include "engine/Ui/Image.h"
#include "tests/engine/TestScreen.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

std::vector<std::string> told;

template <class T> void Note(const T& handler, const char* what) {
  told.push_back(handler.Owner().Name() + " " + what);
}

struct PressNotes : Component, TakesPresses {
  void OnPress(const Touch&) override { Note(*this, "down"); }
  void OnRelease(const Touch&) override { Note(*this, "up"); }
  void OnClick(const Touch&) override { Note(*this, "click"); }
};
struct DragNotes : Component, TakesDrags {
  void OnDragBegin(const Touch&) override { Note(*this, "begin"); }
  void OnDrag(const Touch&) override { Note(*this, "drag"); }
  void OnDragEnd(const Touch&) override { Note(*this, "end"); }
};
struct OverNotes : Component, SeesTouches {
  void OnEnter(const Touch&) override { Note(*this, "enter"); }
  void OnExit(const Touch&) override { Note(*this, "exit"); }
};
struct DropNotes : Component, TakesDrops {
  void OnDrop(const Touch&) override { Note(*this, "drop"); }
};
struct KeyNotes : Component, TakesKeys {
  void OnFocus() override { Note(*this, "focus"); }
  void OnBlur() override { Note(*this, "blur"); }
  void OnTyped(const WindowEvent& event) override { Note(*this, event.text.c_str()); }
  Rect TypingPlace() const override { return {}; }
};

struct InputTest : TestScreen {
  void SetUp() override {
    TestScreen::SetUp();
    RegisterComponent<PressNotes>("Presses");
    RegisterComponent<DragNotes>("Drags");
    RegisterComponent<OverNotes>("Over");
    RegisterComponent<DropNotes>("Drops");
    RegisterComponent<KeyNotes>("Keys");
    told.clear();
  }
};

TEST_F(InputTest, ATapIsToldInOrder) {
  Build(R"(
Screen
  + Canvas scaling=Pixels
  Button box=340,810,100,100
    + Image
    + Presses
    + Over
    Icon hold=fill
      + Image
)");
  // In touch coordinates y grows upward, and the box edges 340 and 810 lie at x 0 and y 300, so
  // the button covers 0 to 100 by 200 to 300. Icon lies on top of it but has no handler, so the
  // touch goes to its parent's.
  Tap({50, 250});
  EXPECT_THAT(told, ElementsAre("Button enter", "Button down", "Button up", "Button click", "Button exit"));
  told.clear();
  // Lifted beside it.
  Down({50, 250});
  Up({200, 250});
  EXPECT_THAT(told, ElementsAre("Button enter", "Button down", "Button exit", "Button up"));
  told.clear();
  Tap({200, 100});
  EXPECT_THAT(told, IsEmpty());
}

TEST_F(InputTest, ADragTakesThePressAway) {
  Build(R"(
Screen
  + Canvas scaling=Pixels
  List box=340,810,200,200
    + Image
    + Drags
    Row box=0,0,200,50
      + Image
      + Presses
  Card box=540,810,100,100
    + Image
    + Presses
    + Drags
  Bin box=640,810,100,100
    + Image
    + Drops
)");
  Down({50, 280});
  // 2 units from the start it is still a press. At 20 the drag begins: Row is released without a
  // click and List, which holds Row, takes over. Hence three moves but two drag notes.
  Move({50, 278});
  Move({50, 260});
  Move({50, 240});
  Up({50, 240});
  EXPECT_THAT(told, ElementsAre("Row down", "Row up", "List begin", "List drag", "List drag", "List end"));
  told.clear();
  // The same object takes both: its press lives on, and ends in a click or a drop.
  Down({220, 250});
  Move({240, 250});
  Up({240, 250});
  EXPECT_THAT(told, ElementsAre("Card down", "Card begin", "Card drag", "Card up", "Card click", "Card end"));
  told.clear();
  Down({220, 250});
  // The finger jumps from 220 to 350 without a move in between, yet begin and drag are told before
  // the release. Away from Card there is no click.
  Up({350, 250});
  EXPECT_THAT(told, ElementsAre("Card down", "Card begin", "Card drag", "Card up", "Bin drop", "Card end"));
}

TEST_F(InputTest, NothingPassesWhatBlocks) {
  Object& screen = Build(R"(
Screen
  + Canvas scaling=Pixels
  Button box=340,810,100,100
    + Image
    + Presses
  Veil hold=fill
    + Image colour=#00000000
)");
  // Veil is wholly transparent, but its Image still stops the touch, and having no handler it
  // tells nobody.
  Tap({50, 250});
  EXPECT_THAT(told, IsEmpty());
  // A veil that comes between keeps the click away.
  screen.Child("Veil")->SetActive(false);
  Down({50, 250});
  screen.Child("Veil")->SetActive(true);
  Up({50, 250});
  EXPECT_THAT(told, ElementsAre("Button down", "Button up"));
}

TEST_F(InputTest, ADoubleClickPressesNothingThatItHasBroughtUp) {
  Object& screens = Build(R"(
Screens
  Screen
    + Canvas scaling=Pixels
    Card box=340,810,100,100
      + Image
      + Presses
    Menu box=340,810,200,100 off
      + Image
      + Presses
      Entry box=100,0,100,100
        + Image
        + Presses
  Cover off
    + Canvas scaling=Pixels order=1
    Sheet hold=fill
      + Image
      + Presses
)");
  Vec2 place{50, 250};
  // Gives the last note of a tap, or an empty text if nobody was told. The list is emptied first,
  // so that an old click can't pass for a new one.
  auto tapped = [&](Vec2 at) {
    told.clear();
    Tap(at);
    return told.empty() ? "" : told.back();
  };
  EXPECT_EQ(tapped(place), "Card click");
  EXPECT_EQ(tapped(place), "Card click") << "it was there before";
  Object& menu = *screens.Child("Screen/Menu");
  menu.SetActive(true);
  EXPECT_EQ(tapped(place), "");
  // The start of the press decides: half a second passes before the release, but Down came too
  // early, so not even a down is told.
  Down(place);
  Loop::RunFrame(0.5);
  Up(place);
  EXPECT_EQ(told.size(), 0) << "nor does a press count that began too early";
  EXPECT_EQ(tapped(place), "Menu click");

  menu.SetActive(false);
  EXPECT_EQ(tapped(place), "");
  menu.SetActive(true);
  EXPECT_EQ(tapped({150, 250}), "Entry click") << "what lies beside answers at once";

  Object& cover = *screens.Child("Cover");
  // At 0.5 Menu shows through Sheet, counts as seen all along and answers as soon as Cover is
  // gone. At 1 it was hidden and has to wait like something new.
  for (auto [alpha, below] : {std::pair(0.5f, "Menu click"), {1.0f, ""}}) {
    Loop::RunFrame(0.5);
    cover.Child("Sheet")->Get<Image>()->SetAlpha(alpha);
    cover.SetActive(true);
    EXPECT_EQ(tapped(place), "") << "it came up under the finger";
    Loop::RunFrame(0.2);
    Loop::RunFrame();
    EXPECT_EQ(tapped(place), "Sheet click");
    cover.SetActive(false);
    EXPECT_EQ(tapped(place), below) << "only what was seen all the time is pressed";
  }
}

TEST_F(InputTest, NothingIsPressedThatHasJustComeUnderTheFinger) {
  Object& screen = Build(R"(
Screen
  + Canvas scaling=Pixels
  Low box=340,910,100,100
    + Image
    + Presses
  High box=340,810,100,100
    + Image
    + Presses
  Cover box=340,910,100,100 off
    + Image
    + Presses
)");
  auto tapped = [&](Vec2 at) {
    told.clear();
    Tap(at);
    return told.empty() ? "" : told.back();
  };
  // Lets 15 frames pass, long enough for whatever now lies under the finger to become pressable.
  auto wait = [] {
    for (int frame = 0; frame < 15; ++frame) Loop::RunFrame();
  };
  Vec2 high{50, 250}, low{50, 150};
  Object& moved = *screen.Child("High");
  wait();
  // High now reaches from 190 to 290, so y 197 lies inside it, where only Low was before. A shift
  // this small does not count as newly come; the next one, by 90, puts High right over Low's place
  // and does.
  moved.SetOffset(moved.Offset() + Vec2(0, -10));
  EXPECT_EQ(tapped({50, 197}), "High click") << "it only sways";
  wait();
  moved.SetOffset(moved.Offset() + Vec2(0, -90));
  EXPECT_EQ(tapped(low), "") << "another control has moved there";
  wait();
  EXPECT_EQ(tapped(low), "High click");

  wait();
  screen.Child("Cover")->SetActive(true);
  wait();
  screen.Child("Cover")->SetActive(false);
  EXPECT_EQ(tapped(low), "") << "it was covered";

  // What the player's own click brings up elsewhere needs no wait.
  wait();
  EXPECT_EQ(tapped(low), "High click");
  // The three shifts add up to zero, so High is back at 200 to 300, away from the place just
  // clicked.
  moved.SetOffset(moved.Offset() + Vec2(0, 100));
  EXPECT_EQ(tapped(high), "High click");
}

TEST_F(InputTest, TouchesAreSeenForEachOfTheirFrames) {
  auto phases = [] {
    std::vector<TouchPhase> phases;
    for (auto& touch : Input::Touches()) phases.push_back(touch.phase);
    return phases;
  };
  // A tap quicker than a frame, and a second one at once.
  for (Kind kind : {Kind::TouchDown, Kind::TouchUp, Kind::TouchDown}) Finger(kind, {10, 10});
  // All three events are waiting by now, but a finger takes one change of phase a frame. Otherwise
  // the quick tap would begin and end unseen.
  Loop::RunFrame();
  EXPECT_THAT(phases(), ElementsAre(TouchPhase::Began));
  Loop::RunFrame();
  EXPECT_THAT(phases(), ElementsAre(TouchPhase::Ended));
  Loop::RunFrame();
  EXPECT_THAT(phases(), ElementsAre(TouchPhase::Began));
  Finger(Kind::TouchMove, {13, 10});
  Finger(Kind::TouchMove, {15, 14});
  // The mouse is a touch while its left button is down.
  Finger(Kind::PointerMove, {100, 100}, 0);
  // Neither the move nor button 3 begins a touch, so the next frame shows two: the finger and
  // button 1.
  Finger(Kind::PointerDown, {100, 100}, 3);
  Finger(Kind::PointerDown, {100, 100}, 1);
  Loop::RunFrame();
  EXPECT_THAT(phases(), ElementsAre(TouchPhase::Moved, TouchPhase::Began));
  // The moves of one frame are added up: from 10,10 by way of 13,10 to 15,14 makes 5,4.
  EXPECT_EQ(Input::Touches()[0].moved, Vec2(5, 4));
  // Another program comes to the front.
  TestWindow().Push({.kind = Kind::Blur});
  Loop::RunFrame();
  EXPECT_THAT(phases(), ElementsAre(TouchPhase::Cancelled, TouchPhase::Cancelled));
  Loop::RunFrame();
  EXPECT_THAT(phases(), IsEmpty());
}

TEST_F(InputTest, FingersPressTheirOwnThings) {
  Build(R"(
Screen
  + Canvas scaling=Pixels
  A box=340,810,100,100
    + Image
    + Presses
  B box=440,810,100,100
    + Image
    + Presses
)");
  Down({50, 250}, 7);
  Down({150, 250}, 8);
  Up({50, 250}, 7);
  // The pause ends the press that finger 8 still holds: B gets its up, but no click.
  TestWindow().Push({.kind = Kind::Pause});
  Loop::RunFrame();
  EXPECT_THAT(told, ElementsAre("A down", "B down", "A up", "A click", "B up"));
}

TEST_F(InputTest, ReachesTheWorldThroughItsCameras) {
  Object& eye = Build(R"(
Eye at=0,0,-10
  + Camera fieldOfView=90
  Near at=0,0,5
    + TouchBox size=4,4,1
    + Presses
  Far at=0,0,15 scale=100
    + TouchBox size=1,1,0
    + Presses
  Unseen at=0,0,2 layer=3
    + TouchBox size=9,9,1
    + Presses
)");
  // Unseen is nearest to the camera, at 2 against Near's 5, and would take the tap in the middle.
  // Leaving out its layer 3 lets the touch pass through.
  eye.Get<Camera>()->layers = Layers::Only(0);
  Build(R"(
Screen
  + Canvas scaling=Pixels
  Button box=340,810,100,100
    + Image
    + Presses
)");
  Tap({200, 150});
  // Away from the middle the touch misses Near, which reaches 2 to each side, and meets Far, a 1
  // by 1 sheet scaled to 100 by 100.
  Tap({200, 20});
  Tap({50, 250});
  EXPECT_THAT(told, ElementsAre("Near down", "Near up", "Near click", "Far down", "Far up", "Far click",
                                "Button down", "Button up", "Button click"));
  told.clear();
  // Someone chooses the last of all hits, and goes.
  Object& owner = Object::Create("Owner");
  // Near stands before Far in the hits, so back() picks Far. The chooser is bound to the owner's
  // life and is gone once that is destroyed.
  Input::SetChooser(owner.Life(), [](auto& hits) { return hits.back(); });
  Tap({200, 150});
  owner.Destroy();
  Tap({200, 150});
  EXPECT_THAT(told, ElementsAre("Far down", "Far up", "Far click", "Near down", "Near up", "Near click"));
}

TEST_F(InputTest, TypingGoesWhereTheFocusIs) {
  Object& screen = Build(R"(
Screen
  + Canvas scaling=Pixels
  Field box=340,810,100,100
    + Image
    + Keys
  Other box=440,810,100,100
    + Keys
)");
  auto& field = *screen.Child("Field")->Get<KeyNotes>();
  auto& other = *screen.Child("Other")->Get<KeyNotes>();
  std::vector<Key> left;
  // Gets what no focused component takes: here just the two Escapes, one pressed before there was
  // a focus, one after the focused field was destroyed.
  Input::Happened().Add([&](const WindowEvent& event) { left.push_back(event.key); });
  Press(Key::Escape);
  Input::SetFocus(field);
  Type("a");
  Tap({50, 250});
  Input::SetFocus(other);
  Type("b");
  Tap({200, 100});
  EXPECT_THAT(told,
              ElementsAre("Field focus", "Field a", "Field blur", "Other focus", "Other b", "Other blur"));
  EXPECT_EQ(Input::Focus(), nullptr);
  Input::SetFocus(field);
  screen.Destroy();
  Press(Key::Escape);
  EXPECT_THAT(left, ElementsAre(Key::Escape, Key::Escape));
}

// A handler that destroys what the touch is on.
struct Bomb : Component, TakesPresses {
  // In the test below the parent is Screen, so the whole tree goes while the touch is still being
  // handed out. Presses, listed after Bomb on the same object, then hears nothing, and Over gets
  // no exit.
  void OnPress(const Touch&) override { Owner().Parent()->Destroy(); }
};

TEST_F(InputTest, HandlersMayDestroyEverything) {
  RegisterComponent<Bomb>("Bomb");
  Build(R"(
Screen
  + Canvas scaling=Pixels
  Button box=340,810,100,100
    + Image
    + Bomb
    + Presses
    + Over
)");
  Tap({50, 250});
  EXPECT_THAT(told, ElementsAre("Button enter"));
}

}
