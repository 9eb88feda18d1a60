/*
 * Builds an image's mesh from its sprite, border, margin and kind, and tells the layout which size
 * it prefers. The setters call Changed only when the value differs. Wish and Fill share one test
 * for slicing, so the size asked for fits the way the frame is drawn.
 */
#include "engine/Ui/Image.h"

namespace engine {

void Image::SetSprite(std::shared_ptr<Sprite> value) {
  if (sprite == value) return;
  sprite = std::move(value);
  Changed();
}

void Image::SetFill(float value) {
  if (fill == value) return;
  fill = value;
  Changed();
}

void Image::TakeOwnSize() {
  if (sprite) Owner().SetSize(sprite->BodySize() * scale);
}

LayoutWish Image::Wish(int axis) const {
  if (!sprite) return {};
  bool isSliced = kind == ImageKind::Stretched && !sprite->border.IsEmpty();
  if (!isSliced) return {.preferred = sprite->BodySize()[axis] * scale};
  auto edges = [&](const Border& border) {
    return axis ? border.top + border.bottom : border.left + border.right;
  };
  // The margin lies outside of the frame, so it comes off the borders: borders of 30 and margins
  // of 5 on both sides give 60 - 10 = 50 at scale 1.
  return {.preferred = (edges(sprite->border) - edges(sprite->margin)) * scale};
}

std::shared_ptr<Texture> Image::GetTexture() const { return sprite ? sprite->texture : nullptr; }

void Image::Fill(Mesh& mesh, const Painter&) {
  Rect place = Owner().LocalRect();
  static const Sprite plain{.texture = Texture::White(), .width = 1, .height = 1};
  const Sprite& shown = sprite ? *sprite : plain;
  // At least 1 on each axis, so that an empty sprite doesn't divide by zero.
  Vec2 body = glm::max(shown.BodySize(), Vec2(1)), stretch = place.Size() / body;
  if (keepsProportions) {
    stretch = Vec2(std::min(stretch.x, stretch.y));
    place = {place.Centre() - body * stretch * 0.5f, place.Centre() + body * stretch * 0.5f};
  }
  bool isSliced = kind == ImageKind::Stretched && !shown.border.IsEmpty();
  if (isSliced) stretch = Vec2(scale);
  const Border& margin = shown.margin;
  if (kind != ImageKind::Tiled)
    place = {place.low - Vec2(margin.left, margin.bottom) * stretch,
             place.high + Vec2(margin.right, margin.top) * stretch};
  switch (kind) {
  case ImageKind::Stretched:
    return isSliced ? AddSliced(mesh, shown, place, {}, scale, hasCentre) : AddSprite(mesh, shown, place);
  case ImageKind::Whole: return AddSprite(mesh, shown, place);
  case ImageKind::Covering: {
    // Cuts the middle out of a copy, as the sprite is shared. For 200 x 100 in a place of 100 x
    // 100 the larger ratio is 1, so 100 x 100 is seen and x moves by 50.
    Sprite part = shown;
    Vec2 size = place.Size(), seen = size / std::max({size.x / shown.width, size.y / shown.height, 1e-6f});
    part.x += (shown.width - seen.x) / 2, part.y += (shown.height - seen.y) / 2;
    part.width = seen.x, part.height = seen.y;
    return AddSprite(mesh, part, place);
  }
  case ImageKind::Tiled: return AddTiled(mesh, shown, place, {}, scale);
  case ImageKind::Filled: return AddFilled(mesh, shown, place, fill, fillMethod, fillOrigin, clockwise);
  }
}

}
