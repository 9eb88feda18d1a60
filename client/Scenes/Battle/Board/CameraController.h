#pragma once

// The camera looks at a pivot on the board from a fixed angle. Panning moves the pivot and keeps it on the
// board; zooming moves the camera along its own axis.

#include "engine/Core/Object.h"
#include "engine/Motion/Tween.h"

namespace engine {
class Camera;
class Slider;
}

namespace Battle {
class CombatZone;
}

namespace Battle::UI {

class CameraController : public engine::Component {
public:
  // The camera's local z.
  static constexpr float ZoomMin = -80, ZoomMax = -20;
  static constexpr engine::Vec3 defaultRotation{40, 45, 0};
  static constexpr engine::Vec3 waveStartCameraPosition{0, -1, -100}, defaultCameraPosition{0, -1, -45};

  void Init(const CombatZone& combatZone);
  void SetStartWavePosition();
  // Waits a second, zooms in for another, then calls back.
  void WaveStartAnimation(std::function<void()> callback);

  // The board follows a finger that moves by `vector`.
  void Move(engine::Vec2 vector);
  // A positive value moves away.
  void Zoom(float value);
  void SetZoom(float value);
  void PositionReset();
  void SetRotate(float x, float y, float z);
  void RotateDelta(engine::Vec2 delta);

  float GetZoom() const;
  // 0 at the farthest, 1 at the nearest.
  float GetZoomRate() const;

  engine::Handle<engine::Object> anchor, defaultTraceTarget;
  engine::Handle<engine::Camera> targetCamera;
  FIELDS(anchor, targetCamera, defaultTraceTarget)
  engine::Handle<engine::Object> traceTarget;

  void OnCreated() override;
  // A screen that is narrower than the design shows as much of the board's width, and more of its height.
  void OnFrame() override;

private:
  float maxX = 0, maxY = 0;
  float designFieldOfView_ = 0;
};

// The zoom slider with its two buttons.
class CameraZoomInput : public engine::Component {
public:
  static constexpr float ButtonZoomValue = 1;

  void Setup(engine::Handle<CameraController> target);
  void OnValueChange();
  void OnPlusButton();
  void OnMinusButton();
  OPERATIONS(OnValueChange, OnPlusButton, OnMinusButton)

  engine::Handle<engine::Slider> zoomSlider;
  FIELDS(zoomSlider)

  // The grip follows pinch, wheel and the opening of a wave.
  void OnLate() override;

private:
  engine::Handle<CameraController> targetCC;
};

}
