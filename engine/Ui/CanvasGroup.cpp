/*
 * Combines the groups from an object upwards: alphas multiply, and one group that forbids taps is
 * enough.
 */
#include "engine/Ui/CanvasGroup.h"

namespace engine {

void CanvasGroup::SetAlpha(float value) {
  if (alpha == value) return;
  alpha = value;
  Object::NoteChange();
}

CanvasGroup::Sum CanvasGroup::Around(const Object& object) {
  Sum sum;
  for (const Object* at = &object; at; at = at->Parent()) {
    auto* group = at->Get<CanvasGroup>();
    if (!group || !group->IsActive()) continue;
    sum.alpha *= group->alpha;
    sum.interactable &= group->interactable;
    sum.blocksTaps &= group->blocksTaps;
    // This group still counts; only those above it are left out.
    if (group->ignoresParents) break;
  }
  return sum;
}

}
