#include "client/App/Register.h"

#include "client/App/RuntimeInitializer.h"
#include "client/Frame/FrameHooks.h"
#include "client/Frame/Register.h"
#include "client/Scenes/Title/Register.h"
#include "client/Ui/Register.h"
#include "engine/Controls/Register.h"
#include "engine/Motion/Register.h"
#include "engine/Ui/Register.h"

namespace Vorn {

void RegisterRooms() {
  engine::RegisterUi();
  engine::RegisterMotion();
  engine::RegisterControls();
  RegisterUi();
  RegisterFrame();
  RegisterTitle();

  FrameHooks::Get().Initialize = RuntimeInitializer::Initialize;
}

}
