#include "client/Api/Home/AnnouncementBannerApi.h"
#include "client/Api/Home/HomeBridgeDatum.h"
#include "client/Api/Home/TutorialApi.h"
#include "client/Api/Start/StartSceneApi.h"
#include "client/Common/Navigation/Destinations.h"
#include "client/Frame/ModuleCommands.h"
#include "client/Frame/SceneApiLoader.h"
#include "client/Frame/SceneDepths.h"
#include "client/Frame/SceneManager.h"
#include "client/Scenes/Home/DeveloperControls.h"
#include "client/Scenes/Home/HomeCharacterController.h"
#include "client/Scenes/Home/HomeSceneController.h"
#include "client/Scenes/Home/HomeTutorial.h"
#include "client/Scenes/Home/InterstitialBannerDialog.h"
#include "client/Ui/Dialogs/DialogFactory.h"
#include "engine/Drive/Sight.h"

namespace Vorn {

// The answers are held until all have come.
static SceneApi Preload() {
  auto banners = std::make_shared<VORN::Ref<VORN::BannerInfo>>(std::make_shared<VORN::BannerInfo>());
  auto rewards = std::make_shared<StartSceneApi::Rewards>();
  return {{StartSceneApi::GetHeader,
           StartSceneApi::CircleService,
           {AnnouncementBannerApi::GetAnnouncementBannerInfo, [=](auto& info) { *banners = info; }},
           {StartSceneApi::Checkin, [=](auto& received) { *rewards = received; }}},
          [=] { return std::make_shared<HomeBridgeDatum>(*banners, *rewards); }};
}

// Null while another scene stands.
static HomeTutorial* FindTutorial() {
  auto* scene = SceneManager::CurrentController();
  return scene ? scene->Owner().Get<HomeTutorial>() : nullptr;
}

// The circles lie over any scene, and what is done there counts. Home shows the next lesson when it is seen.
static void Record(int32_t tutorialProgress) {
  engine::StartRoutine(TutorialApi::UpdateTutorialProgressAsync(tutorialProgress));
}

// expect focus "WORDS": the lesson's tap area lies over the middle of a text with these words.
static engine::Routine<> ExpectFocus(engine::DriveLine line) {
  using engine::Sight;
  for (auto* area : Sight::FindObjects("TapArea")) {
    for (auto* label : Sight::FindTexts(line.Word(0))) {
      auto focus = Sight::Place(*area), text = Sight::Place(label->Owner());
      if (focus && text && focus->Contains(text->Centre())) co_return;
    }
  }
  throw engine::DriveFailure("the focus lies elsewhere");
}

void RegisterScenesHome() {
  ModuleCommands::Register("expect focus", [](auto&, engine::DriveLine line) { return ExpectFocus(line); });
  Destinations::Register("FinishCircleTutorial", [](const base::Any& progress) {
    auto* tutorial = FindTutorial();
    tutorial ? tutorial->FinishCircleTutorial(*progress.As<int32_t>()) : Record(*progress.As<int32_t>());
  });
  Destinations::Register("FinishCircleChatTutorial", [](auto&) {
    auto* tutorial = FindTutorial();
    tutorial ? tutorial->FinishCircleChatTutorial() : Record(int32_t(TutorialStep::FinishPostCircleChat));
  });
  SceneDepths::Register("Home", 0);
  SceneApiLoader::Register("Home", Preload);
  DialogFactory::Register<InterstitialBannerDialogSetting>([](auto& setting) -> Dialog& {
    auto& dialog = InterstitialBannerDialog::Create();
    dialog.SetUp(setting.Info);
    return dialog;
  });
  using engine::RegisterComponent;
  RegisterComponent<AnnouncementBannerContent>("AnnouncementBannerContent");
  RegisterComponent<AnnouncementBannerController>("AnnouncementBannerController");
  RegisterComponent<DeveloperControls>("DeveloperControls");
  RegisterComponent<HomeCharacter>("HomeCharacter");
  RegisterComponent<HomeCharacterContent>("HomeCharacterContent");
  RegisterComponent<HomeCharacterController>("HomeCharacterController");
  RegisterComponent<HomeCharacterSpinBox>("HomeCharacterSpinBox");
  RegisterComponent<HomeCharacterSpinBoxReceiver>("HomeCharacterSpinBoxReceiver");
  RegisterComponent<HomePlace>("HomePlace");
  RegisterComponent<HomeSceneController>("HomeSceneController");
  RegisterComponent<HomeTutorial>("HomeTutorial");
  RegisterComponent<JoinCircleTutorial>("JoinCircleTutorial");
  RegisterComponent<InterstitialBannerDialog>("InterstitialBannerDialog");
  RegisterComponent<OperationButton>("OperationButton");
}

}
