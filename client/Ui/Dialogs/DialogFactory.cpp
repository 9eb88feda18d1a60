#include "client/Ui/Dialogs/DialogFactory.h"

#include <ranges>

namespace Vorn {

std::vector<DialogFactory::Rule>& DialogFactory::Rules() {
  static std::vector<Rule> rules{[](const DialogSetting& setting) -> Dialog* {
    auto* simple = dynamic_cast<const SimpleDialogSetting*>(&setting);
    if (!simple) return nullptr;
    auto& dialog = SimpleDialog::Create();
    dialog.SetTitle(simple->Title);
    return &dialog;
  }};
  return rules;
}

Dialog& DialogFactory::Create(const std::shared_ptr<DialogSetting>& setting) {
  Dialog* dialog = nullptr;
  if (setting) {
    for (auto& rule : std::views::reverse(Rules())) {
      if ((dialog = rule(*setting))) break;
    }
  }
  if (!dialog) dialog = &Dialog::Create();
  dialog->Setup(setting);
  return *dialog;
}

}
