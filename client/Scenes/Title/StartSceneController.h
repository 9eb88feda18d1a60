#pragma once

// The title. It finds out from the entry server where to play, and a tap logs in.

#include "client/Frame/SceneBase.h"
#include "core/Shared/Services/LoginServices.h"
#include "engine/Ui/CanvasGroup.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class StartSceneController : public SceneBase {
public:
  engine::Handle<engine::Label> userID, appVersion;
  engine::Handle<engine::CanvasGroup> tapToStart;
  FIELDS(userID, appVersion, tapToStart)

  void OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) override;
  void OnStartComplete() override;

private:
  // The destination check.
  engine::Routine<> 宛先ﾁｪｯｸ();

  VORN::Ref<VORN::RequirementVersionInfo> requirementVersionInfo_;
};

}
