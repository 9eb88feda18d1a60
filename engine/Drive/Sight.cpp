/*
 * Answers what a player could see and touch in the current frame, and keeps nothing between calls.
 * Labels gathers the visible texts, on which the search by caption and both layout checks build;
 * Place does the same for objects. FindControl goes from a text or object to the control around or
 * inside it, then to a point where the input system itself would find that control. Places are in
 * pixels with y up until ToDesign turns them into design units.
 */
#include "engine/Drive/Sight.h"

#include <algorithm>

#include <fmt/format.h>

#include "base/Utf.h"
#include "engine/Controls/Selectable.h"
#include "engine/Core/Loop.h"
#include "engine/Drive/DriveLine.h"
#include "engine/Input/Input.h"
#include "engine/Ui/Canvas.h"
#include "engine/Ui/CanvasGroup.h"
#include "engine/Ui/Label.h"
#include "engine/Ui/Masks.h"
#include "engine/View/ScreenMap.h"
#include "engine/View/Stage.h"

namespace engine {

namespace {

// Also the size that the conversions at the end fit into the screen.
constexpr Vec2 Design{1080, 1920};

// The nearest control upwards, else the first one inside.
Object* ControlOf(Object& object) {
  // A caption leads up to its button; a panel that takes no presses itself leads down to the first
  // active control in it.
  if (Object* control = Input::FindPressed(&object)) return control;
  for (TakesPresses* inside : object.GetAllBelow<TakesPresses>()) {
    auto* component = dynamic_cast<Component*>(inside);
    if (component && component->IsActive()) return &component->Owner();
  }
  return nullptr;
}

// The middle first, then evenly over the rest: something small may lie on a control.
std::optional<Vec2> FindPoint(Object& control, Rect place) {
  constexpr int Steps = 5;
  std::vector<Vec2> points{place.Centre()};
  // The middles of 5 by 5 cells: in a place from 0 to 100 they lie at 10, 30, 50, 70 and 90. A
  // point counts only if a press there would end at this control and isn't paused.
  for (int i = 0; i < Steps * Steps; ++i)
    points.push_back(place.low + place.Size() * (Vec2(i % Steps, i / Steps) + 0.5f) / float(Steps));
  for (Vec2 point : points) {
    if (Input::FindPressed(Input::Find(point)) == &control && !Input::IsPaused(control, point)) return point;
  }
  return std::nullopt;
}

// "Header/Name" is a Name whose parent is a Header.
bool HasPath(const Object& object, std::string_view path) {
  // Compares from the end: for "A/B/C" the object must be C, its parent B and the parent of that
  // A. What lies above A doesn't matter.
  if (object.Name() == path) return true;
  auto slash = path.rfind('/');
  return slash != path.npos && object.Name() == path.substr(slash + 1) && object.Parent() &&
         HasPath(*object.Parent(), path.substr(0, slash));
}

// None when they only touch. A place turned inside out, with low above high, gives none as well.
std::optional<Rect> Overlap(Rect a, Rect b) {
  Rect both{glm::max(a.low, b.low), glm::min(a.high, b.high)};
  return both.low.x < both.high.x && both.low.y < both.high.y ? std::optional(both) : std::nullopt;
}

// Clearly, in one of the colours.
bool Differ(const Pixels& a, const Pixels& b, int x, int y) {
  constexpr int Clearly = 80;
  // Rows are stored from the top while y counts from the bottom, so y 0 is the last row. There are
  // four bytes to a pixel, and the fourth, alpha, is not compared. Nothing checks the bounds: both
  // pictures must be of one size and hold the point.
  auto at = (std::size_t(a.height - 1 - y) * std::size_t(a.width) + std::size_t(x)) * 4;
  for (auto i = at; i < at + 3; ++i) {
    if (std::abs(a.data[i] - b.data[i]) > Clearly) return true;
  }
  return false;
}

// Where a text's letters are on the screen, but for their upper and lower tips.
Rect PlaceOfLetters(const Label& label) {
  const Object& object = label.Owner();
  // Starts inside out so that the first corner sets both ends. A text without lines stays that
  // way, and Overlap then drops it.
  Rect place{Vec2(INFINITY), Vec2(-INFINITY)};
  for (auto& line : label.Layout().Lines()) {
    Vec2 start = label.Layout().Start(line, object.LocalRect());
    // A line of size 40 counts as 32 high, 16 to each side of its start.
    float half = line.size * 0.4f;
    for (Vec2 corner : {start - Vec2(0, half), start + Vec2(line.width, half)}) {
      Vec2 at = Canvas::Of(object)->ToScreen(object.ToWorld({corner, 0}));
      place = {glm::min(place.low, at), glm::max(place.high, at)};
    }
  }
  return place;
}

// Whether a tap there would reach the text: no dialog, plate or button lies over it.
bool IsOpen(Label& label, Vec2 place) {
  // Switched on for the one look-up, since a text that lets taps through could not be the one
  // found. The old value must be back before anything else handles taps.
  bool blocksTaps = std::exchange(label.blocksTaps, true);
  bool isOpen = ScreenMap::Find(place) == &label;
  label.blocksTaps = blocksTaps;
  return isOpen;
}

// How many pixels of a place show letters of both texts, each seen while the other is away.
int CountShared(Label& a, Label& b, Rect place) {
  auto shoot = [&](bool hasA, bool hasB) {
    // What is lent isn't painted in its place.
    a.lentTo = hasA ? nullptr : &a, b.lentTo = hasB ? nullptr : &b;
    return Stage::Shoot();
  };
  // The picture without both is the background. A pixel is shared when each text alone changes it,
  // which one picture with both could not tell.
  Pixels none = shoot(false, false), onlyA = shoot(true, false), onlyB = shoot(false, true);
  // Neither text may be lent to begin with, as this would end that; CoveredTexts passes over those
  // that are.
  a.lentTo = b.lentTo = nullptr;
  Object::NoteChange();
  int count = 0;
  for (int y = int(place.low.y); y < int(place.high.y); ++y) {
    for (int x = int(place.low.x); x < int(place.high.x); ++x)
      count += Differ(none, onlyA, x, y) && Differ(none, onlyB, x, y);
  }
  return count;
}

std::string Captions() {
  std::string all;
  for (Label* label : Sight::Labels()) {
    constexpr std::size_t Enough = 600;
    // Checked before adding, so the last text is whole and the sentence may grow somewhat beyond
    // 600 bytes.
    if (all.size() > Enough) return all + " …";
    all += (all.empty() ? "" : ", ") + fmt::format("\"{}\"", Sight::Read(*label));
  }
  return all.empty() ? "nothing is written there" : "there is " + all;
}

}

std::string Sight::Plain(std::string_view text) {
  std::u32string plain;
  for (char32_t c : base::ToUtf32(text)) {
    // Texts that must not break hold other blanks.
    if (c == 0xA0) c = ' ';
    // Line ends vanish without a blank in their place: "ab\ncd" becomes "abcd". FindTexts sends
    // the wanted text through here too, so both sides compare alike.
    if (c != '\n' && c != '\r') plain += c;
  }
  return base::ToUtf8(plain);
}

std::string Sight::Read(const Label& label) {
  std::u32string text;
  for (auto& character : label.Layout().Characters()) {
    if (!character.isTag) text += character.code;
  }
  return Plain(base::ToUtf8(text));
}

std::string Sight::Caption(const Object& control) {
  auto* label = control.GetBelow<Label>();
  return label ? Read(*label) : "";
}

std::vector<Label*> Sight::Labels() {
  // Only the label's own alpha counts here; one that fades with its group is still listed, and
  // CoveredTexts looks at the group itself.
  auto labels = Loop::FindAll<Label>();
  std::erase_if(labels, [](Label* label) {
    return !label->IsActive() || label->GetText().empty() || label->GetColour().a <= 0 ||
           !ScreenMap::Seen(label->Owner());
  });
  return labels;
}

std::vector<std::string> Sight::CutTexts() {
  std::vector<std::string> cut;
  for (Label* label : Labels()) {
    Object& object = label->Owner();
    Vec2 frame = object.Size(), text = label->Layout().Size();
    // Lines are spaced wider than their letters are high. A frame without a size only says where a text
    // stands.
    bool fits = (frame.x <= 0 || text.x <= frame.x + 1) &&
                (frame.y <= 0 || text.y <= frame.y + label->FontSize() * 0.4f + 1);
    // A text right below a mask scrolls in it, as what is typed does.
    if (fits || (object.Parent() && object.Parent()->Get<RectMask>())) continue;
    cut.push_back(fmt::format("cut text: \"{}\" in {}/{} needs {:.0f}x{:.0f} and has {:.0f}x{:.0f}",
                              Read(*label), object.Parent() ? object.Parent()->Name() : "", object.Name(),
                              text.x, text.y, frame.x, frame.y));
  }
  return cut;
}

// Compares each text with those before it, so a pair is reported once. The cheap tests come first,
// because CountShared takes three pictures for each pair that is left.
std::vector<std::string> Sight::CoveredTexts() {
  // Letters may touch.
  constexpr int MostShared = 20;
  std::vector<std::pair<Label*, Rect>> texts;
  std::vector<std::string> covered;
  for (Label* label : Labels()) {
    // What fades or is moved by an effect is on its way.
    if (label->lentTo || label->GetColour().a * CanvasGroup::Around(label->Owner()).alpha < 1) continue;
    // Seen can be read without a check, since Labels lets through only texts that have it.
    auto place = Overlap(PlaceOfLetters(*label), *ScreenMap::Seen(label->Owner()));
    if (!place) continue;
    for (auto& [other, otherPlace] : texts) {
      auto shared = Overlap(otherPlace, *place);
      if (!shared || !IsOpen(*other, shared->Centre()) || !IsOpen(*label, shared->Centre())) continue;
      if (CountShared(*other, *label, *shared) <= MostShared) continue;
      Vec2 at = ToDesign(shared->Centre());
      covered.push_back(fmt::format("covered text: \"{}\" and \"{}\" lie on each other at {:.0f} {:.0f}",
                                    Read(*other), Read(*label), at.x, at.y));
    }
    texts.emplace_back(label, *place);
  }
  return covered;
}

// With "OK" and "OK, go" on the screen, "OK" finds just the first, while "go" finds the second.
std::vector<Label*> Sight::FindTexts(std::string_view text) {
  std::string wanted = Plain(text);
  std::vector<Label*> equal, containing;
  for (Label* label : Labels()) {
    std::string said = Read(*label);
    if (said == wanted) equal.push_back(label);
    if (said.find(wanted) != said.npos) containing.push_back(label);
  }
  return equal.empty() ? containing : equal;
}

std::optional<Rect> Sight::Place(const Object& object) {
  if (!object.IsActive()) return std::nullopt;
  if (Canvas::Of(object)) {
    // The part that is seen comes first. Only an object without one is looked for in its children,
    // at any depth, and the first that is seen stands for it.
    if (auto seen = ScreenMap::Seen(object)) return seen;
    // A mere holder is where its parts are.
    for (Object* child : object.Children()) {
      if (auto seen = Place(*child)) return seen;
    }
    return std::nullopt;
  }
  Vec2 screen = Graphics::ScreenSize();
  for (Camera* camera : Loop::FindAll<Camera>()) {
    // A camera with a target doesn't draw to the screen, so what it shows can't be touched there.
    if (camera->target || !camera->IsActive() || !camera->layers.Has(object.layer)) continue;
    Vec3 point = camera->ToScreen(object.Position());
    // Such an object is a single point, a place without size, so FindPoint tries the same spot
    // each time.
    if (point.z > 0 && Rect{{0, 0}, screen}.Contains(Vec2(point))) return Rect{Vec2(point), Vec2(point)};
  }
  return std::nullopt;
}

std::vector<Object*> Sight::FindObjects(std::string_view name) {
  std::vector<Object*> found;
  for (Object* root : Loop::Roots()) {
    // Begins below the roots, so a root is never found itself, but its name can still begin a
    // path.
    for (Object* top : root->Children()) {
      top->Walk(false, [&](Object& object) {
        if (HasPath(object, name) && Place(object)) found.push_back(&object);
      });
    }
  }
  return found;
}

// Narrows down in steps, each with its own reason for failing: what is named, the controls it
// belongs to, the one with that number, whether it answers, and where a finger reaches it.
Sight::Target Sight::FindControl(std::string_view text, bool isCaption, int number) {
  std::vector<Object*> found, controls;
  if (isCaption) {
    for (Label* label : FindTexts(text)) found.push_back(&label->Owner());
    if (found.empty()) throw DriveFailure("nothing on the screen says that; " + Captions());
  } else {
    found = FindObjects(text);
    if (found.empty()) throw DriveFailure("no such object can be seen");
  }
  std::vector<Rect> places;
  for (Object* object : found) {
    Object* control = ControlOf(*object);
    // Two matching texts on one button count once, so number 2 is the second button, not the
    // second text.
    if (!control || std::ranges::find(controls, control) != controls.end()) continue;
    controls.push_back(control);
    // The place of what was found, not of its control, at the same index as the control.
    places.push_back(Place(*object).value_or(Rect{}));
  }
  if (controls.empty()) throw DriveFailure("it is there, but is nothing that can be tapped");
  if (number < 1 || std::size_t(number) > controls.size())
    throw DriveFailure(fmt::format("there are only {} of them", controls.size()));
  Object& control = *controls[std::size_t(number - 1)];
  auto* selectable = control.Get<Selectable>();
  if (selectable && !selectable->Answers()) throw DriveFailure("it is switched off");
  auto point = FindPoint(control, places[std::size_t(number - 1)]);
  // The caption may be covered while the rest of the control is free, so the whole control is
  // tried next.
  if (!point) point = FindPoint(control, Place(control).value_or(Rect{}));
  if (point) return {&control, *point};
  Object* cover = Input::Find(places[std::size_t(number - 1)].Centre());
  // Input does lead to the control at this point, so FindPoint can have refused it only because it
  // is paused.
  if (cover && Input::FindPressed(cover) == &control) throw DriveFailure("it has only just come up");
  throw DriveFailure(cover ? "\"" + cover->Name() + "\" lies over it" : "no tap reaches it");
}

std::vector<Sight::Target> Sight::Controls() {
  std::vector<Target> controls;
  for (Object* root : Loop::Roots()) {
    root->Walk(false, [&](Object& object) {
      // Keeps objects that take the press themselves, so a button isn't listed again for each of
      // its parts.
      if (Input::FindPressed(&object) != &object) return;
      auto* selectable = object.Get<Selectable>();
      // Here a control that is switched off or out of reach is left out, where FindControl would
      // throw.
      auto place = selectable && !selectable->Answers() ? std::nullopt : Place(object);
      if (auto point = place ? FindPoint(object, *place) : std::nullopt)
        controls.push_back({&object, *point});
    });
  }
  return controls;
}

Vec2 Sight::ToDesign(Vec2 pixel) {
  // Undoes FromDesign. The way of {1, 1} is the number of pixels to a unit with y negative, so
  // dividing by it also turns y round.
  return (pixel - Graphics::ScreenSize() / 2.0f) / WayFromDesign({1, 1}) + Design / 2.0f;
}

Vec2 Sight::WayFromDesign(Vec2 way) {
  Vec2 rates = Graphics::ScreenSize() / Design;
  // The smaller rate goes for both directions, so the whole design fits and nothing is stretched.
  return way * std::min(rates.x, rates.y) * Vec2(1, -1);
}

// The design lies in the middle of the screen. On 1080 by 2400 the rate is 1, and the top middle,
// 540 0, is 960 above the centre: pixel 540 2160.
Vec2 Sight::FromDesign(Vec2 place) {
  return Graphics::ScreenSize() / 2.0f + WayFromDesign(place - Design / 2.0f);
}

}
