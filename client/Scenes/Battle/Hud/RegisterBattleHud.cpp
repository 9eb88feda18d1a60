#include "client/Scenes/Battle/Hud/RegisterBattleHud.h"

#include "client/Common/Effects/TextEffects.h"
#include "client/Common/Gauges/FullScreenLoadingBar.h"
#include "client/Common/Icons/ClassIcon.h"
#include "client/Common/Icons/SkillIcon.h"
#include "client/Scenes/Battle/CutIns/BossWarning.h"
#include "client/Scenes/Battle/CutIns/SkillCutInLayer.h"
#include "client/Scenes/Battle/Gauges/SkillGaugeUI.h"
#include "client/Scenes/Battle/Hud/BattleEndCutin.h"
#include "client/Scenes/Battle/Hud/CardSet.h"
#include "client/Scenes/Battle/Hud/DestroyComboUI.h"
#include "client/Scenes/Battle/Hud/FlagTransitionController.h"
#include "client/Scenes/Battle/Hud/SkillButton.h"
#include "client/Scenes/Battle/Input/BattleInputUi.h"
#include "client/Scenes/Battle/Input/BattlePointerInputModule.h"
#include "engine/Effects/Effect.h"

namespace Vorn {

void RegisterBattleHud() {
  using engine::RegisterComponent;
  using namespace Battle::UI;
  RegisterComponent<BattleEndCutin>("BattleEndCutin");
  RegisterComponent<BattleInputUi>("BattleInputUi");
  RegisterComponent<BattleStandaloneInputModule>("BattleStandaloneInputModule");
  RegisterComponent<BossWarning>("BossWarning");
  RegisterComponent<CardSet>("CardSet");
  RegisterComponent<CircleNode>("CircleNode");
  RegisterComponent<CircleUI>("CircleUI");
  RegisterComponent<CombinationSkillButton>("CombinationSkillButton");
  RegisterComponent<DestroyComboUI>("DestroyComboUI");
  RegisterComponent<FilmedFigure>("FilmedFigure");
  RegisterComponent<MultiConnectionInfo>("MultiConnectionInfo");
  RegisterComponent<RingStamp>("RingStamp");
  RegisterComponent<RingStampItem>("RingStampItem");
  RegisterComponent<SkillActivePanel>("SkillActivePanel");
  RegisterComponent<SkillButton>("SkillButton");
  RegisterComponent<SkillChainButton>("SkillChainButton");
  RegisterComponent<SkillChainCutinObject>("SkillChainCutinObject");
  RegisterComponent<SkillChainFinishObject>("SkillChainFinishObject");
  RegisterComponent<SkillCutIn>("SkillCutIn");
  RegisterComponent<SkillCutInLayer>("SkillCutInLayer");
  RegisterComponent<TacticalCard>("TacticalCard");
  RegisterComponent<TimerUI>("TimerUI");
  RegisterComponent<UnitCard>("UnitCard");
  RegisterComponent<ZoneInputItem>("ZoneInputItem");
  RegisterComponent<Battle::SkillGroupCutIn>("SkillGroupCutIn");
  RegisterComponent<Battle::SkillStock>("SkillStock");
  RegisterComponent<Battle::SkillStockNode>("SkillStockNode");
  RegisterComponent<FlagTransition::FlagTransitionController>("FlagTransitionController");
}

}
