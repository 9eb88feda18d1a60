/*
 * Compares the grip's place with that of the last frame and starts a fade when movement begins or
 * stops. Without fadebar the grip stays visible.
 */
#include "client/Common/Lists/FadeScrollbar.h"

#include "engine/Motion/UiTweens.h"

namespace Vorn {

void FadeScrollbar::InitFadeScrollbar() {
  fade_.Kill();
  isShow = !fadebar;
  grip->Get<engine::Graphic>()->SetAlpha(isShow ? 1 : 0);
}

void FadeScrollbar::OnFrame() {
  float place = grip->Anchors().anchorMin[isUpright];
  if (seenPlace_ >= 0 && place != seenPlace_) SetIsValueChange(place);
  seenPlace_ = place;
  if (fadebar && isValueChanged != isShow) {
    isShow = isValueChanged;
    fade_.Kill();
    fade_ = engine::FadeTo(*grip->Get<engine::Graphic>(), isShow ? 1 : 0, fadeTime);
  }
  // Cleared each frame, so the grip fades out as soon as a frame passes without movement.
  isValueChanged = false;
}

}
