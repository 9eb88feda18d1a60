/*
 * Ties the component classes of the user interface to the names they are registered under.
 * RegisterUi does it all in one run of calls, and each name is the class's own, without its
 * namespace. The names are plain strings, so renaming a class in code does not change the name it
 * is registered under; a new component needs a line of its own here.
 */
#include "client/Ui/Register.h"

#include "client/Ui/Dialogs/ActiveTimeDialogContent.h"
#include "client/Ui/Dialogs/ButtonKey.h"
#include "client/Ui/Dialogs/DialogBody.h"
#include "client/Ui/Dialogs/DialogKeys.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"
#include "client/Ui/Legal/LawButton.h"
#include "client/Ui/Overlays/ToasterManager.h"
#include "client/Ui/Overlays/TooltipManage.h"
#include "client/Ui/Parts/BuildNumberText.h"
#include "client/Ui/Parts/CommonButton.h"
#include "client/Ui/Parts/SafeAreaPadding.h"
#include "client/Ui/Parts/TabWindowController.h"
#include "client/Ui/TapEffects/TapEffect.h"
#include "client/Ui/TapEffects/TapEffectController.h"
#include "client/Ui/Tutorial/DashedFrame.h"
#include "client/Ui/Tutorial/TutorialManager.h"
#include "engine/Effects/Effect.h"

namespace Vorn {

void RegisterUi() {
  using engine::RegisterComponent;
  RegisterComponent<ActiveTimeDialogContent>("ActiveTimeDialogContent");
  RegisterComponent<BazButton>("BazButton");
  // Registered besides its base BazButton, as a name stands for one class and does not cover those
  // derived from it.
  RegisterComponent<CommonButton>("CommonButton");
  RegisterComponent<BlurredScreen>("BlurredScreen");
  RegisterComponent<BuildNumberText>("BuildNumberText");
  RegisterComponent<ButtonKey>("ButtonKey");
  RegisterComponent<DashedFrame>("DashedFrame");
  RegisterComponent<Dialog>("Dialog");
  RegisterComponent<DialogBody>("DialogBody");
  RegisterComponent<DialogButton>("DialogButton");
  RegisterComponent<DialogKeys>("DialogKeys");
  RegisterComponent<DialogManager>("DialogManager");
  // The one class here that belongs to the engine; its name is given without the engine's
  // namespace like the rest.
  RegisterComponent<engine::Effect>("Effect");
  RegisterComponent<LawButton>("LawButton");
  RegisterComponent<SafeAreaAdjuster>("SafeAreaAdjuster");
  // Has its own name beside SafeAreaAdjuster because it acts differently: it clears the object's
  // offset and size before fitting it, where the other keeps them.
  RegisterComponent<SafeAreaPadding>("SafeAreaPadding");
  RegisterComponent<SimpleDialog>("SimpleDialog");
  RegisterComponent<SimpleScrollTextDialogContent>("SimpleScrollTextDialogContent");
  RegisterComponent<SimpleTextDialogContent>("SimpleTextDialogContent");
  RegisterComponent<TabWindowController>("TabWindowController");
  RegisterComponent<TapEffect>("TapEffect");
  RegisterComponent<TapEffectController>("TapEffectController");
  RegisterComponent<TapEffectLine>("TapEffectLine");
  RegisterComponent<TapEffectParticle>("TapEffectParticle");
  // Only the concrete toast is listed. ToasterItemBase leaves Open and Close pure virtual, so no
  // object of it can be made.
  RegisterComponent<ToasterItem>("ToasterItem");
  RegisterComponent<ToasterManager>("ToasterManager");
  RegisterComponent<TooltipBoard>("TooltipBoard");
  RegisterComponent<TooltipContent>("TooltipContent");
  RegisterComponent<TooltipManage>("TooltipManage");
  RegisterComponent<TutorialFocusZone>("TutorialFocusZone");
  RegisterComponent<TutorialManager>("TutorialManager");
  RegisterComponent<TutorialTarget>("TutorialTarget");
  RegisterComponent<TutorialTextBox>("TutorialTextBox");
  RegisterComponent<TextDialogButton>("TextDialogButton");
  RegisterComponent<UserActiveTime>("UserActiveTime");
}

}
