#pragma once

#include "client/Api/Home/LoginBonusApi.h"
#include "client/Frame/SceneInfo.h"

namespace Vorn {

// What the login hands to the screen that stamps the day's bonus.
struct LoginBonusBridgeDatum : BridgeDatumBase {
  LoginBonusApi::Bonuses LoginBonuses;

  void AddBridgeDatum(const BridgeDatumBase&) override {}
};

}
