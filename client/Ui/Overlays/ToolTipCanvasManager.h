#pragma once

#include "client/Ui/Overlays/OverlayCanvas.h"
#include "client/Ui/Overlays/TooltipManage.h"

namespace Vorn {

// The layer on which the board beside a tapped icon tells what the icon is.
class ToolTipCanvasManager {
public:
  static void Initialize() { Initialize("ui/ToolTipCanvas"); }
  static void SetCamera(engine::Handle<engine::Camera> camera = nullptr) { canvas_.SetCamera(camera); }
  // Beside a point of the world, which on a canvas is what Object::Position gives.
  static void Open(const base::Text& title, const base::Text& description, float point_x, float point_y);
  // Another layer with boards of its own look, from now on.
  static void ChangePrefab(std::string_view path);

private:
  static void Initialize(std::string_view path);

  static inline OverlayCanvas canvas_{"ForegroundCamera"};
  static inline engine::Handle<TooltipManage> tooltipManage_;
};

}
