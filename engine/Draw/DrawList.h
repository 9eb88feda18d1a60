#pragma once

// Everything that one camera draws, in the order in which it must lie: what is added later covers what came
// before, a higher `order` covers a lower one, and within an order the nearer covers the farther.
//
// Each frame the owner clears the list and adds all elements again; that is cheap. Drawing then compares with
// the last frame. Nothing changed: the triangles on the graphics card are drawn again. Something changed:
// they are put together anew, and elements that look alike (same texture, material, clip and mask) go out in
// one call, even when others came between them, as long as those don't overlap. So rows of plate, icon and
// text cost three calls, however many rows.

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "base/Enum.h"
#include "engine/Draw/Material.h"
#include "engine/Draw/Mesh.h"

namespace engine {

// A mask is an element whose shape cuts others. Add it once with Open before them and once with Close after
// them, both with the number of masks around it; what lies between carries one more.
ENUM(MaskStep, None, Open, Close)

struct DrawItem {
  // Must live until the list has been drawn or cleared.
  const Mesh* mesh = nullptr;
  Mat4 matrix{1};
  // None is plain white.
  std::shared_ptr<Texture> texture;
  std::shared_ptr<Material> material;
  Colour colour;
  // In pixels of the target, from its lower left corner. Nothing outside is drawn.
  std::optional<Rect> clip;
  int order = 0;
  // Distance from the camera.
  float distance = 0;
  // 1 adds light instead of covering.
  float light = 0;
  // 1 fills the shape with the colour alone.
  float flat = 0;
  // The ink line around letters, if the text was laid out with one.
  Colour outline{0, 0, 0, 0};
  uint8_t masks = 0;
  MaskStep maskStep = MaskStep::None;

  bool operator==(const DrawItem&) const = default;
};

class DrawList {
public:
  DrawList();
  ~DrawList();
  DrawList(const DrawList&) = delete;
  DrawList& operator=(const DrawList&) = delete;

  void Clear();
  void Add(DrawItem item);
  std::size_t Size() const { return items_.size(); }
  // How many calls the last drawing took, and how often the triangles had to be put together.
  std::size_t Calls() const { return batches_.size(); }
  std::size_t Builds() const { return builds_; }

  // A corner as the shaders get it. `local` runs from 0 to 1 over the element, `frame` is the element's part
  // of the texture (left, lower, right, upper), so that an effect can work on one picture of a crowded
  // texture.
  struct Corner {
    float x, y, w;
    Vec2 uv;
    Colour32 colour;
    uint8_t light, flat, outline, copy;
    std::array<uint16_t, 2> local;
    std::array<uint16_t, 4> frame;
  };
  struct Batch {
    std::shared_ptr<Texture> texture;
    std::shared_ptr<Material> material;
    // Counted from the part's lower left corner.
    std::optional<Rect> clip;
    uint8_t masks;
    MaskStep maskStep;
    uint32_t first = 0, count = 0;
  };
  // Puts the triangles together. `part` is what the camera covers, in pixels of the target.
  void Build(const Mat4& camera, Rect part);
  const std::vector<Corner>& Corners() const { return corners_; }

private:
  friend class Graphics;

  struct Entry : DrawItem {
    uint64_t stamp;
    bool operator==(const Entry&) const = default;
  };
  struct Element;
  struct Area;

  // Puts the items in their order and chooses which go out in one call; then writes their triangles.
  std::vector<Element>& Join();
  void FillCorners(const std::vector<Element>& elements);

  std::vector<Entry> items_, drawn_;
  std::vector<Batch> batches_;
  std::vector<Corner> corners_;
  // The card's names of the buffers that hold the corners, and which build of them it has.
  unsigned buffer_ = 0, layout_ = 0;
  std::size_t uploaded_ = 0;
  Mat4 camera_{0};
  Rect part_;
  std::size_t builds_ = 0;
  // The triangles show items_ as it is; else, when comparable, they show drawn_, the list of the last
  // picture.
  bool current_ = false, comparable_ = false;
};

}
