/*
 * Drives an element's properties along curves while the component is enabled. OnEnabled stores the
 * element's state and starts Run, which each frame turns the elapsed time into a rate from 0 to 1
 * and passes it to Tween. Tween applies placement first, then rotation and scale, then colour,
 * fill and group alpha. Disabling writes the stored state back, so the backup has to be taken
 * before the first Tween.
 */
#include "client/Common/Effects/UIImageTween.h"

#include <cmath>

#include "client/Common/Effects/EffectUtil.h"
#include "engine/Core/Loop.h"
#include "engine/Ui/CanvasGroup.h"
#include "engine/Ui/Image.h"

namespace CommonEffectScripts {

using namespace engine;

namespace {

// Leaves the value alone when the channel is off, so a caller can read a whole struct, drive some
// parts of it and write it back with the others unchanged.
void Drive(float& value, bool isEnabled, const Curve& curve, float rate) {
  if (isEnabled) value = curve.At(rate);
}

}

void UIImageTweenFrame::TweenFrame(float rate) {
  Object& element = Owner();
  if (transformEnabled) {
    bool isFixedX = element.Anchors().anchorMin.x == element.Anchors().anchorMax.x;
    bool isFixedY = element.Anchors().anchorMin.y == element.Anchors().anchorMax.y;
    Vec3 position = element.LocalPosition();
    Drive(position.x, isFixedX && localPositionXEnabled, localPositionX, rate);
    Drive(position.y, isFixedY && localPositionYEnabled, localPositionY, rate);
    Drive(position.z, localPositionZEnabled, localPositionZ, rate);
    element.SetLocalPosition(position);

    // Fetched only after the position has been set, so that SetAnchors writes back a current
    // frame.
    Anchoring frame = element.Anchors();
    Drive(frame.size.x, isFixedX && sizeWEnabled, sizeW, rate);
    Drive(frame.size.y, isFixedY && sizeHEnabled, sizeH, rate);
    element.SetAnchors(frame);

    Rect insets = element.Insets();
    Drive(insets.low.x, !isFixedX && offsetLeftEnabled, offsetLeft, rate);
    Drive(insets.low.y, !isFixedY && offsetBottomEnabled, offsetBottom, rate);
    // The curve holds an inward distance while the high inset counts outward, hence the sign: a
    // curve value of 20 is stored as -20.
    if (!isFixedX && offsetRightEnabled) insets.high.x = -offsetRight.At(rate);
    if (!isFixedY && offsetTopEnabled) insets.high.y = -offsetTop.At(rate);
    // With both axes fixed nothing above touches the insets, and this write is skipped.
    if (insets != element.Insets()) element.SetInsets(insets);
  }
  if (pivotEnabled) {
    Anchoring frame = element.Anchors();
    Drive(frame.pivot.x, pivotXEnabled, pivotX, rate);
    Drive(frame.pivot.y, pivotYEnabled, pivotY, rate);
    element.SetAnchors(frame);
  }
}

void UIImageTweenTurn::TweenTurn(float rate) {
  if (localRotationEnabled) {
    Vec3 angles = Owner().LocalAngles();
    Drive(angles.x, localRotation3D && localRotationXEnabled, localRotationX, rate);
    Drive(angles.y, localRotation3D && localRotationYEnabled, localRotationY, rate);
    Drive(angles.z, !localRotation3D || localRotationZEnabled, localRotationZ, rate);
    Owner().SetLocalAngles(angles);
  }
  if (localScaleEnabled) {
    Vec3 scale = localScale3D ? Owner().LocalScale() : Vec3(localScaleX.At(rate));
    Drive(scale.x, localScale3D && localScaleXEnabled, localScaleX, rate);
    Drive(scale.y, localScale3D && localScaleYEnabled, localScaleY, rate);
    Drive(scale.z, localScale3D && localScaleZEnabled, localScaleZ, rate);
    Owner().SetLocalScale(scale);
  }
}

void UIImageTween::Tween(float rate) {
  TweenFrame(rate);
  TweenTurn(rate);
  auto* image = Owner().Get<Image>();
  if (image && colorEnabled) {
    // Curve editing starts from the image's present colour, so components whose flags are off keep
    // their value. Otherwise the track supplies all four and the Drive calls below do nothing.
    Colour colour = colorCurveEditing ? image->GetColour() : color.At(rate);
    Drive(colour.r, colorCurveEditing && colorREnabled, colorR, rate);
    Drive(colour.g, colorCurveEditing && colorGEnabled, colorG, rate);
    Drive(colour.b, colorCurveEditing && colorBEnabled, colorB, rate);
    Drive(colour.a, colorCurveEditing && colorAEnabled, colorA, rate);
    image->SetColour(colour);
  }
  if (image && image->GetSprite() && image->kind == ImageKind::Filled && fillAmountEnabled)
    image->SetFill(fillAmount.At(rate));
  auto* group = Owner().Get<CanvasGroup>();
  if (group && canvasGroupAlphaEnabled) group->SetAlpha(canvasGroupAlpha.At(rate));
}

void UIImageTween::OnEnabled() {
  BackUpDefaults();
  Play();
}

void UIImageTween::OnFieldsWritten() { SetDuration(duration), SetLoops(loops), SetOffset(offset); }

// The lower bound lies above 0 because Run divides by the duration.
void UIImageTween::SetDuration(float seconds) { duration = Util::ClampMin(seconds, minDuration); }

void UIImageTween::SetLoops(int32_t passes) { loops = Util::ClampMin(passes, minLoops); }

void UIImageTween::SetOffset(float phase) { offset = Util::ClampMin(phase, minOffset); }

void UIImageTween::SetCurve(Curve UIImageTween::* channel, Curve curve) {
  // The parameter is a copy, so the caller's own keys keep their times.
  Util::ClampKeyTimes01(curve.keys);
  this->*channel = std::move(curve);
}

void UIImageTween::Play() { playing_ = Start(Run()); }

Routine<> UIImageTween::Run() {
  bool isEndless = loops == minLoops;
  // Loops of 0 and 1 both mean one pass. The offset uses up part of the total: a duration of 2, an
  // offset of 0.25 and 3 loops run from 0.5 to 6 seconds. A finite run whose offset reaches the
  // number of passes applies nothing.
  double elapsed = duration * offset, total = duration * float(std::max(loops, 1));
  while (isEndless || elapsed < total) {
    elapsed += Loop::Delta();
    // A finite run is made to end on exactly 1, since the remainder would wrap to the start: 6.01
    // seconds with passes of 2 would give 0.005.
    Tween(!isEndless && elapsed >= total ? 1 : float(std::fmod(elapsed, duration) / duration));
    co_await NextFrame();
  }
}

// Called while a run is under way, this would store the tweened state as the one to return to.
void UIImageTween::BackUpDefaults() {
  defaultAnchoring = Owner().Anchors();
  defaultLocalPosition = Owner().LocalPosition();
  defaultLocalRotation = Owner().LocalAngles();
  defaultLocalScale = Owner().LocalScale();
  if (auto* image = Owner().Get<Image>())
    defaultColor = image->GetColour(), defaultFillAmount = image->GetFill();
  if (auto* group = Owner().Get<CanvasGroup>()) defaultCanvasGroupAlpha = group->GetAlpha();
}

void UIImageTween::ResetToDefaults() {
  Owner().SetLocalPosition(defaultLocalPosition);
  if (Owner().HasFrame()) Owner().SetAnchors(defaultAnchoring);
  Owner().SetLocalAngles(defaultLocalRotation);
  Owner().SetLocalScale(defaultLocalScale);
  // Colour and fill are put back whether or not their channels were on, so changes made to them
  // from elsewhere in the meantime are lost as well.
  if (auto* image = Owner().Get<Image>()) image->SetColour(defaultColor), image->SetFill(defaultFillAmount);
  if (auto* group = Owner().Get<CanvasGroup>()) group->SetAlpha(defaultCanvasGroupAlpha);
}

}
