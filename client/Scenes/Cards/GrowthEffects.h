#pragma once

// The full-screen effects after an evolution and an awakening. All timing is in their clips, which call two
// operations: `Set3DModel` shows the figure again; `EndEvent` plays the character's voice and shows the
// button that ends the effect.

#include <functional>

#include "core/Master/Cards.h"
#include "core/Shared/Services/CardInfo.h"
#include "engine/Controls/Button.h"
#include "engine/Effects/Effect.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// Receives the calls of a clip and forwards them to the effect.
class GrowthAnimationEvent : public engine::Component {
public:
  void Set3DModel() { activeModel_(); }
  void EndEvent() { callback_(); }
  OPERATIONS(Set3DModel, EndEvent)

  void SetUp(std::function<void()> callback, std::function<void()> activeModel) {
    callback_ = std::move(callback);
    activeModel_ = std::move(activeModel);
  }

private:
  std::function<void()> callback_ = [] {}, activeModel_ = [] {};
};
using EvolutionAnimationEvent = GrowthAnimationEvent;
using AwakeningAnimationEvent = GrowthAnimationEvent;

ENUM(StarState, Normal, Evolved)

class StarController : public engine::Component {
public:
  engine::Handle<engine::Object> normalStar, evolvedStar;
  FIELDS(normalStar, evolvedStar)

  void SetUp(StarState state);
};

class StarsController : public engine::Component {
public:
  std::vector<engine::Handle<StarController>> stars;
  FIELDS(stars)

  void SetUp(int32_t evolutionCount);
};

class EvolutionAnimationController : public engine::Component {
public:
  static constexpr int32_t minRarity = 3, maxRarity = 5;

  // One for each rarity.
  std::vector<engine::Handle<StarsController>> starRows;
  FIELDS(starRows)

  // A rarity outside 3 to 5 has no stars, and plays the clip of the nearest one.
  void SetUp(int32_t rarity, int32_t evolutionCount);
};

class AwakeningAnimationController : public engine::Component {
public:
  engine::Handle<engine::Label> awakeningCountText;
  FIELDS(awakeningCountText)

  void SetUp(int32_t awakeningCount) { awakeningCountText->SetText("+" + std::to_string(awakeningCount)); }
};

// What both effects share: the two buttons, and the card's illustration in the burst of light.
class GrowthEffect : public engine::Component {
public:
  using Card = VORN::Ref<VORN::UserCardInfo>;
  using CardAction = std::function<void(const Card&)>;

  engine::Handle<GrowthAnimationEvent> animationEvent;
  engine::Handle<engine::Button> tapButton, skipButton;
  engine::Handle<engine::Effect> burst;
  FIELDS(animationEvent, tapButton, skipButton, burst)

  // The object must be shown. `callback` runs when the player ends the effect.
  void SetUp(const Card& info, CardAction voiceAction, std::function<void()> activeModel,
             CardAction callback);
  void CallResult() { callback_(info_); }
  void CallSkip();

protected:
  virtual void SetUpAnimation(const CharacterCardObzekt::Obzekt& row, const VORN::UserCardInfo& info) = 0;

private:
  void ResultSetting();
  engine::Routine<> ShowIllustration(std::string imageId);

  Card info_;
  CardAction voiceAction_ = [](auto&) {}, callback_ = [](auto&) {};
};

class EvolutionEffect : public GrowthEffect {
public:
  engine::Handle<EvolutionAnimationController> controller;
  BASE(GrowthEffect)
  FIELDS(controller)

protected:
  void SetUpAnimation(const CharacterCardObzekt::Obzekt& row, const VORN::UserCardInfo& info) override;
};

class AwakeEffect : public GrowthEffect {
public:
  engine::Handle<AwakeningAnimationController> controller;
  BASE(GrowthEffect)
  FIELDS(controller)

protected:
  void SetUpAnimation(const CharacterCardObzekt::Obzekt& row, const VORN::UserCardInfo& info) override;
};

}
