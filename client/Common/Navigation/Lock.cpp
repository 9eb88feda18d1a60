/*
 * Shows the padlock and blocks its parent control while the destination doesn't exist. This is
 * decided when SetUntil runs, so a later registration has no effect until the next call.
 */
#include "client/Common/Navigation/Lock.h"

#include "client/Common/Navigation/Destinations.h"
#include "engine/Ui/CanvasGroup.h"

namespace Vorn {

void Lock::SetUntil(std::string destination) {
  until = std::move(destination);
  bool isOpen = until.empty() || Destinations::Exists(until);
  Owner().SetActive(!isOpen);
  // Switching the button itself off would turn it grey.
  engine::Object& control = *Owner().Parent();
  auto* group = control.Get<engine::CanvasGroup>();
  if (!group) group = &control.Add<engine::CanvasGroup>();
  group->interactable = isOpen;
}

}
