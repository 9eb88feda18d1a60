/*
 * Registers the notices' components and their destination. Opening "Oshirase" looks up the
 * button's component at that moment and calls it as a tap would; where there is none, nothing
 * happens.
 */
#include "client/Common/Navigation/Destinations.h"
#include "client/Common/Notices/Oshirase.h"
#include "engine/Core/ComponentType.h"
#include "engine/Core/Loop.h"

namespace Vorn {

void RegisterCommonNotices() {
  Destinations::Register("Oshirase", [](auto&) {
    if (auto* button = engine::Loop::FindFirst<Oshirase>()) button->CallOshiraseInfo();
  });
  using engine::RegisterComponent;
  RegisterComponent<HeadingText>("HeadingText");
  RegisterComponent<Oshirase>("Oshirase");
  RegisterComponent<OshiraseContent>("OshiraseContent");
  RegisterComponent<OshiraseDetail>("OshiraseDetail");
  RegisterComponent<OshiraseDialog>("OshiraseDialog");
  RegisterComponent<OshiraseHead>("OshiraseHead");
}

}
