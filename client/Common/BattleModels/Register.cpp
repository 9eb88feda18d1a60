/*
 * Registers the model components by name; clips use these names, as in "EffectEvent.EffectExec",
 * so a changed name must be changed there too.
 */
#include "client/Common/BattleModels/ModelEvents.h"

namespace Vorn {

void RegisterCommonBattleModels() {
  using engine::RegisterComponent;
  RegisterComponent<CharacteAttachPoint>("CharacteAttachPoint");
  RegisterComponent<EffectEvent>("EffectEvent");
  RegisterComponent<CallFaceAnimation>("CallFaceAnimation");
  RegisterComponent<CallWeaponAnimation>("CallWeaponAnimation");
  RegisterComponent<FaceUVScroll>("FaceUVScroll");
  RegisterComponent<ShadowController>("ShadowController");
}

}
