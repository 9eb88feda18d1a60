#include "client/Api/Boxes/ItemBoxApi.h"
#include "client/Frame/CirclesButton.h"
#include "client/Frame/ModuleCommands.h"
#include "client/Frame/SceneApiLoader.h"
#include "client/Frame/SceneDepths.h"
#include "client/Frame/SceneManager.h"
#include "client/Scenes/LoginBonus/LoginBonusController.h"
#include "engine/Core/ComponentType.h"
#include "engine/Core/Scenes.h"

namespace Vorn {

// The rewards were given after the login had read the item box. Home reads the currencies by itself.
static SceneApi Preload() {
  return {{ItemBoxApi::GetItemBoxInfo}, [] { return nullptr; }};
}

// The drive command "wait home": until a login has led home. The sheets of a login bonus are left unread.
static engine::Routine<> WaitHome(engine::Drive& drive, engine::DriveLine line) {
  auto isHome = [] {
    if (engine::Scenes::Current() == "LoginBonus") LoginBonusController::ToHome();
    return engine::Scenes::Current() == "Home";
  };
  co_await engine::Drive::WaitUntil(isHome, 60, "the login doesn't lead home");
  co_await drive.Perform({"wait scene Home 60", line.Number()});
}

void RegisterScenesLoginBonus() {
  SceneDepths::Register("LoginBonus", 0);
  CirclesButton::HideIn("LoginBonus");
  SceneApiLoader::Register("LoginBonus", Preload);
  ModuleCommands::Register("wait home", WaitHome);
  using engine::RegisterComponent;
  RegisterComponent<BeginnerLoginBonusSetting>("BeginnerLoginBonusSetting");
  RegisterComponent<EventLoginBonusSetting>("EventLoginBonusSetting");
  RegisterComponent<LoginBonusController>("LoginBonusController");
  RegisterComponent<LoginBonusDay>("LoginBonusDay");
  RegisterComponent<NormalLoginBonusSetting>("NormalLoginBonusSetting");
  RegisterComponent<SetItem>("SetItem");
  RegisterComponent<SpecialLoginBonusSetting>("SpecialLoginBonusSetting");
  RegisterComponent<StampAnimationEvent>("StampAnimationEvent");
}

}
