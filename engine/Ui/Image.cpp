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
  if (sprite) Owner().SetSize(sprite->Size() * scale);
}

LayoutWish Image::Wish(int axis) const {
  if (!sprite) return {};
  bool isSliced = kind == ImageKind::Stretched && !sprite->border.IsEmpty();
  if (!isSliced) return {.preferred = sprite->Size()[axis] * scale};
  const Border& border = sprite->border;
  return {.preferred = (axis ? border.top + border.bottom : border.left + border.right) * scale};
}

std::shared_ptr<Texture> Image::GetTexture() const { return sprite ? sprite->texture : nullptr; }

void Image::Fill(Mesh& mesh, const Painter&) {
  Rect place = Owner().LocalRect();
  static const Sprite plain{.texture = Texture::White(), .width = 1, .height = 1};
  const Sprite& shown = sprite ? *sprite : plain;
  if (keepsProportions && shown.width > 0 && shown.height > 0) {
    Vec2 size = place.Size(), fits = size / shown.Size();
    Vec2 half = shown.Size() * std::min(fits.x, fits.y) * 0.5f;
    place = {place.Centre() - half, place.Centre() + half};
  }
  switch (kind) {
  case ImageKind::Stretched:
    if (!shown.border.IsEmpty()) return AddSliced(mesh, shown, place, {}, scale, hasCentre);
    [[fallthrough]];
  case ImageKind::Whole: return AddSprite(mesh, shown, place);
  case ImageKind::Tiled: return AddTiled(mesh, shown, place, {}, scale);
  case ImageKind::Filled: return AddFilled(mesh, shown, place, fill, fillMethod, fillOrigin, clockwise);
  }
}

}
