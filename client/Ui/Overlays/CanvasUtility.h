#pragma once

#include "engine/Core/Object.h"

namespace Vorn {

// How a canvas follows the shape of the screen, so that every scene looks the same on tall and on wide
// phones. Canvases that are scaled otherwise are left alone, and so are objects without one.
class CanvasUtility {
public:
  // By the height; while the screen is narrower than 9:16, by the width.
  static void SettingCanvasScaler(engine::Object* canvasObject);
  // 0 follows the width, 1 the height; below 0 whichever leaves the whole design on the screen.
  static void SettingCanvasScalerForce(engine::Object* canvasObject, float param);
};

}
