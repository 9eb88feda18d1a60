#include "client/App/Register.h"

#include "client/App/RuntimeInitializer.h"
#include "client/Common/Register.h"
#include "client/Frame/FrameHooks.h"
#include "client/Frame/LoadingManager.h"
#include "client/Frame/Register.h"
#include "client/Frame/SceneManager.h"
#include "client/Scenes/Home/Register.h"
#include "client/Scenes/Title/Register.h"
#include "client/Sound/Register.h"
#include "client/Ui/Register.h"
#include "client/Ui/UiHooks.h"
#include "engine/Controls/Register.h"
#include "engine/Motion/Register.h"
#include "engine/Ui/Register.h"

namespace Vorn {

void RegisterRooms() {
  engine::RegisterUi();
  engine::RegisterMotion();
  engine::RegisterControls();
  RegisterSound();
  RegisterUi();
  RegisterFrame();
  RegisterCommon();
  RegisterTitle();
  RegisterHome();

  FrameHooks::Get().Initialize = RuntimeInitializer::Initialize;
  UiHooks::Get().CloseLoading = LoadingManager::CloseLoading;
  UiHooks::Get().ToTitle = SceneManager::ToTitle;
}

}
