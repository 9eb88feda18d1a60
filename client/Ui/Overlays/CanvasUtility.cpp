#include "client/Ui/Overlays/CanvasUtility.h"

#include "engine/Ui/Canvas.h"

namespace Vorn {

void CanvasUtility::SettingCanvasScaler(engine::Object* canvasObject) {
  SettingCanvasScalerForce(canvasObject, -1);
}

void CanvasUtility::SettingCanvasScalerForce(engine::Object* canvasObject, float param) {
  auto* canvas = canvasObject ? canvasObject->Get<engine::Canvas>() : nullptr;
  if (!canvas || canvas->scaling != engine::CanvasScale::Match) return;
  canvas->match = param;
  canvas->Fit();
}

}
