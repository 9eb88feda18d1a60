#pragma once

// A banner that opens as a dialog when the player enters the home screen. Its only button closes it and opens
// the web page or scene that it advertises.

#include "client/Ui/Dialogs/Dialog.h"
#include "core/Shared/Services/BannerService.h"
#include "engine/Ui/Image.h"

namespace Vorn {

struct InterstitialBannerDialogSetting : DialogSetting {
  VORN::AnnouncementBannerInfo Info;
};

class InterstitialBannerDialog : public Dialog {
public:
  static InterstitialBannerDialog& Create();

  engine::Handle<engine::Image> image;
  engine::Handle<engine::Label> buttonText;
  BASE(Dialog)
  FIELDS(image, buttonText)

  void OnClickButton();
  OPERATIONS(OnClickButton)

  void SetUp(const VORN::AnnouncementBannerInfo& info);

private:
  std::string Caption() const;

  VORN::AnnouncementBannerInfo info_;
};

}
