#pragma once

// Shows the sheets that have a reward due today, one after the other, and then goes home. The server has
// given the rewards already.

#include <deque>

#include "client/Api/Home/LoginBonusApi.h"
#include "client/Frame/SceneBase.h"
#include "client/Scenes/LoginBonus/LoginBonusSheets.h"

namespace Vorn {

class LoginBonusController : public SceneBase {
public:
  engine::Handle<LoginBonusBase> normalPrefab, beginnerPrefab, eventPrefab, specialPrefab;
  engine::Handle<engine::Object> canvas;
  FIELDS(normalPrefab, beginnerPrefab, eventPrefab, specialPrefab, canvas)

  void OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) override;
  void OnStart() override;

  void CallGetReward(const LoginBonusRewards& rewards);
  // Goes on to the next sheet.
  void ReRord();
  static void ToHome();

private:
  // The cells are laid out meanwhile.
  static constexpr int waitFrame = 1;

  void SetLoginItem();
  // An unknown kind keeps the template chosen before.
  void CheckPrefabInfo(VORN::LoginBonusKind kind);
  engine::Routine<> ShowFrontSheet();
  static engine::Routine<> WaitFrame(int frameNum, std::function<void()> callback);

  engine::Handle<LoginBonusBase> obj_;
  std::deque<engine::Handle<LoginBonusBase>> loginBonusBaseQueue_;
  LoginBonusApi::Bonuses loginBonuses_;
};

}
