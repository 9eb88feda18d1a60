#include "client/Scenes/Home/HomeLoginBonus.h"

#include "client/Api/Home/LoginBonusBridgeDatum.h"
#include "client/Common/Overlay/CommunicationSceneController.h"
#include "client/Frame/LoadingManager.h"
#include "client/Frame/SceneManager.h"
#include "client/Net/SessionWatch.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "core/State/Account.h"
#include "engine/Core/Loop.h"
#include "engine/Core/Scenes.h"

namespace Vorn {

namespace {

// After a failed call. The line may need a moment when the device has just woken up.
constexpr double SecondsBetweenTries = 10;

bool IsHomeFree() {
  return engine::Scenes::Current() == "Home" && !SceneManager::IsCovered() &&
         !DialogManager::Instance()->IsOpen() && !CommunicationSceneController::Instance()->IsOpenCheck() &&
         LoadingManager::State() == LoadingType::None;
}

// What the player has just done may still end in a message, such as that of a restored purchase.
engine::Routine<> WaitUntilHomeIsCalm() {
  constexpr double CalmSeconds = 2;
  for (double since = engine::Loop::Time(); engine::Loop::Time() - since < CalmSeconds;) {
    if (!IsHomeFree()) since = engine::Loop::Time();
    co_await engine::NextFrame();
  }
}

void ToSheets(const LoginBonusApi::Bonuses& bonuses) {
  if (!LoginBonusUtility::CheckLoginBonusInfos(bonuses)) return;
  CommunicationSceneController::Instance()->SetActiveOpenSceneButton(false);
  auto datum = std::make_shared<LoginBonusBridgeDatum>();
  datum->LoginBonuses = bonuses;
  SceneManager::NextScene({"LoginBonus", 0, TransitionType::Fade, datum});
}

// Has no owner: the server tells of a day's bonus only until the player comes home the next time, so an
// answer that comes after the player has left must not fall with the scene.
engine::Routine<> AskEveryDay() {
  while (true) {
    // New players get there by their lessons.
    co_await engine::Until([] { return LoginBonusApi::IsNewDay() && IsHomeFree() && !Account::IsTutee(); });
    co_await WaitUntilHomeIsCalm();
    SessionWatch session;
    auto bonuses = co_await LoginBonusApi::GetLoginBonusInfo(false);
    if (!IsHomeFree()) co_await WaitUntilHomeIsCalm();
    if (bonuses && !session.HasEnded()) ToSheets(*bonuses);
    co_await engine::Seconds(SecondsBetweenTries);
  }
}

}

engine::Routine<> HomeLoginBonus::Check() {
  Loading busy;
  if (auto bonuses = co_await LoginBonusApi::GetLoginBonusInfo()) ToSheets(*bonuses);
}

void HomeLoginBonus::CheckEveryDay() {
  static engine::Started<> checking;
  if (!checking.IsRunning()) checking = engine::StartRoutine(AskEveryDay());
}

}
