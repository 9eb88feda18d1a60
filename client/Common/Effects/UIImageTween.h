#pragma once

// Moves one element by curves while it is shown, and puts it back as it was when it is hidden. A channel acts
// when its own flag and that of its group are set. Curves run over one pass, from 0 to 1
// (engine/Motion/Curve.h):
//
//   Arrow
//     + Image sprite=arrow
//     + UIImageTween loops=-1 duration=0.8 localScaleEnabled=true localScaleX=1>1.2>>1

#include "engine/Core/Object.h"
#include "engine/Motion/Curve.h"

namespace CommonEffectScripts {

// The channels that place an element in its parent. Position and size act on an axis whose anchors coincide,
// the offsets on one that is stretched.
class UIImageTweenFrame : public engine::Component {
public:
  bool transformEnabled = false;
  bool localPositionXEnabled = false, localPositionYEnabled = false, localPositionZEnabled = false;
  bool sizeWEnabled = false, sizeHEnabled = false;
  bool offsetLeftEnabled = false, offsetTopEnabled = false, offsetRightEnabled = false,
       offsetBottomEnabled = false;
  bool pivotEnabled = false, pivotXEnabled = false, pivotYEnabled = false;
  engine::Curve localPositionX{0.0f}, localPositionY{0.0f}, localPositionZ{0.0f};
  engine::Curve sizeW{100.0f}, sizeH{100.0f};
  // Inward distances from the parent's edges.
  engine::Curve offsetLeft{0.0f}, offsetTop{0.0f}, offsetRight{0.0f}, offsetBottom{0.0f};
  engine::Curve pivotX{0.5f}, pivotY{0.5f};
  FIELDS(transformEnabled, localPositionXEnabled, localPositionYEnabled, localPositionZEnabled, sizeWEnabled,
         sizeHEnabled, offsetLeftEnabled, offsetTopEnabled, offsetRightEnabled, offsetBottomEnabled,
         pivotEnabled, pivotXEnabled, pivotYEnabled, localPositionX, localPositionY, localPositionZ, sizeW,
         sizeH, offsetLeft, offsetTop, offsetRight, offsetBottom, pivotX, pivotY)

protected:
  void TweenFrame(float rate);
};

// The channels that turn and scale it. Without their 3D flags the z curve turns it and the x curve scales all
// axes, whatever the axes' own flags say.
class UIImageTweenTurn : public UIImageTweenFrame {
public:
  bool localRotationEnabled = false, localRotation3D = false;
  bool localRotationXEnabled = false, localRotationYEnabled = false, localRotationZEnabled = false;
  bool localScaleEnabled = false, localScale3D = false;
  bool localScaleXEnabled = false, localScaleYEnabled = false, localScaleZEnabled = false;
  engine::Curve localRotationX{0.0f}, localRotationY{0.0f}, localRotationZ{0.0f};
  engine::Curve localScaleX{1.0f}, localScaleY{1.0f}, localScaleZ{1.0f};
  BASE(UIImageTweenFrame)
  FIELDS(localRotationEnabled, localRotation3D, localRotationXEnabled, localRotationYEnabled,
         localRotationZEnabled, localScaleEnabled, localScale3D, localScaleXEnabled, localScaleYEnabled,
         localScaleZEnabled, localRotationX, localRotationY, localRotationZ, localScaleX, localScaleY,
         localScaleZ)

protected:
  void TweenTurn(float rate);
};

class UIImageTween : public UIImageTweenTurn {
public:
  static constexpr float minDuration = 0.0001f, minOffset = 0;
  // As a number of passes: for ever.
  static constexpr int32_t minLoops = -1;

  // The colour comes from `color`, or with `colorCurveEditing` from the four curves.
  bool colorEnabled = false, colorCurveEditing = false;
  bool colorREnabled = false, colorGEnabled = false, colorBEnabled = false, colorAEnabled = false;
  bool fillAmountEnabled = false, canvasGroupAlphaEnabled = false;
  engine::ColourTrack color;
  engine::Curve colorR{1.0f}, colorG{1.0f}, colorB{1.0f}, colorA{1.0f};
  engine::Curve fillAmount{1.0f}, canvasGroupAlpha{1.0f};
  BASE(UIImageTweenTurn)
  FIELDS(duration, loops, offset, colorEnabled, colorCurveEditing, colorREnabled, colorGEnabled,
         colorBEnabled, colorAEnabled, fillAmountEnabled, canvasGroupAlphaEnabled, color, colorR, colorG,
         colorB, colorA, fillAmount, canvasGroupAlpha)

  void OnEnabled() override;
  void OnDisabled() override { ResetToDefaults(); }
  void OnFieldsWritten() override;

  // Each is raised to its lower bound. The offset is the phase to begin at, in passes.
  void SetDuration(float seconds);
  void SetLoops(int32_t passes);
  void SetOffset(float phase);
  // Stores the curve with its keys' times moved into the pass: SetCurve(&UIImageTween::sizeW, curve).
  void SetCurve(engine::Curve UIImageTween::* channel, engine::Curve curve);

  void Play();
  void Stop() { playing_.Stop(); }
  void Restart() { Stop(), Play(); }
  OPERATIONS(Play, Stop, Restart)
  // Applies all channels at one moment of a pass.
  void Tween(float rate);
  void BackUpDefaults();
  void ResetToDefaults();

  float Duration() const { return duration; }
  int32_t Loops() const { return loops; }
  float Offset() const { return offset; }

private:
  engine::Routine<> Run();

  float duration = 1;
  int32_t loops = 0;
  float offset = 0;
  engine::Started<> playing_;

  engine::Anchoring defaultAnchoring;
  engine::Vec3 defaultLocalPosition{0}, defaultLocalRotation{0}, defaultLocalScale{1};
  engine::Colour defaultColor;
  float defaultFillAmount = 1, defaultCanvasGroupAlpha = 1;
};

}
