/*
 * Shows a texture as one quad over the frame. A texture that was set goes before the camera's
 * target, which is read only while the camera lives.
 */
#include "engine/Ui/RawImage.h"

namespace engine {

void RawImage::SetTexture(std::shared_ptr<Texture> texture) {
  texture_ = std::move(texture);
  Changed();
}

void RawImage::SetCamera(Handle<Camera> value) {
  camera = value;
  Changed();
}

std::shared_ptr<Texture> RawImage::GetTexture() const {
  if (texture_) return texture_;
  return camera.Lives() ? camera->target : nullptr;
}

void RawImage::Fill(Mesh& mesh, const Painter&) {
  mesh.AddQuad(Owner().LocalRect(), {{uv.x, uv.y}, {uv.x + uv.z, uv.y + uv.w}});
}

}
