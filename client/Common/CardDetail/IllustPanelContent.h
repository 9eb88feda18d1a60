#pragma once

// A card's illustration over the whole screen. A tap anywhere closes it.

#include "client/Ui/Dialogs/Dialog.h"
#include "core/Shared/Services/CardInfo.h"
#include "engine/Controls/Button.h"
#include "engine/Controls/Toggle.h"
#include "engine/Ui/Image.h"

namespace Vorn {

struct IllustPanelSetting : DialogSetting {
  VORN::Ref<VORN::UserCardInfo> datum;
  // On closing the toggle is flipped and the button, if there is one, shown.
  engine::Handle<engine::Toggle> illustToggle;
  engine::Handle<engine::Button> backButton;
};

class IllustPanelContent : public Dialog {
public:
  static constexpr const char* Path = "Prefab/Common/Dialog/IllustPanelDialog";
  static IllustPanelContent& Create();

  engine::Handle<engine::Image> illust;
  engine::Handle<engine::Button> backField;
  BASE(Dialog)
  FIELDS(illust, backField)

  void SetDatum(const VORN::UserCardInfo& datum, engine::Handle<engine::Toggle> toggle,
                engine::Handle<engine::Button> button);
};

}
