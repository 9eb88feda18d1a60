#pragma once

#include "engine/Ui/CanvasGroup.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Battle::UI {

class FilmedFigure;

// The banner of victory or defeat. It slides across the screen and leaves it dark, in 3.5 seconds.
class BattleEndCutin : public engine::Component {
public:
  engine::Handle<engine::CanvasGroup> bgGroup;
  engine::Handle<engine::Object> winBg, loseBg, CutinContent, winCutIn, loseCutin;
  engine::Handle<engine::Label> endInfo;
  engine::Handle<engine::Image> fade;
  // The player's first unit, on the banner.
  engine::Handle<FilmedFigure> hero;
  FIELDS(bgGroup, winBg, loseBg, CutinContent, winCutIn, loseCutin, endInfo, fade, hero)

  bool CutinFinish = false;

  void OnCreated() override { firstPos = CutinContent->LocalPosition(); }

  // The object must be shown.
  void PlayCutIn();

private:
  void Setup();

  engine::Vec3 firstPos{0, 0, 0};
};

}
