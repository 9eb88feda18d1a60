#pragma once

// The sparks of a touch, with a line between every two of them. The particles are those of an engine::Effect;
// each line takes the colours of its ends and the alpha of the fainter one.

#include <functional>
#include <list>
#include <optional>

#include "engine/Core/Object.h"
#include "engine/Draw/Mesh.h"

namespace Vorn {

struct ParticleStyle {
  // In the world.
  engine::Vec3 position{0, 0, 0};
  engine::Colour32 color;
};

struct ParticleData {
  uint32_t id = 0;
  ParticleStyle style;
};

// Beside a WorldLine.
class TapEffectLine : public engine::Component {
public:
  // A shown copy under the same parent.
  TapEffectLine& Clone() const;
  void Draw(const ParticleStyle& start, const ParticleStyle& end);
  void Delete() { Owner().Destroy(); }
};

struct ParentParticle;

// The later particle of a pair, which owns their line.
struct ChildParticle : ParticleData {
  const ParentParticle* parent = nullptr;
  engine::Handle<TapEffectLine> line;

  void DrawLine() const;
  void DeleteLine();
};

struct ParentParticle : ParticleData {
  std::vector<ChildParticle> childParticles;
};

// Beside an Effect: its living particles, in an order in which each keeps its place from frame to frame.
class TapEffectParticle : public engine::Component {
public:
  void OnFrame() override;

  // `callback` runs when the effect has ended.
  void SetAutoDeletion(std::function<void()> callback);

  std::size_t AliveParticleCount() const { return aliveParticles.size(); }
  std::vector<uint32_t> GetCurrentIds() const;
  uint32_t GetCurrentIdAt(std::size_t i) const { return aliveParticles[i].id; }
  engine::Vec3 GetCurrentPositionAt(std::size_t i) const { return aliveParticles[i].style.position; }
  engine::Colour32 GetCurrentColorAt(std::size_t i) const { return aliveParticles[i].style.color; }

private:
  std::vector<ParticleData> aliveParticles;
  // Ids by their place. A new one takes the place that was freed last.
  std::vector<std::optional<uint32_t>> orderedUIdTable;
  std::vector<std::size_t> freePlaces_;
};

class TapEffectController : public engine::Component {
public:
  engine::Handle<TapEffectParticle> tapEffectParticle;
  // The line that is copied for each pair.
  engine::Handle<TapEffectLine> tapEffectLine;
  bool deleteAutomatically = true;
  FIELDS(tapEffectParticle, tapEffectLine, deleteAutomatically)

  void OnStarted() override;
  // After the particles have moved.
  void OnLate() override;

  // The whole object goes when the particles have ended.
  void SetAutoDeletion();

private:
  void RegisterPairs();
  void DeleteDead();

  std::list<ParentParticle> _ParentParticles;
};

}
