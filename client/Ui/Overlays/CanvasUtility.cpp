#include "client/Ui/Overlays/CanvasUtility.h"

#include "engine/Draw/Graphics.h"
#include "engine/Ui/Canvas.h"

namespace Vorn {

void CanvasUtility::SettingCanvasScaler(engine::Object* canvasObject) {
  engine::Vec2 screen = engine::Graphics::ScreenSize();
  SettingCanvasScalerForce(canvasObject, screen.x / screen.y >= 0.5625f ? 1 : 0);
}

void CanvasUtility::SettingCanvasScalerForce(engine::Object* canvasObject, float param) {
  auto* canvas = canvasObject ? canvasObject->Get<engine::Canvas>() : nullptr;
  if (!canvas || canvas->scaling != engine::CanvasScale::Match) return;
  canvas->match = param;
  canvas->Fit();
}

}
