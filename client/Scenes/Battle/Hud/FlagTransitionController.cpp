#include "client/Scenes/Battle/Hud/FlagTransitionController.h"

#include "base/Format.h"
#include "base/Log.h"
#include "base/Random.h"
#include "engine/Motion/Animator.h"

namespace FlagTransition {

using namespace engine;

namespace {

bool Show(Image& image, const FlagTransitionController::Sprites& sprites, int32_t index) {
  if (index < 0 || std::size_t(index) >= sprites.size()) return false;
  image.SetSprite(sprites[std::size_t(index)]);
  return true;
}

}

void FlagTransitionController::Initialize(int32_t waveNum, int32_t waveDenom, int32_t lineType,
                                          const std::vector<int32_t>& stainTypes) {
  Owner().Get<Animator>()->SetNumber("waveNum", float(waveNum));
  Show(*waveNumerator, waveNumberSprites, waveNum - 1);
  Show(*waveDenominator, waveNumberSprites, waveDenom - 1);
  if (Show(*line, lineSprites, lineType)) line->TakeOwnSize();
  for (std::size_t i = 0; i < stains.size(); ++i) {
    stains[i]->Owner().SetActive(i < stainTypes.size());
    if (i < stainTypes.size()) PlaceStain(*stains[i], stainTypes[i]);
  }
}

void FlagTransitionController::PlaceStain(Image& stain, int32_t type) {
  if (!Show(stain, stainSprites, type)) {
    base::Log::Mistake(base::Format("stains is max {0} => target: {1}", stainSprites.size(), type));
    Show(stain, stainSprites, 0);
  }
  stain.TakeOwnSize();
  Object& slot = stain.Owner();
  slot.SetLocalAngles(slot.LocalAngles() + Vec3(0, 0, base::Random::Between(0.0f, 360.0f)));
  Rect room = slot.Parent()->LocalRect();
  slot.SetOffset({base::Random::Between(room.low.x + stainPadding[0], room.high.x - stainPadding[1]),
                  base::Random::Between(room.low.y + stainPadding[3], room.high.y - stainPadding[2])});
}

void FlagTransitionController::OnAnimationEnd() {
  Owner().SetActive(false);
  // The callback may set the next one.
  if (auto complete = OnAnimationComplete) complete();
}

}
