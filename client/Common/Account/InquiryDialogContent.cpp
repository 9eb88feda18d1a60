#include "client/Common/Account/InquiryDialogContent.h"

#include <fmt/format.h>

#include "client/Common/Account/SiteSettings.h"
#include "core/State/Account.h"
#include "core/Tools/Settings.h"
#include "core/Wire/RequestHeaders.h"
#include "engine/Draw/Device.h"

namespace Vorn {

void InquiryDialogContent::OpenMailer() {
  auto& header = Account::headerInfo;
  auto& device = DeviceInfo::This();
  std::string body;
  auto add = [&](std::string_view heading, std::string_view value) {
    body += fmt::format("■{}\n{}\n\n", heading, value);
  };
  add("ユーザー名", header ? header->UserInfo->Name.Str() : "");
  add("アプリケーションバージョン", device.ApplicationVersion);
  add("端末情報", device.Name);
  add("OS情報", device.OperatingSystem);
  body += "■お問い合わせ内容\n\n";
  auto& sites = Settings::Of<SiteSettings>();
  engine::Device::OpenMail(sites.SupportMail.Str(), sites.SupportSubject.Str(), body);
}

void InquiryDialogContent::OpenUrl() {
  // Before the login there is only what the device knows.
  auto& header = Account::headerInfo;
  SiteSettings::OpenConfirmation(header ? header->UserInfo->Code : Account::Code());
}

}
