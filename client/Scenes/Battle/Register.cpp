/*
 * Makes the component types of the battle scene known to the engine, each under a string name. A
 * single function does it: it first enters the scene's depth and hides the circles button there,
 * then calls two further registration functions, and last registers the remaining types one by
 * one. It creates no component and keeps no state of its own.
 */
#include "client/Common/Icons/AlignmentIcon.h"
#include "client/Common/Icons/ClassIcon.h"
#include "client/Common/Stamps/ChatInfo.h"
#include "client/Frame/CirclesButton.h"
#include "client/Frame/SceneDepths.h"
#include "client/Scenes/Battle/BattleController.h"
#include "client/Scenes/Battle/Board/BoardScenery.h"
#include "client/Scenes/Battle/Board/CameraController.h"
#include "client/Scenes/Battle/Board/DomeController.h"
#include "client/Scenes/Battle/Board/MigrationPath.h"
#include "client/Scenes/Battle/Board/RangeUI.h"
#include "client/Scenes/Battle/Board/ZoneUI.h"
#include "client/Scenes/Battle/CutIns/BossWarning.h"
#include "client/Scenes/Battle/CutIns/SkillCutInLayer.h"
#include "client/Scenes/Battle/Developer/BattleDrive.h"
#include "client/Scenes/Battle/Developer/TestComponents.h"
#include "client/Scenes/Battle/Gauges/ConditionInformation.h"
#include "client/Scenes/Battle/Gauges/PieceGauges.h"
#include "client/Scenes/Battle/Gauges/SkillGaugeUI.h"
#include "client/Scenes/Battle/Gauges/Sortie.h"
#include "client/Scenes/Battle/Hud/BattleEndCutin.h"
#include "client/Scenes/Battle/Hud/CardSet.h"
#include "client/Scenes/Battle/Hud/CombinationSkillButton.h"
#include "client/Scenes/Battle/Hud/DestroyComboUI.h"
#include "client/Scenes/Battle/Hud/FlagTransitionController.h"
#include "client/Scenes/Battle/Hud/RegisterBattleHud.h"
#include "client/Scenes/Battle/Input/BattleInputUi.h"
#include "client/Scenes/Battle/Pieces/BattleObjectLink.h"
#include "client/Scenes/Battle/Pieces/PieceView.h"
#include "engine/Controls/Slider.h"
#include "engine/Input/TouchBox.h"
#include "engine/View/Camera.h"
#include "engine/View/WorldLine.h"
#include "engine/View/WorldSprite.h"

namespace Vorn {

// The function belongs to Vorn while most of what it registers lives in Battle, hence the using
// lines, which hold for this body only. A new component of the scene needs a line here or in one
// of the two functions called below.
void RegisterScenesBattle() {
  using namespace Battle;
  using engine::RegisterComponent;
  // The scene goes by the same string here and in the call after it; a change of the name has to
  // reach both.
  SceneDepths::Register("Battle", 5);
  CirclesButton::HideIn("Battle");
  RegisterBattleHud();
  RegisterBattleDrive();
  RegisterComponent<BattleController>("BattleController");
  RegisterComponent<BattleLayerObjectLink>("BattleLayerObjectLink");
  RegisterComponent<InformationObjectLink>("InformationObjectLink");
  // The registered name is a string of its own and needn't match the type: PieceView goes by
  // "Piece", and ZoneView below by "Zone". Renaming a class therefore leaves its registered name
  // as it was.
  RegisterComponent<PieceView>("Piece");
  // PieceView reaches for this component through its effectController handle, so the two are
  // needed together.
  RegisterComponent<PieceEffectController>("PieceEffectController");
  RegisterComponent<UI::CameraController>("CameraController");
  RegisterComponent<UI::CameraZoomInput>("CameraZoomInput");
  RegisterComponent<DomeController>("DomeController");
  RegisterComponent<UI::BoardScenery>("BoardScenery");
  RegisterComponent<UI::ZoneUI>("ZoneUI");
  RegisterComponent<UI::ZoneView>("Zone");
  RegisterComponent<UI::RangeUI>("RangeUI");
  RegisterComponent<UI::RangeView>("RangeView");
  RegisterComponent<MigrationPath>("MigrationPath");
  RegisterComponent<Trail>("Trail");
  RegisterComponent<BoardFollower>("BoardFollower");
  RegisterComponent<DamageText>("DamageText");
  RegisterComponent<FeedbackMark>("FeedbackMark");
  RegisterComponent<UI::GaugeController>("GaugeController");
  // The UI namespace is left out of the names, so a type called UnitGauge in Battle itself would
  // ask for the same name as this one.
  RegisterComponent<UI::UnitGauge>("UnitGauge");
  RegisterComponent<UI::EnemyGauge>("EnemyGauge");
  RegisterComponent<UI::TacticalPieceGauge>("TacticalPieceGauge");
  RegisterComponent<UI::SkillGaugeUI>("SkillGaugeUI");
  RegisterComponent<UI::ResourcesGauge>("ResourcesGauge");
  RegisterComponent<Life>("Life");
  RegisterComponent<LifeCountUI>("LifeCountUI");
  RegisterComponent<ConditionInformation>("ConditionInformation");
  RegisterComponent<Sortie>("Sortie");
  RegisterComponent<SortieCharacterCell>("SortieCharacterCell");
  // No condition guards these last lines, so they are registered along with the rest whenever the
  // function runs.
  RegisterComponent<AnimationTest>("AnimationTest");
  RegisterComponent<ComboTester>("ComboTester");
  RegisterComponent<BattleWorkshop>("BattleWorkshop");
  RegisterComponent<BattlePass>("BattlePass");
  RegisterComponent<BattlePassController>("BattlePassController");
  RegisterComponent<BattleDebugController>("BattleDebugController");
}

}
