/*
 * Builds a dressed fighter as a puppet for one view and one of two builds. BuildFighter sets up
 * the bones, draws the parts around their joints into a map by name, then walks the list from
 * Order and keeps the parts that have a drawing, hanging them on the bone that BoneOf tells. Names
 * tie these steps together, so bones, map and drawing order have to spell a part alike. The scales
 * in Build serve joints and drawings both, which keeps limbs connected. Marks come last, since
 * they depend on which bones exist.
 */
#include "tools/art/Fighter.h"

#include <algorithm>

#include "tools/art/Clothes.h"
#include "tools/art/Hair.h"
#include "tools/art/Head.h"

namespace art {

namespace {

constexpr std::string_view Scarf =
    "M-20-16C60-60 120 10 190-20C240-42 280-30 316-60C310-20 290 10 262 20L292 40"
    "C220 70 170 30 110 50C60 64 10 50-20 20Z";
constexpr std::string_view Wrap = "M-66-300C-70-330-40-338-10-324C20-338 66-334 68-298C66-262 30-246-6-246"
                                  "C-40-248-64-266-66-300Z";
constexpr std::string_view Sides[] = {"far", "near"};

std::string Join(std::string_view part, std::string_view side) { return fmt::format("{}_{}", part, side); }

// Measures of the two builds.
struct Build {
  // A piece ignores the look's own leg length and width: big head, legs at about half length, one
  // width for all. Just its coat is shortened, to go with the legs.
  Build(const FighterLook& look, bool isPiece)
      : head(isPiece ? 2.5 : 1.08), legs(isPiece ? .52 : look.legLength), wide(isPiece ? 1.45 : look.width),
        hem(isPiece && look.outfit == Outfit::Coat ? .84 : 1), hand(isPiece ? 1.3 : 1.04),
        weapon(isPiece ? 1.5 : 1.12) {}
  double head, legs, wide, hem, hand, weapon;
};

// Joints count from the parent's joint and are already scaled. Whoever changes a length here must
// change the scale of the matching drawing in BuildFighter.
std::vector<Bone> Bones(const FighterLook& look, const View& view, const Build& build) {
  double head = build.head, wide = build.wide;
  std::vector<Bone> bones = {
      {"body", ""},
      {"torso", "body"},
      {"head", "torso", -2, -300},
      {"hair", "head", 8 * head, -152 * head}, // back hair swings from the skull's middle
      {"scarf", "torso", 40 * wide, -286},
      {"coat", "body"},
      {"coat_back", "body"}};
  for (auto& [side, x] : {std::pair(Sides[0], -80.), std::pair(Sides[1], 86.)}) {
    bones.push_back({Join("arm", side), "torso", x * wide, -262});
    bones.push_back({Join("fore", side), Join("arm", side), 0, 158});
    bones.push_back({Join("hand", side), Join("fore", side), 0, view.isPiece ? 172. : 164.});
    // Hips sit closer together than shoulders: on a piece the near arm hangs at 86 * 1.45, about
    // 125, the near leg at 56.
    bones.push_back({Join("leg", side), "body", x * .45 * wide, -6});
    bones.push_back({Join("shin", side), Join("leg", side), 0, 236 * build.legs});
    bones.push_back({Join("foot", side), Join("shin", side), 0, 226 * build.legs});
  }
  // An archer holds the bow in front and draws with the near hand.
  if (look.weapon != Weapon::None) {
    bones.push_back({"weapon", look.weapon == Weapon::Bow ? "hand_far" : "hand_near"});
  }
  int count = 0;
  for (auto& tail : StyleOf(look.hair).tails) {
    double x = view.isBack && look.hair == Hair::Pony ? 16 : tail.joint.x;
    // Moves the joint from the skull's middle to the neck, by the same 8 and -112 as onNeck. Order
    // knows the names tail0 and tail1, so a style with more tails needs more names there.
    bones.push_back({fmt::format("tail{}", count++), "head", (x + 8) * head, (tail.joint.y - 112) * head});
  }
  return bones;
}

// The parts' names in drawing order, the farthest first.
std::vector<std::string> Order(const FighterLook& look, const View& view) {
  // All ink lies below all colours of the limb, so the fill of one part covers the outline of its
  // neighbour at the joint. The hand comes before the forearm, whose end then covers the wrist.
  auto arm = [](std::string side) {
    return std::vector<std::string>{"arm_" + side + "_ink", "fore_" + side + "_ink", "hand_" + side,
                                    "fore_" + side, "arm_" + side};
  };
  auto leg = [](std::string side) {
    return std::vector<std::string>{"leg_" + side + "_ink", "shin_" + side + "_ink", "foot_" + side + "_ink",
                                    "foot_" + side,         "shin_" + side,          "leg_" + side};
  };
  std::vector<std::string> order;
  auto add = [&](const std::vector<std::string>& names) {
    order.insert(order.end(), names.begin(), names.end());
  };
  if (view.isBack) {
    add({"weapon"}), add(arm("near"));
    if (view.isFarArmBefore) add(arm("far"));
    add(leg("far")), add(leg("near")), add({"coat", "torso"});
    if (!view.isFarArmBefore) add(arm("far"));
    add({"wrap", "scarf", "hair", "head", "tail0", "tail1"});
    return order;
  }
  add({"scarf", "tail0", "tail1", "hair", "coat_back"});
  if (!view.isFarArmBefore) add(arm("far"));
  add(leg("far")), add(leg("near")), add({"coat", "torso", "wrap", "head", "weapon"});
  if (view.isFarArmBefore) add(arm("far"));
  add(arm("near"));
  if (look.weapon == Weapon::Bow) { // bow and fist before the face, the arm behind the body
    std::erase(order, "hand_far");
    // The weapon has to be in the list by now, because stepping past the end would be invalid.
    order.insert(std::find(order.begin(), order.end(), "weapon") + 1, "hand_far");
  }
  if (view.isWeaponBehind) {
    std::erase(order, "weapon");
    order.insert(order.begin(), "weapon");
  }
  return order;
}

// Ink and colours of a part move on the same bone, so the ending is cut off: "arm_far_ink" gives
// "arm_far". The wrap has no bone of its own; other parts are named like theirs.
std::string BoneOf(std::string part) {
  if (part == "wrap") return "torso";
  if (part.ends_with("_ink")) part.resize(part.size() - 4);
  return part;
}

// Measured on a board piece.
constexpr std::tuple<std::string_view, std::string_view, double, double> Marks[] = {
    {"Position_Offset", "ground", 0, 0},
    {"Efx_Point_Ground", "ground", 0, 0},
    {"Character1_Reference", "body", 0, 0},
    {"Accs_Joint_Hip", "body", 0, 0},
    {"Efx_Point_Center", "torso", 0, -170},
    {"Hair_Root", "head", 20, -380},
    {"Face_Root", "head", 0, -220},
    {"Accs_Joint_Eye", "head", -2, -220},
    {"Accs_Joint_Mouth", "head", -2, -92},
    {"Accs_Joint_Head", "head", 20, -630},
    {"Character1_RightWeapon", "hand_near", 0, 0},
    {"Character1_LeftWeapon", "hand_far", 0, 0},
    {"Efx_Point_RightHand", "hand_near", 0, 0},
    {"Efx_Point_LeftHand", "hand_far", 0, 0},
    {"Efx_Point_Weapon_01", "weapon", 0, 0},
    {"Efx_Point_Weapon_02", "weapon", 0, -300},
    {"Efx_Point_Weapon_03", "weapon", 0, -600},
    // What can touch the ground: soles, seat and skull. The figure stands on the lowest.
    {"Sole", "foot_far", -70, 54},
    {"Sole", "foot_far", 40, 54},
    {"Sole", "foot_near", -70, 54},
    {"Sole", "foot_near", 40, 54},
    {"Sole", "body", 0, 116},
    {"Sole", "head", 20, -560},
    {"Sole", "head", -260, -280},
    {"Sole", "head", 300, -280},
};

}

Colour SideColour(Side side) {
  constexpr Colour Colours[] = {"#FF5A3C", "#2FB4FF", "#2FE0A0", "#FFC830"};
  // The colours stand in the order of Side's values, like the signs in SideSign.
  return Colours[int(side)];
}

Puppet BuildFighter(Brush& shared, const FighterLook& look, const View& view, const Pose& stance) {
  Build build(look, view.isPiece);
  Puppet puppet{.bones = Bones(look, view, build)};
  Pose pose = Level(puppet, stance);
  Brush brush = shared.With(view.isPiece ? 2.3 : 1, view.isMirrored ? -153 : 0);
  Colour side = SideColour(look.side), rim = Lighter(side, .35), lit = Lighter(side, .5);
  double wide = build.wide;

  std::map<std::string, std::string> parts;
  bool isArcher = look.weapon == Weapon::Bow;
  for (auto name : Sides) {
    bool isNear = name == Sides[1];
    auto angle = [&](std::string_view part) { return Locate(puppet, pose, Join(part, name)).angle; };
    LimbTurns turns{angle("arm"), angle("fore"), angle("leg"), angle("shin")};
    Limbs limbs = DressLimbs(brush, look, turns, isNear);
    auto add = [&](std::string_view part, const Limb& limb, double x, double y) {
      parts[Join(part, name) + "_ink"] = Scale(limb.ink, x, y);
      parts[Join(part, name)] = Scale(limb.colours, x, y);
    };
    // Arms grow in width alone, because Bones keeps their lengths fixed; legs and shins take the
    // same factor as their joints.
    add("arm", limbs.arm, wide, 1);
    add("fore", limbs.fore, wide, 1);
    add("leg", limbs.leg, wide, build.legs);
    add("shin", limbs.shin, wide, build.legs);
    add("foot", limbs.foot, wide * .92, view.isPiece ? .95 : 1);
    // True for the far hand of an archer and for the near hand of anybody else who is armed.
    bool holds = look.weapon != Weapon::None && isNear != isArcher;
    // A far arm in front or a drawn bow closes both hands. CutFighter relies on this for its
    // fists.
    parts[Join("hand", name)] =
        Scale(Hand(brush, look, holds || view.isFarArmBefore || view.isDrawn, angle("hand")), build.hand,
              build.hand);
  }

  auto onNeck = [&](std::string_view svg) { return Scale(Move(svg, 8, -112), build.head, build.head); };
  // The hair's bone sits at -152 and the skull's middle at -112, hence 40 down. An empty drawing
  // must stay empty, or it would count as a part below.
  auto onCrown = [&](std::string_view svg) {
    return svg.empty() ? "" : Scale(Move(svg, 0, 40), build.head, build.head);
  };
  if (view.isBack) {
    BackHair hair = BackHead(brush, look);
    parts["hair"] = onCrown(hair.mass);
    parts["head"] = onNeck(hair.skull);
    parts["torso"] = Scale(BackTorso(brush, look), wide, 1);
    parts["coat"] = Scale(BackHem(brush, look), wide, build.hem);
  } else {
    Hem hem = FrontHem(brush, look);
    std::string shadow = R"(<path d="M-66-290C-70-236 60-232 70-290L30-304H-30Z" fill="#B59FE4" )"
                         R"(style="mix-blend-mode:multiply"/>)"; // of the chin
    parts["hair"] = onCrown(brush.Cel(StyleOf(look.hair).back, Shade(look.hairColour, .5)));
    parts["head"] = onNeck(FrontHead(brush, look, view.expression, view.gaze));
    parts["torso"] = Scale(FrontTorso(brush, look) + shadow, wide, 1);
    parts["coat_back"] = Scale(hem.lining, wide, build.hem);
    parts["coat"] = Scale(hem.front, wide, build.hem);
  }
  if (look.scarf) {
    std::string folds = Line("M-60-286C-30-262 30-262 66-296M-50-306C-20-290 20-290 50-312", Shade(side), 6);
    parts["scarf"] = Scale(brush.Cel(Scarf, side, {.rim = lit, .depth = 12}), wide, 1);
    parts["wrap"] = Scale(brush.Cel(Wrap, side, {.rim = lit, .extra = folds}), wide, 1);
  }
  int count = 0;
  for (auto& tail : StyleOf(look.hair).tails) {
    // Numbered in the same order as in Bones, so that drawing and joint belong to the same tail.
    parts[fmt::format("tail{}", count++)] =
        Scale(brush.Cel(tail.outline, look.hairColour, {.rim = rim, .depth = 14}), build.head, build.head);
  }
  parts["weapon"] = Scale(Arm(brush, look.weapon, side, view.isDrawn), build.weapon, build.weapon);

  for (auto& name : Order(look, view)) {
    // Asking the map for a name that was never drawn gives an empty string, so a missing scarf or
    // tail simply drops out.
    if (!parts[name].empty()) puppet.parts.push_back({name, BoneOf(name), parts[name]});
  }
  Build piece(look, true);
  for (auto& [name, bone, x, y] : Marks) {
    // Brings the places from a piece to this build. A piece gets 1; on the relaxed figure the
    // head's factor is 1.08 / 2.5 = .432, so Hair_Root moves from -380 to about -164.
    double size = bone == "head"     ? build.head / piece.head
                  : bone == "weapon" ? build.weapon / piece.weapon
                  : bone == "body"   ? build.wide / piece.wide
                                     : 1;
    // The ground is no bone, yet its marks are kept. Marks on the weapon vanish when the fighter
    // is unarmed.
    if (bone == "ground" || puppet.Find(bone)) {
      puppet.marks.push_back({std::string(name), std::string(bone), x * size, y * size});
    }
  }
  return puppet;
}

}
