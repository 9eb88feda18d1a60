#pragma once

// The quads of pictures and lines, appended to a mesh.

#include <span>

#include "base/Enum.h"
#include "engine/Draw/Mesh.h"
#include "engine/Draw/Sprite.h"

namespace engine {

// The whole sprite, stretched over `place`.
void AddSprite(Mesh& mesh, const Sprite& sprite, Rect place, Colour32 colour = {});
// The corners keep their size, `scale` units a pixel, the rest stretches. A place smaller than the corners
// shrinks them.
void AddSliced(Mesh& mesh, const Sprite& sprite, Rect place, Colour32 colour = {}, float scale = 1,
               bool centre = true);
// Repeats the sprite from the lower left, `scale` units a pixel; the last row and column are cut.
void AddTiled(Mesh& mesh, const Sprite& sprite, Rect place, Colour32 colour = {}, float scale = 1);

// Horizontal fills from the left, Vertical from the bottom, Radial90 about the lower left corner, Radial180
// about the middle of the lower edge, Radial360 about the middle, from below. `origin` counts on from there:
// the other end, or clockwise the next corner or edge.
ENUM(FillMethod, Horizontal, Vertical, Radial90, Radial180, Radial360)
void AddFilled(Mesh& mesh, const Sprite& sprite, Rect place, float amount, FillMethod method, int origin = 0,
               bool clockwise = true, Colour32 colour = {});

// A line through points in space, drawn with SoftLine as texture; width and colour change evenly from start
// to end.
void AddLine(Mesh& mesh, std::span<const Vec3> points, float startWidth, float endWidth, Colour32 start,
             Colour32 end);
const std::shared_ptr<Texture>& SoftLine();

}
