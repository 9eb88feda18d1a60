#pragma once

// Makes the image on its object shimmer: 31 cells of a honeycomb light up at random, each by itself. The
// switch is a setting of the material, so all images that share a material share it too.

#include <array>
#include <memory>

#include "engine/Core/Object.h"
#include "engine/Motion/Curve.h"
#include "engine/View/MaterialText.h"

namespace Vorn {

class Hologram : public engine::Component {
public:
  // The chance in each frame that a resting cell begins to fade.
  float startFadingProbabilityPerFrame = 0.1f;
  // Seconds, and strengths from 0 to 1.
  float minFadingDuration = 0.5f, maxFadingDuration = 1;
  float minFadingAlpha = 0.5f, maxFadingAlpha = 1;
  // Enabling the component repeats the last SetUp.
  bool debug = false;
  // A cell's brightness over the time of its fade.
  engine::Curve fadingAlpha = engine::Curve::Read("0/1");
  FIELDS(startFadingProbabilityPerFrame, minFadingDuration, maxFadingDuration, minFadingAlpha, maxFadingAlpha,
         debug, fadingAlpha, materialCache, isHologramizeCache)

  Hologram();
  void SetUp(bool hologramize, std::shared_ptr<engine::Material> material);
  // Draws whether a resting cell begins to fade in this frame.
  bool CanFade() const;

  void OnEnabled() override;
  void OnDisabled() override { hasStartedCoroutines_ = false; }
  void OnFrame() override;

private:
  static constexpr std::size_t CellCount = 31;
  struct Fade {
    float elapsed = 0, duration = 0, strength = 0;
  };

  // x and y name the cell, z is its brightness.
  std::vector<engine::Vec4> hologramData_;
  std::array<Fade, CellCount> fades_;
  std::shared_ptr<engine::Material> materialCache;
  bool isHologramizeCache = false, hasStartedCoroutines_ = false;
};

}
