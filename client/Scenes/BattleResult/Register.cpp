#include "client/Frame/CirclesButton.h"
#include "client/Frame/SceneDepths.h"
#include "client/Scenes/BattleResult/BattleResultController.h"

namespace Vorn {

void RegisterScenesBattleResult() {
  using engine::RegisterComponent;
  SceneDepths::Register("BattleResult", 5);
  CirclesButton::HideIn("BattleResult");
  RegisterComponent<BattleResultAnimation>("BattleResultAnimation");
  RegisterComponent<BattleResultContent>("BattleResultContent");
  RegisterComponent<BattleResultController>("BattleResultController");
  RegisterComponent<BattleResultImageObject>("BattleResultImageObject");
  RegisterComponent<BattleResultItemList>("BattleResultItemList");
  RegisterComponent<BattleResultPlayerCell>("BattleResultPlayerCell");
  RegisterComponent<BattleResultPlayerRankObject>("BattleResultPlayerRankObject");
  RegisterComponent<BattleResultPlayerRankUp>("BattleResultPlayerRankUp");
  RegisterComponent<BattleResultPlayerRankUpText>("BattleResultPlayerRankUpText");
  RegisterComponent<BattleResultRankObject>("BattleResultRankObject");
  RegisterComponent<BattleResultScore>("BattleResultScore");
  RegisterComponent<BattleResultTips>("BattleResultTips");
}

}
