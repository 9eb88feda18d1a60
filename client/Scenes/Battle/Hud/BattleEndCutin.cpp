/*
 * Plays the closing banner of a battle. Setup picks the winning or losing parts and the reason
 * from the battle data, and films the player's first unit if there is one. One tween sequence then
 * moves the banner through, darkens the screen and sets `CutinFinish` as its very last step.
 */
#include "client/Scenes/Battle/Hud/BattleEndCutin.h"

#include "client/Loader/ResourcesLoader.h"
#include "client/Scenes/Battle/CutIns/FilmedFigure.h"
#include "core/Battle/BattleData.h"
#include "engine/Motion/UiTweens.h"

namespace Battle::UI {

using namespace engine;

void BattleEndCutin::Setup() {
  CutinFinish = false;
  auto& battle = *BattleData::Instance;
  bool isWin = battle.Condition == BattleData::BattleCondition::Win;
  winBg->SetActive(isWin), winCutIn->SetActive(isWin);
  loseBg->SetActive(!isWin), loseCutin->SetActive(!isWin);
  endInfo->SetText(isWin ? "-全ての敵を殲滅-" : battle.LifeCount() < 1 ? "-拠点ライフ0-" : "-時間切れ-");
  if (battle.MyUnits.empty()) return;
  hero->Film(*battle.MyUnits.front(), isWin ? "Victory" : "Idle",
             Vorn::ResourcesLoader::LoadPrefab("cameras/banner"));
  if (!isWin) hero->SetFace("sad");
}

void BattleEndCutin::PlayCutIn() {
  Setup();
  // The banner is wider than the screen, since it leans.
  float away = (Owner().Size().x + CutinContent->Size().x) / 2;
  // Fully out on the left: with a screen of 1000 and a banner of 1400, the centre stands at -1200.
  CutinContent->SetLocalPosition({-away, firstPos.y, firstPos.z});
  Sequence(*this)
      .Append(MoveXTo(*CutinContent, 0, 0.75f))
      .Join(FadeTo(*bgGroup, 1, 0.4f))
      .Wait(1.5f)
      .Append(MoveXTo(*CutinContent, away, 0.75f).SetEase(Ease::InQuad))
      .Insert(2.6f, FadeTo(*bgGroup, 0, 0.4f))
      .Append(FadeTo(*fade, 1, 0.5f))
      .OnEnd([this] {
        hero->EndShot();
        CutinFinish = true;
      });
}

}
