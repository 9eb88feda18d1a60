#pragma once

#include "client/Ui/Overlays/OverlayCanvas.h"

namespace Vorn {

// The topmost layer of all, which shows where the screen is touched.
class TapEffectCanvasManager {
public:
  static void Initialize() { canvas_.Initialize("ui/TapEffectCanvas"); }
  static void SetCamera(engine::Handle<engine::Camera> camera = nullptr) { canvas_.SetCamera(camera); }

private:
  static inline OverlayCanvas canvas_{"TapEffectCamera"};
};

}
