#pragma once

// An emitter whose particles are whole objects. While it is shown it puts copies of `sourcePrefab` at random
// points of its own frame, steadily and in bursts; size, scale and alpha of a copy follow curves over its
// life.
//
//   Sparkles box=0,0,400,300
//     + ParticlePrefab sourcePrefab=Spark maxPrefabs=12 bursts=0:5,1.5:8 alphaOverStartLifetime=1>>0
//     Spark off

#include "client/Common/Effects/MinMax.h"
#include "engine/Core/Object.h"

namespace engine {
class Image;
}

namespace CommonEffectScripts {

class ParticlePrefab : public engine::Component {
public:
  using MinMax = Vorn::MinMax;

  // In templates "time:count".
  class Burst {
  public:
    Burst() = default;
    Burst(float seconds, int32_t copies) : time(std::max(seconds, 0.0f)), count(std::max(copies, 0)) {}
    // Throws std::invalid_argument.
    explicit Burst(const std::string& text);

    // After the start delay.
    float Time() const { return time; }
    int32_t Count() const { return count; }

  private:
    float time = 0;
    int32_t count = 5;
  };

  engine::Handle<engine::Object> sourcePrefab;
  MinMax startLifetime{5}, startWidth = MinMax::hundred, startHeight = MinMax::hundred;
  // Whether x and y get scales of their own.
  bool startScaleIs2D = false;
  MinMax startScale = MinMax::one, startScaleX = MinMax::one, startScaleY = MinMax::one;
  std::vector<Burst> bursts;
  engine::Curve widthOverStartLifetime{1.0f}, heightOverStartLifetime{1.0f};
  engine::Curve scaleXOverStartLifetime{1.0f}, scaleYOverStartLifetime{1.0f}, alphaOverStartLifetime{1.0f};
  FIELDS(sourcePrefab, startDelay, maxPrefabs, rateOverTime, startLifetime, startWidth, startHeight,
         startScaleIs2D, startScale, startScaleX, startScaleY, bursts, widthOverStartLifetime,
         heightOverStartLifetime, scaleXOverStartLifetime, scaleYOverStartLifetime, alphaOverStartLifetime)

  void OnEnabled() override;
  void OnDisabled() override;
  void OnFieldsWritten() override;

  // Each is raised to 0.
  void SetStartDelay(float seconds);
  void SetMaxPrefabs(int32_t count);
  void SetRateOverTime(float perSecond);

private:
  struct ParticlePrefabData {
    ParticlePrefabData(engine::Object& copy, engine::Vec2 size, engine::Vec3 scale);

    engine::Handle<engine::Object> prefab;
    std::vector<engine::Handle<engine::Image>> UIImages;
  };

  // Ends with the seconds by which it has passed the delay.
  engine::Routine<float> Delay();
  engine::Routine<> EmitOverTime();
  engine::Routine<> EmitBursts();
  void Emit();
  engine::Routine<> Live(ParticlePrefabData data);

  float startDelay = 0;
  // 0 makes no copy at all.
  int32_t maxPrefabs = 0;
  float rateOverTime = 10;
  // Of the frame in the world, when the emitter was shown.
  std::array<engine::Vec3, 4> corners{};
  std::vector<engine::Handle<engine::Object>> aliveParticlePrefabs;
};

}
