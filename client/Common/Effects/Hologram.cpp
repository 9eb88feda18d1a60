#include "client/Common/Effects/Hologram.h"

#include <algorithm>
#include <cmath>

#include "base/Random.h"
#include "engine/Core/Loop.h"
#include "engine/Draw/Material.h"
#include "engine/Ui/Image.h"

namespace Vorn {

using namespace engine;

Hologram::Hologram() {
  // Seven rows, of four and five cells in turn.
  for (int row = 0; row < 7; ++row) {
    int isOdd = row % 2;
    for (int i = 0; i < 4 + isOdd; ++i)
      hologramData_.emplace_back(0.5f * float(isOdd) - float(i), -row, 0, 0);
  }
}

void Hologram::SetUp(bool hologramize, std::shared_ptr<engine::Material> material) {
  materialCache = material;
  isHologramizeCache = hologramize;
  // Without the shimmer the material changes nothing, but what has one is drawn anew in every frame.
  if (auto* image = Owner().Get<Image>()) image->SetMaterial(hologramize ? material : nullptr);
  if (!material) return;
  if (hologramize) hasStartedCoroutines_ = true;
  material->Set("_Hologramize", hologramize ? 1.0f : 0.0f);
  material->SetKeyword("_HOLOGRAMIZE_ON", hologramize);
}

bool Hologram::CanFade() const { return base::Random::Fraction() < startFadingProbabilityPerFrame; }

void Hologram::OnEnabled() {
  if (debug && materialCache) SetUp(isHologramizeCache, materialCache);
}

void Hologram::OnFrame() {
  if (!hasStartedCoroutines_ || !materialCache) return;
  for (std::size_t i = 0; i < CellCount; ++i) {
    Fade& fade = fades_[i];
    fade.elapsed += Loop::Delta();
    if (fade.elapsed >= fade.duration) {
      if (!CanFade()) continue;
      fade = {0, base::Random::Between(minFadingDuration, maxFadingDuration),
              base::Random::Between(minFadingAlpha, maxFadingAlpha)};
      if (fade.duration <= 0) continue;
    }
    hologramData_[i].z = fadingAlpha.At(fade.elapsed / fade.duration) * fade.strength;
  }
  static const Property data("_HologramData");
  materialCache->Set(data, hologramData_);
  Object::NoteChange();
}

}
