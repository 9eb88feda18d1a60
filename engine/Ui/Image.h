#pragma once

#include "engine/Draw/Shapes.h"
#include "engine/Files/Assets.h"
#include "engine/Ui/Graphic.h"

namespace engine {

// Stretched: corners keep their size if the sprite has borders, else all of it stretches. Covering: fills the
// frame undistorted; what is too wide or too high for it is cut.
ENUM(ImageKind, Stretched, Whole, Covering, Tiled, Filled)

// A sprite in a frame; without one, the frame in plain colour. The sprite's margin, its ink line and drop
// edge, lies outside of the frame, so that frames have the measures of the plates that one sees.
class Image : public Graphic {
public:
  const std::shared_ptr<Sprite>& GetSprite() const { return sprite; }
  void SetSprite(std::shared_ptr<Sprite> value);
  // For the kind Filled: how much of the sprite is seen, from 0 to 1.
  float GetFill() const { return fill; }
  void SetFill(float value);
  // Gives the frame the sprite's own size.
  void TakeOwnSize();

  ImageKind kind = ImageKind::Stretched;
  FillMethod fillMethod = FillMethod::Horizontal;
  int fillOrigin = 0;
  bool clockwise = true;
  // The sprite stays undistorted in the middle of the frame.
  bool keepsProportions = false;
  // Stretched with borders: the middle is drawn too.
  bool hasCentre = true;
  // Units a pixel, for corners and tiles.
  float scale = 1;
  BASE(Graphic)
  FIELDS(sprite, kind, fill, fillMethod, fillOrigin, clockwise, keepsProportions, hasCentre, scale)

  LayoutWish Wish(int axis) const override;

protected:
  void Fill(Mesh& mesh, const Painter& painter) override;
  std::shared_ptr<Texture> GetTexture() const override;

  std::shared_ptr<Sprite> sprite;
  float fill = 1;
};

}
