#include "client/Common/Register.h"

#include "client/Common/Account/AccountDeleteApplyingDialog.h"
#include "client/Common/Account/AccountDeleteDialog.h"
#include "client/Common/Account/HelpListDialog.h"
#include "client/Common/Account/InquiryDialogContent.h"
#include "client/Common/Account/RelatedSitesDialogContent.h"
#include "client/Common/Account/TakeoverIssuanceDialogContent.h"
#include "client/Common/Account/VipHelpDialog.h"
#include "client/Common/Bars/Footer.h"
#include "client/Common/Bars/Header.h"
#include "client/Common/Bars/Lock.h"
#include "client/Common/Bars/TransitionDialog.h"
#include "client/Common/Circles/CircleList.h"
#include "client/Common/Circles/CircleListItem.h"
#include "client/Common/Debug/DebugPanel.h"
#include "client/Common/Downloads/BackgroundDownloadDisplay.h"
#include "client/Common/Gauges/Badge.h"
#include "client/Common/Gauges/FullScreenLoadingBar.h"
#include "client/Common/Honors/HonorDialogContent.h"
#include "client/Common/Localisation/LocaleCustomiser.h"
#include "client/Common/Localisation/ZelkText.h"
#include "client/Common/Menu/AccountTasks.h"
#include "client/Common/Menu/BillingStoneCheckDialogContent.h"
#include "client/Common/Menu/MenuDialogContent.h"
#include "client/Common/Models/CharacterTapField.h"
#include "client/Common/Parts/VipButton.h"
#include "client/Common/Rewards/CircleRaidReceiveRewardContent.h"
#include "client/Common/SoundSetting/SoundSettingContent.h"
#include "client/Common/SpinBox/SpinBox.h"

namespace Vorn {

void RegisterCommon() {
  using engine::RegisterComponent;
  RegisterComponent<AccountDeleteApplyingDialog>("AccountDeleteApplyingDialog");
  RegisterComponent<AccountDeleteDialog>("AccountDeleteDialog");
  RegisterComponent<AccountTasks>("AccountTasks");
  RegisterComponent<BackgroundDownloadDisplay>("BackgroundDownloadDisplay");
  RegisterComponent<Badge>("Badge");
  RegisterComponent<BillingStoneCheckDialogContent>("BillingStoneCheckDialogContent");
  RegisterComponent<CharacterTapField>("CharacterTapField");
  RegisterComponent<CircleCell>("CircleCell");
  RegisterComponent<CircleIcon>("CircleIcon");
  RegisterComponent<CircleList>("CircleList");
  RegisterComponent<CircleListItem>("CircleListItem");
  RegisterComponent<CircleRaidReceiveRewardContent>("CircleRaidReceiveRewardContent");
  RegisterComponent<CountedIcon>("CountedIcon");
  RegisterComponent<DebugPanel>("DebugPanel");
  RegisterComponent<DebugRow>("DebugRow");
  RegisterComponent<Footer>("Footer");
  RegisterComponent<FullScreenLoadingBar>("FullScreenLoadingBar");
  RegisterComponent<Header>("Header");
  RegisterComponent<HelpListDialog>("HelpListDialog");
  RegisterComponent<HelpTextContent>("HelpTextContent");
  RegisterComponent<Honor>("Honor");
  RegisterComponent<HonorDialogContent>("HonorDialogContent");
  RegisterComponent<InquiryDialogContent>("InquiryDialogContent");
  RegisterComponent<Lock>("Lock");
  RegisterComponent<MenuDialogContent>("MenuDialogContent");
  RegisterComponent<MultiIcon>("MultiIcon");
  RegisterComponent<PlayerIcon>("PlayerIcon");
  RegisterComponent<RelatedSitesDialogContent>("RelatedSitesDialogContent");
  RegisterComponent<SoundSetting>("SoundSetting");
  RegisterComponent<SoundSettingContent>("SoundSettingContent");
  RegisterComponent<SpinBox>("SpinBox");
  RegisterComponent<StaminaGauge>("StaminaGauge");
  RegisterComponent<TakeoverIssuanceDialogContent>("TakeoverIssuanceDialogContent");
  RegisterComponent<TransitionContent>("TransitionContent");
  RegisterComponent<TransitionDialog>("TransitionDialog");
  RegisterComponent<VipButton>("VipButton");
  RegisterComponent<VipHelpDialog>("VipHelpDialog");
  RegisterComponent<ZelkText>("ZelkText");
  RegisterComponent<ロゲールカスタマイザー>("ロゲールカスタマイザー");
}

}
