#pragma once

// Something drawn into its object's frame: a picture, a text. Its triangles are made when they are first seen
// and again only after something about them has changed. Mesh effects on the same object may change them, in
// the order of the components.

#include "engine/Core/Object.h"
#include "engine/Ui/LayoutWish.h"
#include "engine/View/MaterialText.h"
#include "engine/View/Painter.h"
#include "engine/View/Visible.h"

namespace engine {

class Graphic : public Visible {
public:
  const Colour& GetColour() const { return colour; }
  void SetColour(Colour value);
  void SetAlpha(float alpha) { SetColour(colour.WithAlpha(alpha)); }
  // Shared by all who were given the same; none paints plainly. Copy() gives an own one.
  const std::shared_ptr<Material>& GetMaterial() const { return material; }
  void SetMaterial(std::shared_ptr<Material> value);
  // Taps end here, if a control takes them or not.
  bool blocksTaps = true;
  FIELDS(colour, material, blocksTaps)

  // After other members were changed by code.
  void Changed();

  // How large the graphic would like to be, for layouts.
  virtual LayoutWish Wish([[maybe_unused]] int axis) const { return {}; }

  void Paint(Painter& painter) override;
  void OnFieldsWritten() override { Changed(); }

protected:
  // Makes the triangles in the object's local units.
  virtual void Fill(Mesh& mesh, const Painter& painter) = 0;
  // What they show.
  virtual std::shared_ptr<Texture> GetTexture() const { return nullptr; }
  // The triangles carry the colour themselves, instead of being tinted as a whole.
  virtual bool IsColoured() const { return false; }
  // The element as it is drawn, its triangles up to date.
  DrawItem Prepare(Painter& painter);
  bool isStale = true;

  Colour colour;
  std::shared_ptr<Material> material;

private:
  Mesh mesh_;
  Rect frame_;
  bool carriesColour_ = false;
};

}
