#include "client/Scenes/Title/SplashSceneController.h"

#include "engine/Core/Scenes.h"
#include "engine/Motion/Tweens.h"

namespace Vorn {

namespace {

engine::Tween Fade(engine::Image& image, float from, float to) {
  return engine::Tweens::Count(image, from, to, 1, [&image](float alpha) { image.SetAlpha(alpha); });
}

}

void SplashSceneController::OnStart() {
  FrameHooks::Get().Communication.InactiveCanvas();
  FadeAnimation();
}

void SplashSceneController::FadeAnimation() {
  engine::Image &first = *_quorlantLogo, &second = *_farlaneLogo;
  first.SetAlpha(0);
  second.SetAlpha(0);
  engine::Sequence(*this)
      .Append(Fade(first, 0, 1))
      .Join(Fade(second, 0, 1))
      .Wait(1)
      .Append(Fade(first, 1, 0))
      .Join(Fade(second, 1, 0))
      .OnEnd([] { engine::Scenes::Load("Start"); });
}

}
