/*
 * Watches the first touch and, in the frame in which it begins, puts a copy of the effect template
 * at that place under the parent object.
 */
#include "client/Ui/TapEffects/TapEffect.h"

#include "client/Ui/Instantiate.h"
#include "engine/Draw/Graphics.h"
#include "engine/Input/Input.h"
#include "engine/Ui/Canvas.h"

namespace Vorn {

void TapEffect::OnFrame() {
  auto& touches = engine::Input::Touches();
  if (touches.empty() || touches.front().phase != engine::TouchPhase::Began) return;
  GenerateTapEffect(touches.front().place);
}

void TapEffect::GenerateTapEffect(engine::Vec2 screenPosition) {
  auto* canvas = engine::Canvas::Of(Owner());
  if (!canvas) return;
  // On a screen 1080 wide, x = -5 becomes 0 and x = 1100 becomes 1080.
  engine::Vec2 place = glm::clamp(screenPosition, engine::Vec2(0), engine::Graphics::ScreenSize());
  auto& effect = Instantiate<engine::Object>(_tapEffectPrefab, _parentTransform.Get());
  effect.SetLocalPosition({canvas->ToLocal(place, *_parentTransform), 0});
}

}
