#pragma once

// For developers, who try out parts of the battle's presentation without a battle. The scene "BattleWorkshop"
// holds one of each.

#include "client/Frame/SceneBase.h"
#include "engine/Controls/InputField.h"
#include "engine/Input/Handlers.h"
#include "engine/Motion/Animator.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Battle {

// Plays a model's clips one after another, without end.
class AnimationTest : public engine::Component {
public:
  MEMBER_ENUM(EAnimName, Appearance, Attack_01, Damage, Die, Evolution, Fighting, Fighting_Idle, Idle,
              Special, Special_Attack, Victory, Withdraw)

  void OnStarted() override;
  engine::Animator* anim() const { return modelTemp ? modelTemp->Get<engine::Animator>() : nullptr; }

  // The original of the model.
  engine::Handle<engine::Object> modelObject;
  std::vector<EAnimName> animList;
  engine::Handle<engine::Label> animText;
  FIELDS(modelObject, animList, animText)

private:
  engine::Routine<> Play();
  void ReportMissing(const std::string& name);

  engine::Handle<engine::Object> modelTemp;
};

// The combo counter under a finger: a press counts one step, holding counts on, `SpeedDampen` frames a step.
class ComboTester : public engine::Component, public engine::TakesPresses {
public:
  void OnFrame() override;
  void OnPress(const engine::Touch&) override;
  void OnRelease(const engine::Touch&) override { isHolding = false; }

  void CountUp(int32_t steps);
  void Reset();
  void Increase() { Step(1); }
  void Decrease() { Step(-1); }
  OPERATIONS(Reset, Increase, Decrease)

  engine::Handle<engine::Animator> animator;
  engine::Handle<engine::Label> comboNumText;
  engine::Handle<engine::InputField> speedDampenInputField;
  int32_t SpeedDampen = 1;
  FIELDS(animator, comboNumText, speedDampenInputField, SpeedDampen)

private:
  void Step(int32_t step);

  int32_t count = 0, combo = 0, prevCombo = 0;
  bool isHolding = false;
  double pressTime = 0;
};

class BattlePass : public engine::Component {
public:
  void OnFrame() override { gauge->Get<engine::Image>()->SetFill(maxNum > 0 ? nowNum / maxNum : 0); }
  void ToBattlePass() {}
  OPERATIONS(ToBattlePass)

  engine::Handle<engine::Object> gauge;
  float maxNum = 0, nowNum = 0;
  FIELDS(gauge, maxNum, nowNum)
};

// The controller of the workshop: it fetches the first card's figure for the animation test.
class BattleWorkshop : public Vorn::SceneBase {
public:
  void ListupPrefetchAsset(const Vorn::BridgeData&) override;
  void OnStart() override;

  // Hidden until it has its model.
  engine::Handle<AnimationTest> animationTest;
  FIELDS(animationTest)
};

class BattlePassController : public engine::Component {};

class BattleDebugController : public engine::Component {
public:
  void OnStarted() override { Owner().SetActive(false); }
};

}
