#pragma once

#include "client/Frame/SceneBase.h"
#include "engine/Ui/Image.h"

namespace Vorn {

// The first screen: the makers' logos come together, stay for a second and go, then the title follows.
class SplashSceneController : public SceneBase {
public:
  engine::Handle<engine::Image> _quorlantLogo, _farlaneLogo;
  FIELDS(_quorlantLogo, _farlaneLogo)

  void OnStart() override;

private:
  void FadeAnimation();
};

}
