#pragma once

// The surroundings of the board: ground where it has no zone, a square in front of it that fades into the
// background, and the houses, containers or hedges of its map chips along the two far edges.

#include "engine/Core/Object.h"

namespace engine {
struct Sprite;
class WorldSprite;
}

namespace Battle {
class CombatZone;
}

namespace Battle::UI {

class BoardScenery : public engine::Component {
public:
  void Build(const CombatZone& combatZone);

  // A picture that is published with a set of map chips; null when the set has none.
  static std::shared_ptr<engine::Sprite> ChipSprite(const std::string& materialName, const std::string& name);

  // Hidden originals: one lies on the ground, one faces the camera.
  engine::Handle<engine::WorldSprite> tile, block;
  engine::Handle<engine::Object> parts;
  FIELDS(tile, block, parts)

private:
  engine::WorldSprite& Put(const engine::WorldSprite& origin, std::shared_ptr<engine::Sprite> sprite,
                           int32_t x, int32_t y);
};

}
