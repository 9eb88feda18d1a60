/*
 * Keeps a graphic's triangles and hands them to the painter. Setters mark them stale or only note
 * a change; Prepare refills them when stale or when the frame has changed size or place, then runs
 * the mesh effects.
 */
#include "engine/Ui/Graphic.h"

#include "engine/Ui/MeshEffect.h"

namespace engine {

void Graphic::SetColour(Colour value) {
  if (colour == value) return;
  colour = value;
  // Otherwise the colour is only a tint on the draw item and the triangles can stay.
  if (carriesColour_) isStale = true;
  Object::NoteChange();
}

void Graphic::SetMaterial(std::shared_ptr<Material> value) {
  material = std::move(value);
  Object::NoteChange();
}

void Graphic::Changed() {
  isStale = true;
  Object::NoteChange();
}

DrawItem Graphic::Prepare(Painter& painter) {
  Rect frame = Owner().LocalRect();
  if (isStale || frame != frame_) {
    isStale = false;
    frame_ = frame;
    mesh_.Clear();
    Fill(mesh_, painter);
    std::vector<MeshEffect*> effects;
    for (Component* component : Owner().Components()) {
      auto* effect = dynamic_cast<MeshEffect*>(component);
      if (effect && effect->IsActive()) effects.push_back(effect);
    }
    carriesColour_ = IsColoured() || !effects.empty();
    // Effects need the graphic's colour in the vertices before they work on it; the item then
    // carries a default colour, so it isn't applied twice.
    if (!effects.empty() && !IsColoured()) {
      for (Vertex& vertex : mesh_.Edit()) vertex.colour = Colour(vertex.colour) * colour;
    }
    for (MeshEffect* effect : effects) effect->ModifyMesh(mesh_);
  }
  return {.mesh = &mesh_,
          .matrix = Owner().LocalToWorld(),
          .texture = GetTexture(),
          .material = material,
          .colour = carriesColour_ ? Colour{} : colour};
}

void Graphic::Paint(Painter& painter) {
  DrawItem item = Prepare(painter);
  // Changes only this item, not the kept triangles.
  if (painter.isOff) item.colour.a *= 0.5f;
  painter.Add(std::move(item));
}

void MeshEffect::Changed() {
  if (Graphic* graphic = GetGraphic()) graphic->Changed();
}

}
