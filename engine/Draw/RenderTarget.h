#pragma once

#include "engine/Draw/Texture.h"

namespace engine {

// A picture that is drawn into and can be shown like any other. Main thread only.
class RenderTarget final : public Texture {
public:
  RenderTarget(int width, int height) : Texture(width, height) {}
  ~RenderTarget() override;

  // A new size empties the picture.
  void Resize(int width, int height);

  unsigned Name() override;
  unsigned Framebuffer();

private:
  void Release();

  unsigned framebuffer_ = 0, stencil_ = 0;
};

}
