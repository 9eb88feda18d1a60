#pragma once

// The banner with which a wave begins. It plays by itself when it is shown, hides itself and then calls back.

#include <functional>

#include "engine/Ui/Image.h"

namespace FlagTransition {

class FlagTransitionController : public engine::Component {
public:
  using Sprites = std::vector<std::shared_ptr<engine::Sprite>>;

  engine::Handle<engine::Image> waveNumerator, waveDenominator, line;
  // The first digit is 1.
  Sprites waveNumberSprites, lineSprites, stainSprites;
  std::vector<engine::Handle<engine::Image>> stains;
  // Left, right, top, bottom: how far the stains stay from their parent's edges.
  engine::Vec4 stainPadding{0, 0, 0, 0};
  FIELDS(waveNumerator, waveDenominator, line, waveNumberSprites, lineSprites, stainSprites, stains,
         stainPadding)

  std::function<void()> OnAnimationComplete = [] {};

  // An image for whose number there is no sprite stays as it is. The animation waits for this call.
  void Initialize(int32_t waveNum, int32_t waveDenom, int32_t lineType,
                  const std::vector<int32_t>& stainTypes);
  // Called by the animation.
  void OnAnimationEnd();
  OPERATIONS(OnAnimationEnd)

private:
  void PlaceStain(engine::Image& stain, int32_t type);
};

}
