#include "client/Ui/Overlays/OverlayCanvas.h"

#include "client/Ui/Instantiate.h"
#include "client/Ui/Overlays/CanvasUtility.h"
#include "engine/Core/Loop.h"

namespace Vorn {

void OverlayCanvas::Initialize(std::string_view path) {
  if (IsInitialized()) return;
  canvas_ = Instantiate<engine::Canvas>(path);
  canvas_->Owner().KeepOverScenes();
  CanvasUtility::SettingCanvasScaler(&canvas_->Owner());
}

void OverlayCanvas::Remove() {
  if (canvas_.Lives()) canvas_->Owner().Destroy();
  canvas_ = nullptr;
}

void OverlayCanvas::SetCamera(engine::Handle<engine::Camera> camera) {
  if (!IsInitialized()) return;
  if (!camera.Lives()) {
    auto tagged = engine::Loop::FindByTag(cameraTag_);
    camera = tagged.empty() ? nullptr : tagged.front()->Get<engine::Camera>();
  }
  canvas_->camera = camera;
}

}
