/*
 * Turns puppets into small pictures around their joints, together with the bones, marks and soles
 * that go with them. Cut does the shared work, and the functions for fighters, beasts, things,
 * weapons and accessories prepare its puppet or add clips, colour, soles and swaps to its result.
 * A swap comes from building the fighter again with a changed view and keeping a single part of
 * it. Text writes all but the pixels.
 */
#include "tools/art/Cutout.h"

#include <algorithm>

namespace art {

using fmt::format;

namespace {

Cutout Cut(const Puppet& puppet, double scale) {
  Cutout cutout{.scale = scale, .bones = puppet.bones, .marks = puppet.marks};
  for (auto& part : puppet.parts) {
    Image picture = RasteriseTight(part.svg, scale);
    // A part without a visible picture is dropped, so callers must not count on finding it by
    // place.
    if (!picture.IsEmpty()) cutout.parts.push_back({part.name, part.bone, std::move(picture)});
  }
  // Beasts name what they stand on among their marks.
  for (auto& mark : puppet.marks) {
    // The radius stays 0 here. BuildFighter's own Sole marks come this way too, before CutFighter
    // adds its soles.
    if (mark.name == "Sole") cutout.soles.push_back({mark.bone, mark.x, mark.y});
  }
  // They are in the list of soles by now and would otherwise be written a second time as marks.
  std::erase_if(cutout.marks, [](auto& mark) { return mark.name == "Sole"; });
  return cutout;
}

// Whose weapons are swung alike.
std::string ClipsOf(Weapon weapon) {
  switch (weapon) {
  case Weapon::Katana:
  case Weapon::Umbrella: return "blade";
  case Weapon::Bow: return "bow";
  case Weapon::Horn: return "shout";
  default: return "long";
  }
}

// Has to equal Build::head in Fighter.cpp, or accessories and the head's sole no longer fit the
// drawn head.
double HeadSize(const View& view) { return view.isPiece ? 2.5 : 1.08; }

// A whole picture as a part, around its middle.
std::string Centred(const Drawing& item) { return Move(item.svg, -item.width / 2, -item.height / 2); }

// Faces look to the left of the picture, their middle lies beside and above the neck's joint.
Part AccessoryPart(const Drawing& item, Worn where, const View& view) {
  std::string svg = Centred(item);
  // Places are given in the head's own units and grow with it afterwards, so one set serves both
  // builds: -42 for the mouth becomes -105 on a piece and about -45 on the relaxed figure.
  auto onHead = [&](double x, double y, double wide, double high) {
    return Part{"accessory", "head", Move(Move(Scale(svg, wide, high), x, y), 0, 0, HeadSize(view))};
  };
  switch (where) {
  case Worn::OnEyes: return view.isBack ? Part{} : onHead(-4, -92, 2.1, 2.1);
  case Worn::OnMouth: return view.isBack ? Part{} : onHead(-2, -42, 1.6, 1.3);
  // The negative width mirrors the picture.
  case Worn::OnHead: return onHead(4, -222, -3, 2.4);
  case Worn::OnHips: return {view.isBack ? "accessory" : "behind", "body", Move(svg, 150, -70, 3.6, 20)};
  case Worn::InHand: return {"accessory", "hand_near", Move(svg, 0, 20, view.isPiece ? 3 : 2.2)};
  case Worn::Around: return {"behind", "body", Move(svg, 0, -300, 10)};
  }
  return {};
}

}

std::string Cutout::Text() const {
  std::string text = format("scale {:g}\n", scale);
  if (!clips.empty()) text += format("clips {}\n", clips);
  if (!colour.empty()) text += format("colour {}\n", colour);
  for (auto& bone : bones) {
    // The root has no parent; the dash keeps the number of words in the line the same.
    text += format("bone {} {} {:.1f} {:.1f}\n", bone.name, bone.parent.empty() ? "-" : bone.parent, bone.x,
                   bone.y);
  }
  for (auto& [word, list] : {std::pair("part", &parts), std::pair("swap", &swaps)}) {
    for (auto& piece : *list) {
      const Image& picture = piece.picture;
      text += format("{} {} {} {} {} {} {}\n", word, piece.name, piece.bone, picture.left, picture.top,
                     picture.width, picture.height);
    }
  }
  for (auto& sole : soles) {
    text += format("sole {} {:.1f} {:.1f} {:.1f}\n", sole.bone, sole.x, sole.y, sole.radius);
  }
  for (auto& mark : marks) text += format("mark {} {} {:.1f} {:.1f}\n", mark.name, mark.bone, mark.x, mark.y);
  return text;
}

Cutout CutFighter(const FighterLook& look, const View& view, double scale) {
  Pose pose = view.isPiece ? FightingPose(look.weapon) : HomePose(look.weapon);
  Brush brush;
  Cutout cutout = Cut(BuildFighter(brush, look, view, pose), scale);
  cutout.clips = ClipsOf(look.weapon);
  cutout.colour = format("{}", SideColour(look.side));
  // Feet, seat and crown.
  double foot = view.isPiece ? .95 : 1, head = HeadSize(view), wide = view.isPiece ? 1.45 : look.width;
  for (auto bone : {"foot_far", "foot_near"}) {
    for (double x : {-70., 40.}) cutout.soles.push_back({bone, x, 54 * foot});
  }
  cutout.soles.push_back({"body", 0, 0, 80 * wide});
  // A circle around the skull. On a piece its middle is 20 -280 and its radius 280, so it passes
  // through the three head soles listed among the Marks in Fighter.cpp.
  cutout.soles.push_back({"head", 8 * head, -112 * head, 112 * head});
  // Keeps the pose of the main cutout, so the new picture fits the same joint at the same angles.
  // Nothing is added if the changed view has no such part.
  auto swap = [&](std::string_view part, std::string_view word, const View& changed) {
    Brush again;
    Puppet puppet = BuildFighter(again, look, changed, pose);
    auto found =
        std::find_if(puppet.parts.begin(), puppet.parts.end(), [&](auto& one) { return one.name == part; });
    if (found == puppet.parts.end()) return;
    cutout.swaps.push_back({format("{}.{}", part, word), found->bone, RasteriseTight(found->svg, scale)});
  };

  // This flag also closes the hands in BuildFighter; the changed drawing order is lost, since one
  // picture is taken.
  View changed = view;
  changed.isFarArmBefore = true;
  swap("hand_far", "fist", changed);
  if (look.weapon == Weapon::Bow) {
    changed = view;
    changed.isDrawn = true;
    swap("weapon", "drawn", changed);
    swap("hand_near", "fist", changed);
  }
  if (view.isBack) return cutout;
  for (auto& entry : base::EnumEntries<Expression>) {
    // Starts afresh, or the gaze of the round before would carry over.
    changed = view;
    changed.expression = entry.value;
    std::string name(entry.name);
    name[0] = char(std::tolower(name[0]));
    if (entry.value != Expression::Plain) swap("head", name, changed);
    bool looksAround = entry.value == Expression::Plain || entry.value == Expression::Blink;
    // Only open and blinking plain faces of the relaxed figure get other gazes, as in
    // "head.blink.left".
    if (view.isPiece || !looksAround) continue;
    for (auto [where, gaze] : {std::pair("left", -24.), std::pair("ahead", 8.)}) {
      changed.gaze = gaze;
      swap("head", name + "." + where, changed);
    }
  }
  return cutout;
}

Cutout CutBeast(const Beast& beast, double scale) {
  Cutout cutout = Cut(beast, scale);
  cutout.clips = beast.clips;
  return cutout;
}

Cutout CutThing(const Drawing& item, double scale) {
  // Items fill 100 units around their middle; this makes one half as high as a piece.
  constexpr double Size = 6, Half = 50 * Size;
  // The joint lies 300 above the ground and the picture reaches 300 around it, so the thing just
  // touches the ground.
  Puppet puppet{.bones = {{"body", "", 0, -Half}},
                .parts = {{"body", "body", Scale(Centred(item), Size, Size)}},
                .marks = {{"Efx_Point_Ground", "ground"}, {"Efx_Point_Center", "body"}}};
  Cutout cutout = Cut(puppet, scale);
  cutout.soles.push_back({"body", 0, 0, Half});
  return cutout;
}

Cutout CutWeapon(const FighterLook& owner, const View& view, double scale) {
  auto cut = [&](const View& view) {
    Brush brush;
    Puppet puppet = BuildFighter(brush, owner, view);
    std::erase_if(puppet.parts, [](auto& part) { return part.name != "weapon"; });
    return Cut({.bones = {{"weapon"}}, .parts = puppet.parts}, scale);
  };
  Cutout cutout = cut(view);
  if (owner.weapon == Weapon::Bow) {
    View drawn = view;
    drawn.isDrawn = true;
    // The drawn bow must leave a picture, since at(0) throws on an empty list.
    cutout.swaps.push_back({"weapon.drawn", "weapon", cut(drawn).parts.at(0).picture});
  }
  return cutout;
}

Cutout CutAccessory(const Drawing& item, Worn where, const View& view, double scale) {
  Part part = AccessoryPart(item, where, view);
  // From behind nothing is seen of what is on the face, but every view has its one bone.
  if (part.svg.empty()) return {.scale = scale, .bones = {{"head"}}};
  return Cut({.bones = {{part.bone}}, .parts = {part}}, scale);
}

}
