#pragma once

#include "engine/Draw/Mesh.h"
#include "engine/Ui/Graphic.h"

namespace engine {

// Changes the triangles of the graphic on the same object, each time they are made: six vertices a quad, in
// texts a quad a character. Vertices carry their full colour.
class MeshEffect : public Component {
public:
  virtual void ModifyMesh(Mesh& mesh) = 0;
  // The triangles must be made again.
  void Changed();
  Graphic* GetGraphic() const { return Owner().Get<Graphic>(); }

  // Effects that override these call them.
  void OnEnabled() override { Changed(); }
  void OnDisabled() override { Changed(); }
  void OnFieldsWritten() override { Changed(); }
};

}
