#pragma once

// The cut-in of a unit that is summoned for the first time. It can also play a queue of skills, one after the
// other, with buttons by which the player adds more; the battle doesn't use that.

#include <deque>

#include "client/Scenes/Battle/CutIns/FilmedFigure.h"
#include "engine/Motion/Tween.h"
#include "engine/Ui/CanvasGroup.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace engine {
class Effect;
}

namespace Battle::UI {

// An own unit whose skill can be added to the queue.
class SkillChainButton : public engine::Component {
public:
  static constexpr float DelayRange = 0.2f, AnimTime = 0.2f;
  static constexpr engine::Vec2 StartPoint{0, -30};

  engine::Handle<engine::CanvasGroup> canvasGroup;
  engine::Handle<engine::Object> anker, active, cooling, chain;
  engine::Handle<engine::Image> charaImage;
  FIELDS(canvasGroup, anker, active, cooling, chain, charaImage)

  void OnCreated() override;

  void Setup(const Unit& value);
  void UpdateInfo();
  void OnClick();
  OPERATIONS(OnClick)

private:
  const Unit* unit = nullptr;
};

class SkillCutIn : public FilmedFigure {
public:
  engine::Handle<engine::CanvasGroup> canvasGroup, skillInfoCanvasGroup;
  engine::Handle<engine::Object> maskAnker, skillInfo, skillButtonParentTop, skillButtonParentBottom;
  // `cameraOverImage` covers the picture and is faded out to show it.
  engine::Handle<engine::Image> fillImage1, fillImage2, cameraOverImage, chainGauge;
  engine::Handle<engine::Label> unitNameText, skillNameText, chainCountText;
  engine::Handle<SkillChainButton> skillChainButton;
  // In the colour and with the sign of the unit's alignment.
  engine::Handle<engine::Effect> ground, band;
  BASE(FilmedFigure)
  FIELDS(canvasGroup, skillInfoCanvasGroup, maskAnker, skillInfo, skillButtonParentTop,
         skillButtonParentBottom, fillImage1, fillImage2, cameraOverImage, chainGauge, unitNameText,
         skillNameText, chainCountText, skillChainButton, ground, band)

  // Two seconds, then the cut-in hides.
  void UnitAppearance(const Unit& unit);
  // Lets all that is left of it happen now.
  void Complete() { showing_.Kill(true); }

  // Shows the target, then runs the queue. After its last unit the cut-in destroys itself.
  void Setup(const Piece& piece);
  void AddUnit(const Unit& unit);
  void SingleSkill(const Unit& unit);

private:
  // Uncovers, holds, covers, and ends the shot.
  engine::Sequence ShowUnit(const Unit& unit, const std::string& motion);
  void RunQueue(bool isSingleSkill);
  void CreateChainButtons();

  std::deque<const Unit*> units;
  std::vector<engine::Handle<SkillChainButton>> skillChainButtons;
  int32_t chainCount = 0;
  engine::Tween showing_;
};

// Plays one of a unit's voices, chosen at random; none for a unit without a character.
void PlayAnyVoice(const Unit& unit, std::initializer_list<const char*> names);

}
