#include "client/Ui/Tutorial/BlurredScreen.h"

#include "engine/Draw/Graphics.h"
#include "engine/View/Stage.h"

namespace Vorn {

void BlurredScreen::Show() {
  if (Owner().ActiveSelf()) return;
  // The window may have been given away with its last picture, so it is drawn once more.
  engine::Stage::Shoot();
  auto screen = std::make_shared<engine::RenderTarget>(1, 1);
  engine::Graphics::Copy(nullptr, *screen);
  // Each pass halves the picture, which doubles the reach of the blur.
  auto blur = std::make_shared<engine::Material>("Blur", engine::Blend::Replace);
  blur->Set("_offset", 2.5f);
  constexpr int Passes = 4;
  for (int pass = 0; pass < Passes; ++pass) {
    auto smaller = std::make_shared<engine::RenderTarget>(std::max(screen->Width() / 2, 1),
                                                          std::max(screen->Height() / 2, 1));
    engine::Graphics::Blit(screen, smaller, blur);
    screen = smaller;
  }
  auto soft = std::make_shared<engine::RenderTarget>(screen->Width() * 2, screen->Height() * 2);
  engine::Graphics::Blit(screen, soft, blur);
  SetTexture(soft);
  Owner().SetActive(true);
}

}
