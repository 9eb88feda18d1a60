#pragma once

#include <deque>

#include "core/Battle/Field/Track.h"
#include "engine/Core/Object.h"

namespace engine {
class WorldLine;
}

namespace Battle {

// Warns of a squad that is about to enter: a mark over its entrance, and two lights that run along its track.
class MigrationPath : public engine::Component {
public:
  static constexpr const char *TrailObjectPrefabPath = "Prefab/Battle/UI/Info/TrailObject",
                              *ExclamationMarkPrefabPath = "Prefab/Battle/UI/Info/ExclamationMark";
  // Zones a second.
  static constexpr float TrailSpeed = 10;

  void Setup(Coord startPoint, const Track& track);
  void SetupExclamationMark(Coord startPoint);
  void SetupTrailObject(Coord startPoint, const Track& track, float delay);
};

// Draws a line through the places where its object has lately been.
class Trail : public engine::Component {
public:
  engine::Handle<engine::WorldLine> line;
  // Seconds until a place is forgotten.
  float time = 0.6f;
  FIELDS(line, time)

  void OnLate() override;

private:
  std::deque<std::pair<double, engine::Vec3>> places_;
};

}
