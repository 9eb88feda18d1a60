#pragma once

// The scene between a draw and its result. It rolls how the draw is staged, starts the stage, passes the
// player's taps on to it, and hands its bridge datum unchanged to "GachaResult".

#include "client/Api/Gacha/GachaBridgeDatum.h"
#include "client/Frame/SceneBase.h"
#include "client/Scenes/GachaDraw/GachaAnimationController.h"
#include "client/Scenes/GachaDraw/GachaEffectCalcController.h"
#include "engine/Controls/Button.h"

namespace Vorn {

ENUM(GachaAnimationStep, Wait, AnimationStart, AnimationNewCharacter, Result)

class GachaAnimationSceneController : public SceneBase {
  using Calc = GachaEffectCalcController;

public:
  // An entry without a card in the tables is empty.
  using Cards = std::vector<std::optional<GachaAnimationCharacterCard>>;

  engine::Handle<engine::Button> _nextStepButton;
  engine::Handle<GachaAnimationController> _gachaAnimationController;
  // Names of sprites by class type and by alignment; "-" stands for none.
  std::vector<std::string> _classSprites, _alignmentSprites;
  engine::Handle<Calc> gachaEffectCalcController;
  FIELDS(_nextStepButton, _gachaAnimationController, _classSprites, _alignmentSprites,
         gachaEffectCalcController)

  void OnClickSkip() { GotoGachaResult(); }
  void OnClickNextStep();
  OPERATIONS(OnClickSkip, OnClickNextStep)

  void ListupPrefetchAsset(const Vorn::BridgeData& bridgeData) override;
  void OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) override;
  void OnStart() override;

  Cards ConvertGachaAnimationCharacterCards(const VORN::GachaResultInfo& result) const;
  Cards ConvertTutorialGachaAnimationCharacterCards(
      const base::List<VORN::Ref<VORN::TutorialGachaResultInfo>>& result) const;
  static int32_t ConvertGachaEffectSuisouIndex(Calc::GachaEffectSuisou suisou,
                                               Calc::GachaEffectLightPowder lightPowder);
  static int32_t ConvertGachaEffectErrorDialogIndex(Calc::GachaEffectErrorDialog errorDialog,
                                                    Calc::GachaEffectProggressBar proggressBar);

private:
  Cards CardsOf(const std::vector<int64_t>& uniqueCardIds) const;
  void StartAnimation(std::vector<GachaAnimationCharacterCard> cards);
  void GotoGachaResult();
  engine::Routine<> WaitTap();
  // Leaves as soon as the change to this scene has ended; a request during it would be ignored.
  engine::Routine<> LeaveAfterChange();
  static void ClearTutorialBlur();

  GachaBridgeDatum _bridgeDatum;
  GachaAnimationStep _currentStep = GachaAnimationStep::Wait;
  bool _isBlockTap = false;
};

}
