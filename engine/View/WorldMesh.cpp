/*
 * Hands triangles put together elsewhere to the painter, with the object's matrix; none are made
 * here.
 */
#include "engine/View/WorldMesh.h"

#include "engine/Core/Object.h"
#include "engine/View/Painter.h"

namespace engine {

// The change is noted before the caller has made it, so edits through a kept reference go unnoted.
Mesh& WorldMesh::Edit() {
  Object::NoteChange();
  return mesh_;
}

void WorldMesh::OnFieldsWritten() { Object::NoteChange(); }

void WorldMesh::Paint(Painter& painter) {
  painter.Add({.mesh = &mesh_,
               .matrix = Owner().LocalToWorld(),
               .texture = sprite ? sprite->texture : nullptr,
               .material = material,
               .colour = colour});
}

}
