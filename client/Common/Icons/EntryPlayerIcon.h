#pragma once

#include <functional>

#include "client/Api/Raids/EntryPlayerDatum.h"
#include "engine/Controls/Button.h"

namespace Vorn {

// The button of a lobby's seat: invites to an empty one, and lets the master remove who sits there.
class EntryPlayerIcon : public engine::Component {
public:
  engine::Handle<engine::Button> eventButton;
  engine::Handle<engine::Object> emptyImage, inviteButton, kickButton, cancelButton;
  FIELDS(eventButton, emptyImage, inviteButton, kickButton, cancelButton)

  bool isExternalMatching = false;
  std::function<void()> onClickInvite, onClickKick;
  EntryPlayerState State = EntryPlayerState::Empty;

  void OnClick();
  OPERATIONS(OnClick)

  void ChangeState(const EntryPlayerDatum& entry, const EntryPlayerDatum& self);
  void UpdateExternalMatching(bool active, const EntryPlayerDatum& entry, const EntryPlayerDatum& self);
};

}
