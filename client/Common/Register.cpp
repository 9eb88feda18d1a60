#include "client/Common/Register.h"

#include "client/Common/Bars/Footer.h"
#include "client/Common/Bars/Header.h"
#include "client/Common/Circles/CircleList.h"
#include "client/Common/Downloads/BackgroundDownloadDisplay.h"
#include "client/Common/Gauges/Badge.h"
#include "client/Common/Models/CharacterTapField.h"
#include "client/Common/Parts/VipButton.h"
#include "client/Common/SoundSetting/SoundSettingContent.h"
#include "client/Common/SpinBox/SpinBox.h"

namespace Vorn {

void RegisterCommon() {
  using engine::RegisterComponent;
  RegisterComponent<BackgroundDownloadDisplay>("BackgroundDownloadDisplay");
  RegisterComponent<Badge>("Badge");
  RegisterComponent<CharacterTapField>("CharacterTapField");
  RegisterComponent<CircleCell>("CircleCell");
  RegisterComponent<CircleList>("CircleList");
  RegisterComponent<Footer>("Footer");
  RegisterComponent<Header>("Header");
  RegisterComponent<PlayerIcon>("PlayerIcon");
  RegisterComponent<SoundSetting>("SoundSetting");
  RegisterComponent<SoundSettingContent>("SoundSettingContent");
  RegisterComponent<SpinBox>("SpinBox");
  RegisterComponent<StaminaGauge>("StaminaGauge");
  RegisterComponent<VipButton>("VipButton");
}

}
