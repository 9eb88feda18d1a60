#pragma once

// The panel of the selected unit: who it is, what its skill does, and the buttons to fire it, to retreat and
// to self-destruct. BattleInputUi handles the buttons.

#include <functional>

#include "engine/Controls/Button.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Vorn {
class ClassIcon;
class SkillIcon;
class ZelkOutline;
}

namespace Battle {
class ActiveSkill;
class Unit;
}

namespace Battle::UI {

class SkillGaugeUI;

// A fill that follows two numbers.
class TimerUI : public engine::Component {
public:
  engine::Handle<engine::Image> fillImage;
  FIELDS(fillImage)

  bool IsFixedFull = false;

  void OnFrame() override { fillImage->SetFill(IsFixedFull ? 1 : CalcRate()); }

  void Setup(std::function<int32_t()> current, std::function<int32_t()> max);
  float CalcRate() const;

private:
  std::function<int32_t()> value, maxValue;
};

class SkillButton : public engine::Component {
public:
  // `skillActiveImage` glows while the skill can be fired; `charaGrad` turns red with the base's last lives.
  engine::Handle<engine::Image> iconImage, skillActiveImage, charaGrad;
  engine::Handle<TimerUI> timerUI;
  engine::Handle<engine::Label> skillName, skillDescription, unitName, hp, retreatCost, skillButtonText;
  engine::Handle<Vorn::ClassIcon> classIcon;
  engine::Handle<Vorn::SkillIcon> skillIcon;
  engine::Handle<engine::Button> skillButton;
  engine::Handle<Vorn::ZelkOutline> skillButtonTextOutline;
  engine::Handle<SkillGaugeUI> skillGauge;
  FIELDS(iconImage, skillActiveImage, charaGrad, timerUI, skillName, skillDescription, unitName, hp,
         retreatCost, skillButtonText, classIcon, skillIcon, skillButton, skillButtonTextOutline, skillGauge)

  void OnStarted() override;
  void OnFrame() override;

  void Setup(const Unit& selected);

  // The skill's text with the values of its first three effects.
  static std::string Describe(const ActiveSkill& skill);

private:
  const Unit* unit = nullptr;
};

// A panel that opens by filling its mask.
class SkillActivePanel : public engine::Component {
public:
  engine::Handle<engine::Image> maskImage;
  FIELDS(maskImage)

  void Open();
  void Close();
  OPERATIONS(Open, Close)
};

}
