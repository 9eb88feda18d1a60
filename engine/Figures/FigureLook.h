#pragma once

// How a figure looks: flat parts on joints, seen from up to four sides. Each side is a folder with its
// pictures and a text, figure.txt:
//
//   scale 0.3                             pixels a unit
//   clips wolf                            which form of the clips it plays, and which stance
//   colour #FF5A3C                        its alignment's, for the trail of its weapon
//   bone fore_near arm_near 0 158         name, parent or "-", joint in the parent's units
//   part fore_near fore_near -19 -12 34 60    picture, bone, left and top from the joint, size, in pixels
//   swap head.joy head -97 -240 180 201   a picture that takes the part's place while the clip says so
//   sole foot_near -70 51 0               a point, with a radius, that never sinks into the ground
//   mark Efx_Point_Center torso 0 -170    where effects are attached
//
// Units: a piece is 900 high. Parts come in drawing order. x runs to the right and y down, as in the clips;
// only what is drawn in the end turns y round.

#include <array>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Files/Assets.h"

namespace engine {

// The sides are named after what one sees. Figures that look to the right of the picture are painted for it
// and shown mirrored, so that light and writing come out right.
ENUM(FigureSide, Front, Back, FrontRight, BackRight)

struct FigureView {
  struct Bone {
    std::string name;
    int parent = -1;
    Vec2 joint{0, 0};
  };
  struct Part {
    std::string name;
    std::size_t bone = 0;
    // From the joint, in units, y down.
    Rect place;
    std::shared_ptr<Sprite> sprite;
  };
  struct Sole {
    std::size_t bone = 0;
    Vec2 place{0, 0};
    float radius = 0;
  };
  struct Mark {
    std::string name;
    // None for the ground, which stands still under the figure.
    int bone = -1;
    Vec2 place{0, 0};
  };

  std::string clips;
  Colour colour;
  // Parents come before their children.
  std::vector<Bone> bones;
  std::vector<Part> parts;
  std::map<std::string, Part, std::less<>> swaps;
  std::vector<Sole> soles;
  std::vector<Mark> marks;

  int FindBone(std::string_view name) const;
  // Whether `bone` is `from` or moves with it.
  bool Hangs(int bone, int from) const;
};

class FigureLook {
public:
  // By the folder of its front. If that is called "front", the other sides lie in back, front-right and
  // back-right beside it. Null when there is none; the bundle has reported why.
  static std::shared_ptr<FigureLook> Load(Bundle& bundle, std::string_view folder);

  // The nearest side that was painted.
  const FigureView& View(FigureSide side) const;
  bool HasBack() const { return views_[std::size_t(FigureSide::Back)] != nullptr; }

private:
  std::array<std::shared_ptr<FigureView>, 4> views_;
};

// The text of one side. Throws std::invalid_argument with file and line.
FigureView ReadFigureView(std::string_view text, const std::string& file, Bundle& bundle);

// A figure's folder in a template.
template <> struct FieldText<std::shared_ptr<FigureLook>> {
  static void Read(std::shared_ptr<FigureLook>& value, std::string_view text, const FieldContext& context) {
    value = FigureLook::Load(*context.bundle, text);
    if (!value) throw std::invalid_argument("no such figure: " + std::string(text));
  }
};

}
