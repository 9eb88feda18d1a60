#include "tools/art/Cutout.h"

#include <algorithm>

namespace art {

using fmt::format;

namespace {

Cutout Cut(const Puppet& puppet, double scale) {
  Cutout cutout{.scale = scale, .bones = puppet.bones, .marks = puppet.marks};
  for (auto& part : puppet.parts) {
    Image picture = RasteriseTight(part.svg, scale);
    if (!picture.IsEmpty()) cutout.parts.push_back({part.name, part.bone, std::move(picture)});
  }
  // Beasts name what they stand on among their marks.
  for (auto& mark : puppet.marks) {
    if (mark.name == "Sole") cutout.soles.push_back({mark.bone, mark.x, mark.y});
  }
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

}

std::string Cutout::Text() const {
  std::string text = format("scale {:g}\n", scale);
  if (!clips.empty()) text += format("clips {}\n", clips);
  if (!colour.empty()) text += format("colour {}\n", colour);
  for (auto& bone : bones) {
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
  double foot = view.isPiece ? .95 : 1, head = view.isPiece ? 2.5 : 1.08,
         wide = view.isPiece ? 1.45 : look.width;
  for (auto bone : {"foot_far", "foot_near"}) {
    for (double x : {-70., 40.}) cutout.soles.push_back({bone, x, 54 * foot});
  }
  cutout.soles.push_back({"body", 0, 0, 80 * wide});
  cutout.soles.push_back({"head", 8 * head, -112 * head, 112 * head});
  auto swap = [&](std::string_view part, std::string_view word, const View& changed) {
    Brush again;
    Puppet puppet = BuildFighter(again, look, changed, pose);
    auto found =
        std::find_if(puppet.parts.begin(), puppet.parts.end(), [&](auto& one) { return one.name == part; });
    if (found == puppet.parts.end()) return;
    cutout.swaps.push_back({format("{}.{}", part, word), found->bone, RasteriseTight(found->svg, scale)});
  };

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
    changed = view;
    changed.expression = entry.value;
    std::string name(entry.name);
    name[0] = char(std::tolower(name[0]));
    if (entry.value != Expression::Plain) swap("head", name, changed);
    bool looksAround = entry.value == Expression::Plain || entry.value == Expression::Blink;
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

}
