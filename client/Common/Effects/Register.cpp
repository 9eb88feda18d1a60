/*
 * Registers the effect components with the engine under fixed names, which are the names that
 * templates use to add them to an object.
 */
#include "client/Common/Effects/CameraPasses.h"
#include "client/Common/Effects/Hologram.h"
#include "client/Common/Effects/ParticlePrefab.h"
#include "client/Common/Effects/TextEffects.h"
#include "client/Common/Effects/UIImageTween.h"
#include "client/Common/Effects/UnifiedShader.h"

namespace Vorn {

void RegisterCommonEffects() {
  using engine::RegisterComponent;
  // Each string equals its class's name without the namespace. Templates refer to the string, so
  // renaming a class alone does not affect them, but changing the string does.
  RegisterComponent<BlurObject>("BlurObject");
  RegisterComponent<Hologram>("Hologram");
  RegisterComponent<CommonEffectScripts::ParticlePrefab>("ParticlePrefab");
  RegisterComponent<CommonEffectScripts::UIImageTween>("UIImageTween");
  RegisterComponent<UnifiedShader::UnifiedShaderParticle>("UnifiedShaderParticle");
  RegisterComponent<UnifiedShader::UnifiedShaderUIImage>("UnifiedShaderUIImage");
  RegisterComponent<ZelkLightOutline>("ZelkLightOutline");
  RegisterComponent<ZelkOutline>("ZelkOutline");
  RegisterComponent<ZelkSpacer>("ZelkSpacer");
  RegisterComponent<ZelkVideo>("ZelkVideo");
}

}
