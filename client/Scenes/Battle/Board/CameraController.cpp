/*
 * Moves the camera over the board and ties its zoom to a slider. Panning and turning change the
 * anchor, zooming only the local z of the camera. Init has to run before Move, which keeps the
 * anchor within the board's size. The slider writes to the camera when its value changes and is
 * set from it late in each frame, so it also follows a zoom made elsewhere.
 */
#include "client/Scenes/Battle/Board/CameraController.h"

#include <algorithm>

#include "core/Battle/Field/CombatZone.h"
#include "engine/Controls/Slider.h"
#include "engine/Motion/Tweens.h"
#include "engine/View/Camera.h"

namespace Battle::UI {

void CameraController::OnCreated() {
  traceTarget = defaultTraceTarget;
  // Kept apart because OnFrame overwrites the camera's angle; working from the live value would
  // add up frame by frame.
  designFieldOfView_ = targetCamera->fieldOfView;
}

void CameraController::OnFrame() {
  constexpr float DesignShape = 1920.0f / 1080;
  auto pixels = targetCamera->Look().Pixels();
  // The angle is small enough to grow evenly with the height.
  targetCamera->fieldOfView =
      designFieldOfView_ * std::max(1.0f, pixels.y / std::max(pixels.x, 1.0f) / DesignShape);
}

void CameraController::Init(const CombatZone& combatZone) {
  maxX = float(combatZone.SizeX), maxY = float(combatZone.SizeY);
  // A board of 6 by 10 puts the anchor at (3, 0, 5).
  anchor->SetLocalPosition({maxX / 2, 0, maxY / 2});
  defaultTraceTarget->SetLocalPosition(anchor->LocalPosition());
  PositionReset();
}

void CameraController::SetStartWavePosition() {
  // A wave-start movement that is still running would pull the camera away again.
  engine::KillTweens(*this);
  targetCamera->Owner().SetLocalPosition(waveStartCameraPosition);
}

// Only z is moved, so x and y stay as SetStartWavePosition left them.
void CameraController::WaveStartAnimation(std::function<void()> callback) {
  engine::Sequence(*this)
      .Wait(1)
      .Append(engine::MoveZTo(targetCamera->Owner(), defaultCameraPosition.z, 1))
      .OnEnd(std::move(callback));
}

// The board lies diagonally to the drag. A vector of (10, 0) moves the anchor by -5 in x and +5 in
// z, (0, 10) by -5 in both. Each axis is clamped by itself, so at one edge the anchor still slides
// along it.
void CameraController::Move(engine::Vec2 vector) {
  auto half = vector / 2.0f;
  auto place = anchor->LocalPosition();
  place.x = std::clamp(place.x - half.x - half.y, 0.0f, maxX);
  place.z = std::clamp(place.z + half.x - half.y, 0.0f, maxY);
  anchor->SetLocalPosition(place);
}

void CameraController::Zoom(float value) { SetZoom(GetZoom() - value); }

void CameraController::SetZoom(float value) {
  auto place = targetCamera->Owner().LocalPosition();
  place.z = std::clamp(value, ZoomMin, ZoomMax);
  targetCamera->Owner().SetLocalPosition(place);
}

void CameraController::PositionReset() {
  traceTarget = defaultTraceTarget;
  targetCamera->Owner().SetLocalPosition(defaultCameraPosition);
  anchor->SetLocalAngles(defaultRotation);
}

void CameraController::SetRotate(float x, float y, float z) { anchor->SetLocalAngles({x, y, z}); }

void CameraController::RotateDelta(engine::Vec2 delta) {
  auto angles = anchor->LocalAngles();
  SetRotate(angles.x - delta.y, angles.y - delta.x, angles.z);
}

float CameraController::GetZoom() const { return targetCamera->Owner().LocalPosition().z; }

float CameraController::GetZoomRate() const {
  // The wave's start position is set without the zoom limits, so the result is held at 1 at most.
  return std::min(std::abs(GetZoom() - ZoomMin) / (ZoomMax - ZoomMin), 1.0f);
}

void CameraZoomInput::Setup(engine::Handle<CameraController> target) {
  zoomSlider->SetRange(CameraController::ZoomMin, CameraController::ZoomMax);
  zoomSlider->SetSilently(CameraController::ZoomMin);
  targetCC = target;
}

void CameraZoomInput::OnLate() {
  // Set silently, or the slider would send the camera's own value back through OnValueChange.
  if (targetCC) zoomSlider->SetSilently(targetCC->GetZoom());
}

void CameraZoomInput::OnValueChange() {
  if (targetCC) targetCC->SetZoom(zoomSlider->Value());
}

// Not silent, unlike OnLate, since the camera is to follow through OnValueChange.
void CameraZoomInput::OnPlusButton() { zoomSlider->SetValue(zoomSlider->Value() + ButtonZoomValue); }
void CameraZoomInput::OnMinusButton() { zoomSlider->SetValue(zoomSlider->Value() - ButtonZoomValue); }

}
