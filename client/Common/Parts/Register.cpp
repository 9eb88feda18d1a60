/*
 * Makes the shared parts known to the engine, each class under a string equal to its own name.
 * Only components are registered; plain helpers such as MinMax and SpriteExtensions need no entry.
 */
#include "client/Common/Parts/CaptionLabel.h"
#include "client/Common/Parts/DifficultyLevelGroup.h"
#include "client/Common/Parts/LevelLimitView.h"
#include "client/Common/Parts/PinchSwitcher.h"
#include "client/Common/Parts/ResourceItem.h"
#include "client/Common/Parts/SwitchToggle.h"
#include "client/Common/Parts/ValueChanger.h"
#include "client/Common/Parts/VipButton.h"

namespace Vorn {

void RegisterCommonParts() {
  using engine::RegisterComponent;
  RegisterComponent<CaptionLabel>("CaptionLabel");
  // A derived part is registered under its own name beside its base, so both kinds can be asked
  // for.
  RegisterComponent<CaptionNextLabel>("CaptionNextLabel");
  RegisterComponent<DifficultyLevel>("DifficultyLevel");
  RegisterComponent<DifficultyLevelGroup>("DifficultyLevelGroup");
  RegisterComponent<LevelLimitView>("LevelLimitView");
  RegisterComponent<PinchSwitcher>("PinchSwitcher");
  RegisterComponent<ResourceItem>("ResourceItem");
  RegisterComponent<UserResourceItem>("UserResourceItem");
  RegisterComponent<SwitchToggle>("SwitchToggle");
  RegisterComponent<ValueChanger>("ValueChanger");
  RegisterComponent<VipButton>("VipButton");
}

}
