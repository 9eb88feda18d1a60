#include "client/Ui/Dialogs/DialogContent.h"

#include <algorithm>

#include "client/Sound/SoundManager.h"
#include "engine/Controls/Button.h"
#include "engine/Controls/Toggle.h"

namespace Vorn {

void DialogContent::SetClickPlaySeEvent(const std::vector<std::string>& ingnoreTargetNames) {
  auto isIgnored = [&](engine::Component* control) {
    return std::ranges::count(ingnoreTargetNames, control->Owner().Name()) > 0;
  };
  for (auto* button : Owner().GetAllBelow<engine::Button>(true)) {
    if (!isIgnored(button)) button->clicked.AddOnce(this, Life(), [this] { OnClickPlaySe(); });
  }
  for (auto* toggle : Owner().GetAllBelow<engine::Toggle>(true)) {
    if (isIgnored(toggle)) continue;
    toggle->changed.AddOnce(this, Life(), [this](bool isOn) {
      if (isOn) OnClickPlaySe();
    });
  }
}

void DialogContent::OnClickPlaySe() { SoundManager::Instance().PlayOneShotSE(SoundId::SE_Click); }

}
