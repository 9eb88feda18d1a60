#include "client/Scenes/Home/Register.h"

#include "client/Scenes/Home/HomeSceneController.h"
#include "client/Scenes/Home/InterstitialBannerDialog.h"
#include "client/Ui/Dialogs/DialogFactory.h"

namespace Vorn {

void RegisterHome() {
  DialogFactory::Register<InterstitialBannerDialogSetting>([](auto& setting) -> Dialog& {
    auto& dialog = InterstitialBannerDialog::Create();
    dialog.SetUp(setting.Info);
    return dialog;
  });
  using engine::RegisterComponent;
  RegisterComponent<AnnouncementBannerContent>("AnnouncementBannerContent");
  RegisterComponent<AnnouncementBannerController>("AnnouncementBannerController");
  RegisterComponent<HomeCharacterContent>("HomeCharacterContent");
  RegisterComponent<HomePlace>("HomePlace");
  RegisterComponent<HomeSceneController>("HomeSceneController");
  RegisterComponent<InterstitialBannerDialog>("InterstitialBannerDialog");
}

}
