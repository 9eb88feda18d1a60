/*
 * Registers four component types under their class names, for templates to use once this has run.
 */
#include "engine/Motion/Register.h"

#include "engine/Effects/Effect.h"
#include "engine/Figures/Attire.h"
#include "engine/Figures/Figure.h"
#include "engine/Motion/Animator.h"

namespace engine {

void RegisterMotion() {
  RegisterComponent<Animator>("Animator");
  RegisterComponent<Attire>("Attire");
  RegisterComponent<Effect>("Effect");
  RegisterComponent<Figure>("Figure");
}

}
