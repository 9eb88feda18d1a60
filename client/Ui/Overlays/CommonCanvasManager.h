#pragma once

#include "client/Ui/Overlays/OverlayCanvas.h"

namespace Vorn {

// Carries what any scene may call up: toasts and the lessons of the tutorial.
class CommonCanvasManager {
public:
  static void Initialize() { canvas_.Initialize("ui/CommonCanvas"); }
  static void SetCamera(engine::Handle<engine::Camera> camera = nullptr) { canvas_.SetCamera(camera); }

private:
  static inline OverlayCanvas canvas_{"ForegroundCamera"};
};

}
