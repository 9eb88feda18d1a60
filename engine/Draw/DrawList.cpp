#include "engine/Draw/DrawList.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include <glm/geometric.hpp>

#include "engine/Draw/GraphicsCard.h"

namespace engine {

namespace {

constexpr int Columns = 64, Rows = 128;
// How many earlier calls an element may pass to join one that looks like it, and how many neighbours it
// compares itself with on the way. More costs time and brings nothing.
constexpr std::size_t FarthestJoin = 64;
constexpr int MostNeighbours = 256;

struct Frame {
  Vec2 low, high;

  bool Overlaps(const Frame& other) const {
    return low.x < other.high.x && other.low.x < high.x && low.y < other.high.y && other.low.y < high.y;
  }
};

// The part of the target that an element can touch, in pixels; the whole target when it reaches behind the
// camera.
Frame Reach(const Mat4& matrix, const Mesh::Extent& extent, Vec2 pixels) {
  Frame frame{Vec2(INFINITY), Vec2(-INFINITY)};
  bool isFlat = extent.low.z == extent.high.z;
  for (int i = 0; i < (isFlat ? 4 : 8); ++i) {
    Vec4 corner = matrix * Vec4(i & 1 ? extent.high.x : extent.low.x, i & 2 ? extent.high.y : extent.low.y,
                                i & 4 ? extent.high.z : extent.low.z, 1);
    if (corner.w <= 1e-5f) return {{0, 0}, pixels};
    Vec2 at = (Vec2(corner) / corner.w * 0.5f + 0.5f) * pixels;
    frame.low = glm::min(frame.low, at), frame.high = glm::max(frame.high, at);
  }
  return frame;
}

// Letters made for this very size stay sharp when they start on a whole pixel.
void Snap(Mat4& matrix, float pixelsPerUnit, Vec2 pixels) {
  float w = matrix[3].w;
  bool isUpright = matrix[0].y == 0 && matrix[1].x == 0 && matrix[0].w == 0 && matrix[1].w == 0 && w > 0;
  if (!isUpright) return;
  for (int axis = 0; axis < 2; ++axis) {
    float half = pixels[axis] / 2;
    float scale = matrix[axis][axis] / w * half;
    if (std::abs(scale / pixelsPerUnit - 1) > 0.005f) return;
  }
  for (int axis = 0; axis < 2; ++axis) {
    float half = pixels[axis] / 2;
    matrix[3][axis] = (std::round(matrix[3][axis] / w * half + half) - half) / half * w;
  }
}

// Which smaller copy of the texture suits, from 1 for the full size to 255 for a quarter; 0 leaves it to the
// card.
uint8_t CopyFor(const Mat4& matrix, float texelsPerUnit, Vec2 pixels) {
  if (texelsPerUnit <= 0 || matrix[3].w <= 0) return 0;
  float pixelsPerUnit = glm::length(Vec2(matrix[0]) * pixels * 0.5f) / matrix[3].w;
  return uint8_t(1 + std::clamp(std::log2(texelsPerUnit / std::max(pixelsPerUnit, 1e-6f)), 0.0f, 2.0f) * 127);
}

uint8_t Byte(float value) { return uint8_t(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); }

Colour32 Multiply(Colour32 a, Colour32 b) {
  // Divides by 255 with exact rounding.
  auto part = [](uint32_t x, uint32_t y) { return uint8_t((x * y + 128) * 257 >> 16); };
  return {part(a.r, b.r), part(a.g, b.g), part(a.b, b.b), part(a.a, b.a)};
}

}

// An element's place in its call.
struct DrawList::Element {
  const Entry* item;
  Mat4 matrix;
  Frame frame;
  uint32_t batch, first;
  // The element before it in the same call, -1 for none.
  int previous;
};

// What a call covers: the cells of a coarse grid over the target, which tells most elements apart at once,
// and the elements themselves for the rest.
struct DrawList::Area {
  std::array<uint64_t, Rows> rows{};
  int last = -1;

  struct Part {
    int first, last;
    uint64_t columns;
  };
  static Part Of(const Frame& frame, Vec2 pixels) {
    auto cell = [](float at, float size, int count) {
      return std::clamp(int(at / size * count), 0, count - 1);
    };
    int left = cell(frame.low.x, pixels.x, Columns), right = cell(frame.high.x, pixels.x, Columns);
    uint64_t columns = (~uint64_t(0) >> (Columns - 1 - (right - left))) << left;
    return {cell(frame.low.y, pixels.y, Rows), cell(frame.high.y, pixels.y, Rows), columns};
  }
  void Cover(const Part& part) {
    for (int row = part.first; row <= part.last; ++row) rows[row] |= part.columns;
  }
  bool Touches(const Part& part, const Frame& frame, const std::vector<Element>& elements) const {
    bool isNear = false;
    for (int row = part.first; row <= part.last && !isNear; ++row) isNear = rows[row] & part.columns;
    if (!isNear) return false;
    int neighbours = 0;
    for (int element = last; element >= 0; element = elements[element].previous) {
      if (++neighbours > MostNeighbours || elements[element].frame.Overlaps(frame)) return true;
    }
    return false;
  }
};

DrawList::DrawList() = default;
DrawList::~DrawList() {
  GraphicsCard::DropBuffer(buffer_);
  GraphicsCard::DropLayout(layout_);
}

void DrawList::Clear() {
  if (current_) {
    items_.swap(drawn_);
    comparable_ = true;
  }
  current_ = false;
  items_.clear();
}

void DrawList::Add(DrawItem item) {
  if (!item.mesh || item.mesh->Vertices().empty()) return;
  if (current_) current_ = comparable_ = false;
  uint64_t stamp = item.mesh->Stamp();
  items_.push_back({std::move(item), stamp});
}

void DrawList::Build(const Mat4& camera, Rect part) {
  if (!current_) current_ = comparable_ && items_ == drawn_;
  if (current_ && camera == camera_ && part == part_) return;
  camera_ = camera, part_ = part;
  FillCorners(Join());
  current_ = true;
  ++builds_;
}

std::vector<DrawList::Element>& DrawList::Join() {
  Vec2 pixels = part_.Size();
  static std::vector<uint32_t> order;
  static std::vector<Element> elements;
  static std::vector<Area> areas;
  order.resize(items_.size());
  std::iota(order.begin(), order.end(), 0);
  auto isBelow = [&](uint32_t a, uint32_t b) {
    const Entry &x = items_[a], &y = items_[b];
    if (x.order != y.order) return x.order < y.order;
    return x.distance != y.distance ? x.distance > y.distance : a < b;
  };
  if (!std::ranges::is_sorted(order, isBelow)) std::ranges::sort(order, isBelow);
  batches_.clear(), elements.clear(), areas.clear();

  for (uint32_t index : order) {
    const Entry& item = items_[index];
    bool isClear = item.colour.a <= 0 && !item.material && item.maskStep == MaskStep::None;
    if (isClear) continue;
    Mat4 matrix = camera_ * item.matrix;
    bool hasGlyphs = item.texture && item.texture->HoldsGlyphs();
    if (hasGlyphs && item.mesh->pixelsPerUnit > 0) Snap(matrix, item.mesh->pixelsPerUnit, pixels);
    Frame frame = Reach(matrix, item.mesh->Bounds(), pixels);
    Frame seen{glm::max(frame.low, Vec2(0)), glm::min(frame.high, pixels)};
    std::optional<Rect> clip;
    if (item.clip) {
      Rect edge{glm::round(item.clip->low) - part_.low, glm::round(item.clip->high) - part_.low};
      // What lies wholly inside needs no clip and can join the rest.
      if (frame.low.x < edge.low.x || frame.low.y < edge.low.y || frame.high.x > edge.high.x ||
          frame.high.y > edge.high.y) {
        clip = edge;
      }
      seen = {glm::max(seen.low, edge.low), glm::min(seen.high, edge.high)};
    }
    // Written so that what has no size or no place at all (a scale of 0) is left out too.
    bool isSeen = seen.low.x < seen.high.x && seen.low.y < seen.high.y;
    if (!isSeen) continue;

    Area::Part part = Area::Of(seen, pixels);
    std::size_t batch = batches_.size(), last = batch > FarthestJoin ? batch - FarthestJoin : 0;
    for (std::size_t i = batches_.size(); i-- > last;) {
      const Batch& other = batches_[i];
      if (other.texture == item.texture && other.material == item.material && other.clip == clip &&
          other.masks == item.masks && other.maskStep == item.maskStep) {
        batch = i;
        break;
      }
      if (areas[i].Touches(part, seen, elements)) break;
    }
    if (batch == batches_.size()) {
      batches_.push_back({item.texture, item.material, clip, item.masks, item.maskStep});
      areas.emplace_back();
    }
    areas[batch].Cover(part);
    elements.push_back({&item, matrix, seen, uint32_t(batch), batches_[batch].count, areas[batch].last});
    areas[batch].last = int(elements.size()) - 1;
    std::size_t layers = hasGlyphs && item.outline.a > 0 ? 2 : 1;
    batches_[batch].count += uint32_t(item.mesh->Vertices().size() * layers);
  }

  return elements;
}

void DrawList::FillCorners(const std::vector<Element>& elements) {
  Vec2 pixels = part_.Size();
  uint32_t total = 0;
  for (Batch& batch : batches_) batch.first = total, total += batch.count;
  corners_.resize(total);
  for (const Element& element : elements) {
    Corner* corner = &corners_[batches_[element.batch].first + element.first];
    const DrawItem& item = *element.item;
    const Mat4& m = element.matrix;
    // Only shaders of materials ask for the place within the element.
    bool isPlain = !item.material;
    const Mesh::Extent& extent = item.mesh->Bounds();
    Vec2 size = glm::max(Vec2(extent.high - extent.low), Vec2(1e-6f));
    Corner common{};
    common.light = Byte(item.light), common.flat = Byte(item.flat);
    common.copy = CopyFor(m, item.mesh->texelsPerUnit, pixels);
    auto wide = [](float value) { return uint16_t(std::clamp(value, 0.0f, 1.0f) * 65535 + 0.5f); };
    common.frame = {wide(extent.uv.low.x), wide(extent.uv.low.y), wide(extent.uv.high.x),
                    wide(extent.uv.high.y)};
    auto add = [&](Colour32 tint, bool isLine) {
      common.outline = isLine ? 255 : 0;
      for (const Vertex& vertex : item.mesh->Vertices()) {
        const Vec3& p = vertex.position;
        *corner = common;
        corner->x = m[0].x * p.x + m[1].x * p.y + m[2].x * p.z + m[3].x;
        corner->y = m[0].y * p.x + m[1].y * p.y + m[2].y * p.z + m[3].y;
        corner->w = m[0].w * p.x + m[1].w * p.y + m[2].w * p.z + m[3].w;
        corner->uv = vertex.uv;
        corner->colour = Multiply(tint, isLine ? Colour32(255, 255, 255, vertex.colour.a) : vertex.colour);
        if (!isPlain) {
          corner->local = {wide((p.x - extent.low.x) / size.x), wide((p.y - extent.low.y) / size.y)};
        }
        ++corner;
      }
    };
    if (item.outline.a > 0 && item.texture && item.texture->HoldsGlyphs()) {
      add(item.outline.WithAlpha(item.outline.a * item.colour.a), true);
    }
    add(item.colour, false);
  }
}

}
