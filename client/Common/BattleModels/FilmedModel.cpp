/*
 * Turns a model into the large figure that a camera rig films, then plays body and hair motions
 * together. Both functions reach the model's joints through CharacteAttachPoint::Of, which adds
 * that component if needed, and skip whatever part the model lacks.
 */
#include "client/Common/BattleModels/FilmedModel.h"

#include "client/Common/BattleModels/CharacteAttachPoint.h"
#include "engine/Figures/Figure.h"
#include "engine/Files/Assets.h"

namespace Battle {

using namespace engine;
using Vorn::CharacteAttachPoint;

void PrepareForFilming(Object& model, float height) {
  // World units in one of the figure's: it is then about 1.75 high.
  constexpr float lifeSize = 0.0016f;
  model.SetLocalPosition({0, 0, 0});
  model.SetLocalScale(Vec3(1));
  if (auto* figure = model.Get<Figure>()) figure->scale = lifeSize;
  if (auto* animator = model.Get<Animator>()) {
    animator->controller = Controller::Load(Bundle::BuiltIn(), "controllers/filmed");
    // The controller was assigned directly, so the animator has to be told of it.
    animator->OnFieldsWritten();
  }
  if (auto* offset = CharacteAttachPoint::Of(model).Find(CharacteAttachPoint::Position_Offset))
    offset->SetLocalPosition({0, height, 0});
}

void PlayWithHair(Object& model, const std::string& motion) {
  if (auto* animator = model.Get<Animator>()) animator->Play(motion);
  auto hairRoot = CharacteAttachPoint::Of(model).HairRoot;
  auto* hair = hairRoot ? hairRoot->Get<Animator>() : nullptr;
  // "Win" becomes "Win_Hair"; hair without a controller is left alone.
  if (hair && hair->controller) hair->Play(motion + "_Hair");
}

}
