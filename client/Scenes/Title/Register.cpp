#include "client/Frame/CirclesButton.h"
#include "client/Scenes/Title/DataTransferDialogContent.h"
#include "client/Scenes/Title/LegalDialogContents.h"
#include "client/Scenes/Title/NameInputDialogContent.h"
#include "client/Scenes/Title/SplashSceneController.h"
#include "client/Scenes/Title/TitleMenu.h"
#include "client/Scenes/Title/TitleMenuDialogContent.h"

namespace Vorn {

void RegisterScenesTitle() {
  CirclesButton::HideIn("Splash");
  CirclesButton::HideIn("Start");
  engine::RegisterComponent<DataTransferDialogContent>("DataTransferDialogContent");
  engine::RegisterComponent<LoadingGauge>("LoadingGauge");
  engine::RegisterComponent<LoginChain>("LoginChain");
  engine::RegisterComponent<NameInputDialogContent>("NameInputDialogContent");
  engine::RegisterComponent<PrivacyPolicyDialogContent>("PrivacyPolicyDialogContent");
  engine::RegisterComponent<SplashSceneController>("SplashSceneController");
  engine::RegisterComponent<StartSceneController>("StartSceneController");
  engine::RegisterComponent<TeamOfServiceDialogContent>("TeamOfServiceDialogContent");
  engine::RegisterComponent<TitleMenu>("TitleMenu");
  engine::RegisterComponent<TitleMenuDialogContent>("TitleMenuDialogContent");
}

}
