#pragma once

#include <string>
#include <string_view>

#include "engine/Ui/Canvas.h"

namespace Vorn {

// A canvas that lies over every scene from the start of the program to its end. Scenes whose cameras draw
// over the screen's canvases tag one, and the canvas then hangs before that camera; otherwise it lies over
// all of them.
class OverlayCanvas {
public:
  explicit OverlayCanvas(std::string cameraTag) : cameraTag_(std::move(cameraTag)) {}

  bool IsInitialized() const { return bool(canvas_); }
  // Only the first call builds the template.
  void Initialize(std::string_view path);
  // The next Initialize builds it anew.
  void Remove();
  // Without a camera the tagged one is taken.
  void SetCamera(engine::Handle<engine::Camera> camera);
  engine::Canvas& Canvas() const { return *canvas_; }

private:
  std::string cameraTag_;
  engine::Handle<engine::Canvas> canvas_;
};

}
