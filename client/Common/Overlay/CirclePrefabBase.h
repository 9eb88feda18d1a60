#pragma once

// The base of every screen of the communication overlay, on the topmost object of its template. It adds the
// click sound to the screen's controls, plays one of the screen's voice lines when it is shown, and reacts to
// failed calls. A screen binds its controls in OnStart, and fetches and shows its content in Load:
//
//   void FriendList::OnStart() { footer->SetCommunicationFooter(CommunicationPrefab::FriendList); }
//
//   engine::Routine<> FriendList::Load() {
//     Loading busy;
//     if (auto friends = co_await FriendApi::GetFriendList()) Show(*friends);
//   }
//
// The overlay can be closed at any time and opens again at the same screen, so Load runs when the screen
// opens and each time that it is seen again. Hiding the screen stops it.
//
// Bridge data arrives before the screen is enabled. A new screen is enabled before the old one is disabled,
// and starts after that. A screen that is loaded while the overlay is closed gets no callback until it is
// shown. Whoever overrides OnCreated, OnEnabled or OnDestroyed calls the base's.

#include <functional>
#include <string>
#include <vector>

#include "client/Common/Overlay/CirclePrefabInfo.h"
#include "client/Frame/LoadingManager.h"
#include "client/Sound/VoiceLines.h"
#include "client/Ui/ClickSounds.h"
#include "engine/Core/Object.h"

namespace Vorn {

class Dialog;

// A component on a screen's topmost object that takes the request's bridge data, which may be empty.
class IBridgeDataReceiver {
public:
  virtual ~IBridgeDataReceiver() = default;
  virtual void ReceiveBridgeData(const base::Any& bridgeData) = 0;
};

class CirclePrefabBase : public engine::Component, public ClickSounds {
public:
  void OnCreated() override;
  void OnEnabled() override;
  void OnStarted() final;
  void OnDestroyed() override;

  // Once, before the first Load.
  virtual void OnStart() {}
  // What the screen gets as bridge data when the player comes back to it; empty for the data that it had.
  virtual base::Any DataForReturn() const { return {}; }

  // Adds the click sound to the controls of the screen and the overlay, but for objects with these names. May
  // be called again for rows that were made since.
  void SetClickPlaySeEvent(const std::vector<std::string>& ingnoreTargetNames = {});
  void LoadVoice();
  void PlayVoice() { transitionVoice_.PlayAny(); }

  // On a screen for members, the call may have failed because the player is none any more: this leads them
  // away (LeaveLostCircle).
  void WebApiFailed();
  // Closes the loading overlay. A player who is still in the tutorial goes back to the title, unless the
  // server has given a reason.
  virtual void WebApiFailedAction();
  virtual void WebApiFailedDialogCloseAction(Dialog*) {}
  // Adds names to voiceNameList.
  virtual void SetVoice() {}

  // Callbacks that are bound to this screen: any action, and WebApiFailed.
  template <class Act> auto Reply(Act act) { return engine::Bound(*this, std::move(act)); }
  std::function<void()> Failed() {
    return Reply([this] { WebApiFailed(); });
  }

protected:
  virtual engine::Routine<> Load() = 0;
  // Loads anew, in place of the load that is under way.
  void Reload();
  // A change may have been made all the same when its call has failed.
  void OnChangeFailed();
  // Whoever has lost the selected circle reads of it and comes to the list of circles. True then.
  engine::Routine<bool> LeaveLostCircle();

  std::vector<std::string> voiceNameList;
  engine::Started<> loading_;

private:
  engine::Routine<> LoadAgain();
  // The current screen is of no use to who doesn't belong to the selected circle.
  static bool IsForMembers();

  VoiceLines transitionVoice_;
  engine::Started<bool> leaving_;
  bool isStarted_ = false;
};

}
