/*
 * Builds a table from kind of background to sprite and effect, and applies an entry when the
 * screen changes. Initialize must run before ChangeBackground, which ignores a kind that the table
 * lacks.
 */
#include "client/Common/Overlay/CommunicationSceneBackgroundController.h"

#include "base/Utf.h"

namespace Vorn {

void CommunicationSceneBackgroundController::Initialize() {
  auto defaultSprite = background->GetSprite();
  auto names = base::Split(backgroundSprites, " ");
  for (auto& entry : base::EnumEntries<CommunicationSceneBackground>) {
    auto index = std::size_t(entry.value);
    // With two names in the list, Default and CircleRaid take them, and CircleShop at index 2
    // falls back to the template's sprite.
    bool isNamed = index < names.size() && !names[index].empty();
    backgroundInfos_[entry.value] = {.Sprite = isNamed ? engine::Bundle::BuiltIn().FindSprite(names[index])
                                                       : defaultSprite,
                                     .IsEffect = entry.value == CommunicationSceneBackground::Default};
  }
}

void CommunicationSceneBackgroundController::ChangeBackground(CommunicationSceneBackground kind) {
  auto found = backgroundInfos_.find(kind);
  if (found == backgroundInfos_.end()) return;
  background->SetSprite(found->second.Sprite);
  backgroundEffect->SetActive(found->second.IsEffect);
  SetGachaBackGroundActive(found->second.IsGachaBackGround);
}

}
