#pragma once

#include "engine/Core/Object.h"

namespace Vorn {

// Sparks fly wherever a finger comes down, on whatever scene. Of several fingers only the first one counts.
class TapEffect : public engine::Component {
public:
  // Where the sparks are put.
  engine::Handle<engine::Object> _parentTransform;
  // Their template.
  std::string _tapEffectPrefab;
  FIELDS(_parentTransform, _tapEffectPrefab)

  // A place in pixels from the lower left corner. What lies beyond the screen is drawn at its edge.
  void GenerateTapEffect(engine::Vec2 screenPosition);

  void OnFrame() override;
};

}
