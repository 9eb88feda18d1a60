/*
 * Makes the card detail known to the rest of the client at start: how its illustration dialog is
 * built, and which class stands behind each component name. The dialog is tied to the type of its
 * setting, so whoever opens it needs only that setting and not the class. The skin mode's
 * components are registered by a function of their own, called at the end.
 */
#include "client/Common/CardDetail/CardSkinMode.h"
#include "client/Common/CardDetail/CharacterCardDetail.h"
#include "client/Common/CardDetail/Growth/EnhancementPanel.h"
#include "client/Common/CardDetail/Growth/SkillEnhancementPanel.h"
#include "client/Common/CardDetail/Growth/StagePanels.h"
#include "client/Common/CardDetail/IllustPanelContent.h"
#include "client/Common/CardDetail/Skins/CardDetailSkinMode.h"
#include "client/Common/CardDetail/TacticsCardDetail.h"
#include "client/Common/Icons/AlignmentIcon.h"
#include "client/Common/Icons/ClassIcon.h"
#include "client/Common/Models/CharacterTapField.h"
#include "client/Ui/Dialogs/DialogFactory.h"

namespace Vorn {

void RegisterCommonCardDetail() {
  DialogFactory::Register<IllustPanelSetting>([](auto& setting) -> Dialog& {
    // The setting's datum is dereferenced here, so it must be set. The toggle and the button may
    // be left empty, since SetDatum tests both before it uses them.
    auto& dialog = IllustPanelContent::Create();
    dialog.SetDatum(*setting.datum, setting.illustToggle, setting.backButton);
    return dialog;
  });
  using engine::RegisterComponent;
  // Each name is a plain string that nothing here checks against the class beside it. When a class
  // is renamed or added, its line has to be changed by hand, and the string must stay the one that
  // is looked up.
  RegisterComponent<AttackArea>("AttackArea");
  RegisterComponent<CardDetailFooter>("CardDetailFooter");
  RegisterComponent<CardDetailHeader>("CardDetailHeader");
  RegisterComponent<CardProfilePanel>("CardProfilePanel");
  RegisterComponent<CharacterCardAwakePanel>("CharacterCardAwakePanel");
  RegisterComponent<CharacterCardDetail>("CharacterCardDetail");
  RegisterComponent<CharacterCardEnhancementPanel>("CharacterCardEnhancementPanel");
  RegisterComponent<CharacterCardEvolutionPanel>("CharacterCardEvolutionPanel");
  RegisterComponent<CharacterCardExpGauge>("CharacterCardExpGauge");
  RegisterComponent<CharacterCardNextParameterPanel>("CharacterCardNextParameterPanel");
  RegisterComponent<CharacterCardParameterArea>("CharacterCardParameterArea");
  RegisterComponent<CharacterCardParameterPanel>("CharacterCardParameterPanel");
  RegisterComponent<CharacterCardSkillEnhancementPanel>("CharacterCardSkillEnhancementPanel");
  RegisterComponent<CharacterCardSkillPanel>("CharacterCardSkillPanel");
  RegisterComponent<ChoiceItemList>("ChoiceItemList");
  RegisterComponent<IllustPanelContent>("IllustPanelContent");
  RegisterComponent<RequireItemList>("RequireItemList");
  RegisterComponent<SkillCell>("SkillCell");
  RegisterComponent<SkillDetailItem>("SkillDetailItem");
  RegisterComponent<SkillEnhancementEffectController>("SkillEnhancementEffectController");
  RegisterComponent<SkillEnhancementList>("SkillEnhancementList");
  RegisterComponent<SkillEnhancementListItem>("SkillEnhancementListItem");
  RegisterComponent<TacticsCardDetail>("TacticsCardDetail");
  RegisterComponent<TacticsCardParameterArea>("TacticsCardParameterArea");
  RegisterComponent<TacticsCardParameterPanel>("TacticsCardParameterPanel");
  RegisterComponent<TacticsCardSkillPanel>("TacticsCardSkillPanel");
  // The skin components live in the Skins folder and are added there, so a new one belongs in that
  // function.
  RegisterSkinComponents();
}

}
