#pragma once

#include "client/Common/Account/SiteSettings.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "core/Tools/Settings.h"
#include "engine/Draw/Device.h"

namespace Vorn {

class RelatedSitesDialogContent : public DialogContent {
public:
  void OpenOfficialSite() { engine::Device::OpenAddress(Settings::Of<SiteSettings>().Official.Str()); }
  void OpenSocialAccount() { engine::Device::OpenAddress(Settings::Of<SiteSettings>().SocialAccount.Str()); }
  OPERATIONS(OpenOfficialSite, OpenSocialAccount)
};

}
