#pragma once

// Knows which frame belongs to which setting. A module with a frame of its own registers it once:
//
//   DialogFactory::Register<SkinDetailDialogSetting>([](const SkinDetailDialogSetting& setting) -> Dialog& {
//     auto& dialog = SkinDetailDialog::Create();
//     dialog.SetUp(setting.Name, setting.BannerAsset, setting.Skin);
//     return dialog;
//   });

#include "client/Ui/Dialogs/Dialog.h"

namespace Vorn {

class DialogFactory {
public:
  // For settings of that type and of those derived from it. What is registered later is asked first.
  template <class Setting> static void Register(std::function<Dialog&(const Setting&)> make) {
    Rules().push_back([make = std::move(make)](const DialogSetting& setting) -> Dialog* {
      auto* own = dynamic_cast<const Setting*>(&setting);
      return own ? &make(*own) : nullptr;
    });
  }

  // The frame with its buttons, not shown on any canvas yet. Without a setting it has none, and only code can
  // close it.
  static Dialog& Create(const std::shared_ptr<DialogSetting>& setting);

private:
  using Rule = std::function<Dialog*(const DialogSetting&)>;
  static std::vector<Rule>& Rules();
};

}
