#pragma once

#include "client/Api/Home/LoginBonusApi.h"
#include "client/Frame/LoadedBridgeDatum.h"

namespace Vorn {

// What the login hands to the screen that stamps the day's bonus.
struct LoginBonusBridgeDatum : LoadedBridgeDatum<LoginBonusBridgeDatum> {
  LoginBonusApi::Bonuses LoginBonuses;
};

}
