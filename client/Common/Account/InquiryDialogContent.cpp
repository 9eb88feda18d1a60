#include "client/Common/Account/InquiryDialogContent.h"

#include "client/Common/Account/SiteSettings.h"
#include "core/State/Account.h"
#include "core/Tools/Settings.h"
#include "core/Wire/RequestHeaders.h"
#include "engine/Draw/Device.h"

namespace Vorn {

void InquiryDialogContent::OpenMailer() {
  auto& user = Account::headerInfo;
  auto& device = DeviceInfo::This();
  std::string body;
  for (const std::string& line :
       {std::string("■ユーザー名"), user ? user->UserInfo->Name.Str() : "", std::string(),
        std::string("■アプリケーションバージョン"), device.ApplicationVersion, std::string(),
        std::string("■端末情報"), device.Name, std::string(), std::string("■OS情報"), device.OperatingSystem,
        std::string(), std::string("■お問い合わせ内容"), std::string()}) {
    body += line + "\n";
  }
  auto& sites = Settings::Of<SiteSettings>();
  engine::Device::OpenMail(sites.SupportMail.Str(), sites.SupportSubject.Str(), body);
}

void InquiryDialogContent::OpenUrl() {
  // Before the login there is only what the device knows.
  auto& header = Account::headerInfo;
  SiteSettings::OpenConfirmation(header ? header->UserInfo->Code : Account::Code());
}

}
