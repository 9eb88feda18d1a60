/*
 * Emits copies of a source object while the component is enabled and animates each over its
 * lifetime. Enabling starts two routines, one for the steady rate and one for bursts; both wait
 * out the start delay and then call Emit, which places a copy, lists it as alive and starts a Live
 * routine for it. That list is shared: Emit checks its length against the maximum, Live takes its
 * copy off at the end, and disabling destroys what is left.
 */
#include "client/Common/Effects/ParticlePrefab.h"

#include <cmath>
#include <map>

#include "base/Random.h"
#include "client/Common/Effects/EffectUtil.h"
#include "engine/Core/Loop.h"
#include "engine/Ui/Image.h"

namespace CommonEffectScripts {

using namespace engine;

ParticlePrefab::Burst::Burst(const std::string& text) {
  std::size_t colon = text.find(':');
  if (colon == text.npos) throw std::invalid_argument("time:count expected");
  *this = Burst(ReadNumber(text.substr(0, colon)), int32_t(ReadNumber(text.substr(colon + 1))));
}

// Live reads the size and scale back from the copy as its base values, so they have to be set here
// first.
ParticlePrefab::ParticlePrefabData::ParticlePrefabData(Object& copy, Vec2 size, Vec3 scale) : prefab(copy) {
  copy.SetSize(size);
  copy.SetLocalScale(scale);
  for (Image* image : copy.GetAllBelow<Image>(true)) UIImages.emplace_back(image);
}

void ParticlePrefab::OnEnabled() {
  aliveParticlePrefabs.clear();
  corners = Owner().Corners();
  Start(EmitOverTime());
  Start(EmitBursts());
}

void ParticlePrefab::OnDisabled() {
  for (auto& copy : std::exchange(aliveParticlePrefabs, {})) {
    if (copy.Lives()) Extensions::Destroy(*copy);
  }
}

void ParticlePrefab::OnFieldsWritten() {
  // The fields were written past their setters, so each goes through its own once more to be
  // clamped.
  SetStartDelay(startDelay), SetMaxPrefabs(maxPrefabs), SetRateOverTime(rateOverTime);
}

void ParticlePrefab::SetStartDelay(float seconds) { startDelay = Util::ClampMin(seconds, 0.0f); }

void ParticlePrefab::SetMaxPrefabs(int32_t count) { maxPrefabs = Util::ClampMin(count, 0); }

void ParticlePrefab::SetRateOverTime(float perSecond) { rateOverTime = Util::ClampMin(perSecond, 0.0f); }

Routine<float> ParticlePrefab::Delay() {
  // Counts up from minus the delay, so the result is the overshoot: a delay of 0.05 with frames of
  // 0.02 goes through -0.03 and -0.01 to 0.01, which is returned.
  float elapsed = -startDelay;
  // Always one frame at least: copies can't be added while the tree above them is being shown.
  do {
    if (elapsed < 0) elapsed += Loop::Delta();
    co_await NextFrame();
  } while (elapsed < 0);
  co_return elapsed;
}

Routine<> ParticlePrefab::EmitOverTime() {
  for (double elapsed = co_await Delay();; co_await NextFrame()) {
    double before = std::exchange(elapsed, elapsed + Loop::Delta());
    // Emits when time times rate passes a whole number, so at most once a frame: at a rate of 10,
    // going from 0.09 to 0.11 seconds takes the product from 0.9 to 1.1.
    if (std::floor(elapsed * rateOverTime) > std::floor(before * rateOverTime)) Emit();
  }
}

Routine<> ParticlePrefab::EmitBursts() {
  if (bursts.empty()) co_return;
  float elapsed = co_await Delay();
  // Equal times keep their order.
  std::multimap<float, Burst> ordered;
  for (const Burst& burst : bursts) ordered.emplace(burst.Time(), burst);
  for (auto& [time, burst] : ordered) {
    while (elapsed < time) {
      elapsed += Loop::Delta();
      co_await NextFrame();
    }
    for (int32_t i = 0; i < burst.Count(); ++i) Emit();
  }
}

void ParticlePrefab::Emit() {
  if (!sourcePrefab || std::ssize(aliveParticlePrefabs) >= maxPrefabs) return;
  Object& copy = sourcePrefab->Copy(&Owner());
  copy.SetActive(true);
  // The corners date from OnEnabled, so x and y ignore later moves of the emitter, while z is read
  // afresh.
  copy.SetPosition({MinMax(corners[0].x, corners[2].x).randomValue(),
                    MinMax(corners[0].y, corners[2].y).randomValue(), Owner().Position().z});
  copy.SetRotation({1, 0, 0, 0});
  Vec2 scale = startScaleIs2D ? Vec2(startScaleX.randomValue(), startScaleY.randomValue())
                              : Vec2(startScale.randomValue());
  aliveParticlePrefabs.emplace_back(copy);
  Start(Live({copy, {startWidth.randomValue(), startHeight.randomValue()}, {scale, 0}}));
}

Routine<> ParticlePrefab::Live(ParticlePrefabData data) {
  Vec2 size = data.prefab->Size();
  Vec3 scale = data.prefab->LocalScale();
  // The blend is drawn once, so all curves of this copy are read with the same value for its whole
  // life.
  float lifetime = startLifetime.randomValue(), blend = float(base::Random::Fraction());
  for (float living = 0; living < lifetime && data.prefab.Lives(); co_await NextFrame()) {
    living += Loop::Delta();
    // Capped because the last frame can pass the lifetime: 5.01 seconds of 5 would give 1.002.
    float age = std::min(living / lifetime, 1.0f);
    data.prefab->SetSize(size *
                         Vec2(widthOverStartLifetime.At(age, blend), heightOverStartLifetime.At(age, blend)));
    data.prefab->SetLocalScale(
        scale * Vec3(scaleXOverStartLifetime.At(age, blend), scaleYOverStartLifetime.At(age, blend), 1));
    for (auto& image : data.UIImages) {
      if (image) image->SetAlpha(alphaOverStartLifetime.At(age, blend));
    }
  }
  // An entry that stayed would go on counting against maxPrefabs.
  std::erase(aliveParticlePrefabs, data.prefab);
  if (data.prefab.Lives()) Extensions::Destroy(*data.prefab);
}

}
