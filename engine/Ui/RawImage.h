#pragma once

#include "engine/Ui/Graphic.h"
#include "engine/View/Camera.h"

namespace engine {

// Any texture in a frame, or what a camera draws into its picture.
class RawImage : public Graphic {
public:
  void SetTexture(std::shared_ptr<Texture> texture);
  void SetCamera(Handle<Camera> value);
  // The part of the texture that is shown: left, lower edge, width and height.
  Vec4 uv{0, 0, 1, 1};
  BASE(Graphic)
  FIELDS(camera, uv)

protected:
  void Fill(Mesh& mesh, const Painter& painter) override;
  std::shared_ptr<Texture> GetTexture() const override;

private:
  Handle<Camera> camera;
  std::shared_ptr<Texture> texture_;
};

}
