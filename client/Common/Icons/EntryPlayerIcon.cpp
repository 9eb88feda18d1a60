/*
 * Drives one lobby seat from its entry's state: ChangeState stores the state and shows the
 * matching buttons, and OnClick later reads that stored state to choose between inviting and
 * kicking. While external matching is on, clicks on a free seat do nothing.
 */
#include "client/Common/Icons/EntryPlayerIcon.h"

#include "core/State/Account.h"

namespace Vorn {

void EntryPlayerIcon::OnClick() {
  bool isFree = State == EntryPlayerState::Empty || State == EntryPlayerState::Invite;
  if (isFree && isExternalMatching) return;
  if (auto action = isFree ? onClickInvite : onClickKick) action();
}

void EntryPlayerIcon::ChangeState(const EntryPlayerDatum& entry, const EntryPlayerDatum& self) {
  using enum EntryPlayerState;
  State = entry.EntryPlayerState;
  emptyImage->SetActive(State == Empty);
  inviteButton->SetActive(State == Empty && !isExternalMatching);
  cancelButton->SetActive(State == Invite && !isExternalMatching);
  kickButton->SetActive((State == Entry || State == Stanby) && self.isMaster && !entry.isMaster);
  // A player can't press their own seat. The entry's id is a number and the account's is text,
  // hence the conversion.
  eventButton->SetInteractable(std::to_string(entry.id) != Account::headerInfo->UserInfo->Id);
}

void EntryPlayerIcon::UpdateExternalMatching(bool active, const EntryPlayerDatum& entry,
                                             const EntryPlayerDatum& self) {
  // Must be set before ChangeState, which reads it to show or hide the invite and cancel buttons.
  isExternalMatching = active;
  ChangeState(entry, self);
}

}
