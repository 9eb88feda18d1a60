/*
 * Adds pictures, partly filled pictures and lines to a mesh as triangles, after what it already
 * holds. The fills work in fractions of a unit square, which Within maps both to the place and to
 * the sprite's part of the texture, so a partial picture is cut and not squeezed. Radial fills
 * write a fan of triangles around a middle point; the rest is made of quads.
 */
#include "engine/Draw/Shapes.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include <glm/common.hpp>
#include <glm/geometric.hpp>

namespace engine {

namespace {

Vec2 Within(Rect rect, Vec2 fraction) { return glm::mix(rect.low, rect.high, fraction); }

// The point where a ray from inside the unit square, or from its edge, leaves it.
Vec2 Leave(Vec2 from, float angle) {
  Vec2 direction(std::cos(angle), std::sin(angle));
  // Longer than any way through the square, whose diagonal is about 1.41, so the nearest side
  // decides. From the centre at angle 0 the reach becomes 0.5 and the point (1, 0.5).
  float reach = 2;
  for (int axis = 0; axis < 2; ++axis) {
    if (std::abs(direction[axis]) < 1e-6f) continue;
    reach = std::min(reach, ((direction[axis] > 0 ? 1 : 0) - from[axis]) / direction[axis]);
  }
  return glm::clamp(from + direction * std::max(0.0f, reach), Vec2(0), Vec2(1));
}

}

std::shared_ptr<Sprite> Sprite::Whole(std::string name, std::shared_ptr<Texture> texture) {
  auto sprite = std::make_shared<Sprite>();
  sprite->name = std::move(name);
  sprite->width = float(texture->Width()), sprite->height = float(texture->Height());
  // Moved last, since the size is read from it above.
  sprite->texture = std::move(texture);
  return sprite;
}

Rect Sprite::Uv() const {
  if (!texture) return {{0, 0}, {1, 1}};
  Vec2 size(texture->Width(), texture->Height());
  // A sprite's y counts from the top, texture coordinates from the bottom: in a texture 100 high,
  // y 10 and height 30 give 0.6 to 0.9.
  return {Vec2(x, size.y - y - height) / size, Vec2(x + width, size.y - y) / size};
}

void AddSprite(Mesh& mesh, const Sprite& sprite, Rect place, Colour32 colour) {
  mesh.AddQuad(place, sprite.Uv(), colour);
}

void AddSliced(Mesh& mesh, const Sprite& sprite, Rect place, Colour32 colour, float scale, bool centre) {
  const Border& border = sprite.border;
  Vec2 size = place.Size();
  if (border.IsEmpty() || sprite.width <= 0 || sprite.height <= 0)
    return AddSprite(mesh, sprite, place, colour);
  mesh.texelsPerUnit = 1 / scale;
  Rect uv = sprite.Uv();
  auto cuts = [scale](float low, float high, float length, float lowEdge, float highEdge) {
    // Borders that don't fit shrink together: 30 and 10 at scale 1 in a length of 20 get 20 / 40 =
    // 0.5, become 15 and 5, and leave no middle. The tiny minimum avoids dividing by zero.
    float shrink = std::min(scale, length / std::max(lowEdge + highEdge, 1e-6f));
    return std::array{low, low + lowEdge * shrink, high - highEdge * shrink, high};
  };
  auto xs = cuts(place.low.x, place.high.x, size.x, border.left, border.right);
  auto ys = cuts(place.low.y, place.high.y, size.y, border.bottom, border.top);
  // These cuts ignore the shrinking, so a smaller corner still shows the picture's whole corner.
  std::array us{0.0f, border.left / sprite.width, 1 - border.right / sprite.width, 1.0f};
  std::array vs{0.0f, border.bottom / sprite.height, 1 - border.top / sprite.height, 1.0f};
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      if (row == 1 && column == 1 && !centre) continue;
      Rect part{{xs[column], ys[row]}, {xs[column + 1], ys[row + 1]}};
      if (part.Size().x <= 0 || part.Size().y <= 0) continue;
      mesh.AddQuad(part, {Within(uv, {us[column], vs[row]}), Within(uv, {us[column + 1], vs[row + 1]})},
                   colour);
    }
  }
}

void AddTiled(Mesh& mesh, const Sprite& sprite, Rect place, Colour32 colour, float scale) {
  Vec2 tile = sprite.Size() * scale, size = place.Size();
  if (tile.x <= 0 || tile.y <= 0 || size.x <= 0 || size.y <= 0) return;
  // A picture of a few pixels on a whole screen would take forever; nothing tiled on purpose comes near this.
  constexpr float Most = 128;
  // Limits each direction to about 128 tiles: a width of 1280 with tiles of 2 gets tiles of 10.
  tile = glm::max(tile, size / Most);
  Rect uv = sprite.Uv();
  for (float y = 0; y < size.y; y += tile.y) {
    for (float x = 0; x < size.x; x += tile.x) {
      // The last tile is cut: a width of 25 with tiles of 10 leaves 5, which show the picture's
      // left half.
      Vec2 low(x, y), part = glm::min(tile, size - low);
      mesh.AddQuad({place.low + low, place.low + low + part}, {uv.low, Within(uv, part / tile)}, colour);
    }
  }
}

void AddFilled(Mesh& mesh, const Sprite& sprite, Rect place, float amount, FillMethod method, int origin,
               bool clockwise, Colour32 colour) {
  amount = std::clamp(amount, 0.0f, 1.0f);
  if (amount <= 0) return;
  Rect uv = sprite.Uv();
  if (amount >= 1) return mesh.AddQuad(place, uv, colour);
  if (method == FillMethod::Horizontal || method == FillMethod::Vertical) {
    int axis = method == FillMethod::Horizontal ? 0 : 1;
    // An amount of 0.3 covers 0 to 0.3 from origin 0, and 0.7 to 1 from the other end.
    Vec2 low(0), high(1);
    (origin == 0 ? high : low)[axis] = origin == 0 ? amount : 1 - amount;
    return mesh.AddQuad({Within(place, low), Within(place, high)}, {Within(uv, low), Within(uv, high)},
                        colour);
  }

  constexpr float Quarter = std::numbers::pi_v<float> / 2;
  constexpr std::array<Vec2, 4> Corners{{{0, 0}, {0, 1}, {1, 1}, {1, 0}}};
  constexpr std::array<Vec2, 4> Edges{{{0.5f, 0}, {0, 0.5f}, {0.5f, 1}, {1, 0.5f}}};
  origin &= 3;
  // Where the fill begins and how far a full one turns, both clockwise, for origin 0; the next origins are
  // turned on.
  Vec2 middle(0.5f);
  float start = 0, full = 0;
  switch (method) {
  case FillMethod::Radial90: middle = Corners[origin], start = Quarter, full = Quarter; break;
  case FillMethod::Radial180: middle = Edges[origin], start = 2 * Quarter, full = 2 * Quarter; break;
  default: start = -Quarter, full = 4 * Quarter; break;
  }
  // For Radial90, origin 1 has its middle at the upper left and starts at angle 0, to the right,
  // then turns down.
  start -= float(origin) * Quarter;
  // The other way round, the fill begins where a full clockwise one ends.
  if (!clockwise) start -= full;
  float sign = clockwise ? -1 : 1, sweep = full * amount;

  // The fill's outer edge as pairs of angle turned and point: first its two ends, then the
  // square's corners between them.
  std::vector<std::pair<float, Vec2>> rim{{0, Leave(middle, start)},
                                          {sweep, Leave(middle, start + sign * sweep)}};
  for (Vec2 corner : Corners) {
    Vec2 arm = corner - middle;
    // With Radial90 the middle is itself a corner and has no direction.
    if (arm == Vec2(0)) continue;
    // The 16 quarters are four full turns, which keep fmod's input positive. In the default case,
    // half a clockwise fill from origin 0 passes the lower left corner at 45 degrees and the upper
    // left at 135, which makes three triangles.
    float turned = std::fmod(sign * (std::atan2(arm.y, arm.x) - start) + 16 * Quarter, 4 * Quarter);
    if (turned > 0 && turned < sweep) rim.push_back({turned, corner});
  }
  std::ranges::sort(rim, {}, &std::pair<float, Vec2>::first);
  auto& list = mesh.Edit();
  auto add = [&](Vec2 at) { list.push_back({{Within(place, at), 0}, Within(uv, at), colour}); };
  for (std::size_t i = 1; i < rim.size(); ++i) add(middle), add(rim[i - 1].second), add(rim[i].second);
}

void AddLine(Mesh& mesh, std::span<const Vec3> points, float startWidth, float endWidth, Colour32 start,
             Colour32 end) {
  if (points.size() < 2) return;
  auto direction = [&](std::size_t from, std::size_t to) {
    Vec2 way(points[to] - points[from]);
    float length = glm::length(way);
    return length > 0 ? way / length : Vec2(0);
  };
  std::array<Vertex, 2> last;
  for (std::size_t i = 0; i < points.size(); ++i) {
    // Inner points add both directions, so the side halves the bend and neighbouring quads share
    // their corners. Right and then up gives (1, 1), and a side along (-1, 1).
    Vec2 way = (i ? direction(i - 1, i) : Vec2(0)) + (i + 1 < points.size() ? direction(i, i + 1) : Vec2(0));
    float length = glm::length(way), rate = float(i) / float(points.size() - 1);
    // Repeated points or a turn straight back can leave no direction; the line then has no width
    // here.
    Vec2 side = length > 0 ? Vec2(-way.y, way.x) / length : Vec2(0);
    side *= glm::mix(startWidth, endWidth, rate) / 2;
    Colour32 colour(Colour{glm::mix(start.r, end.r, rate) / 255.0f, glm::mix(start.g, end.g, rate) / 255.0f,
                           glm::mix(start.b, end.b, rate) / 255.0f, glm::mix(start.a, end.a, rate) / 255.0f});
    std::array<Vertex, 2> now{
        {{points[i] - Vec3(side, 0), {rate, 0}, colour}, {points[i] + Vec3(side, 0), {rate, 1}, colour}}};
    // The texture runs from 0 to 1 along the line by number of points, not by distance, and from 0
    // to 1 across it.
    if (i) mesh.AddQuad(last[0], last[1], now[1], now[0]);
    last = now;
  }
}

const std::shared_ptr<Texture>& SoftLine() {
  static auto texture = [] {
    // White with clear edges: the smoothing between the rows softens the line's sides.
    Pixels pixels = Pixels::Plain(1, 8, 0xFFFFFFFF);
    // Clears the alpha of rows 0 and 7, which lie along the line's two sides.
    pixels.data[3] = pixels.data[7 * 4 + 3] = 0;
    return std::make_shared<Texture>(pixels);
  }();
  return texture;
}

}
