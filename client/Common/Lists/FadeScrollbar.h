#pragma once

#include "engine/Controls/Scrollbar.h"
#include "engine/Motion/Tween.h"

namespace Vorn {

// A scrollbar whose grip is seen only while the list moves.
class FadeScrollbar : public engine::Scrollbar {
public:
  bool fadebar = true;
  float fadeTime = 0.5f;
  BASE(engine::Scrollbar)
  FIELDS(fadebar, fadeTime)

  bool isShow = false, isValueChanged = false;

  void SetFadebar(bool fades) { fadebar = fades, InitFadeScrollbar(); }
  void InitFadeScrollbar();
  void SetIsValueChange(float) { isValueChanged = true; }

  void OnEnabled() override { InitFadeScrollbar(); }
  void OnFrame() override;

private:
  engine::Tween fade_;
  // Where the grip stood in the last frame; negative before the first.
  float seenPlace_ = -1;
};

}
