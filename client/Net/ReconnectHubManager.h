#pragma once

// Brings dropped hubs back. A watcher for each hub waits until its connection ends, then until the channel
// stands again, connects anew and takes the player back to where the connection was; after three attempts it
// gives up, and the game returns to the title. Watchers belong to a login: they end with its channel.
//
// A connection can die without ending, as when the device changes its network. So it is also ended when a hub
// owes an answer and nothing at all comes from the server. While only a service call is under way, the chat's
// hub is asked something.

#include "client/Net/HubOwner.h"
#include "engine/Core/Object.h"

namespace Vorn {

class ReconnectHubManager : public engine::Component {
public:
  enum Hub { Chat, CircleRaid, MultiBattle, TutorialBattle, HubCount };

  // Made with the first use, for the whole run.
  static ReconnectHubManager& Instance();

  // Runs `connect` for the session, not for the screen that asks: it goes on when the screen has gone, and
  // ends with the session. Whoever asks meanwhile gets the same attempt.
  engine::Started<> Connect(Hub hub, engine::Routine<> (*connect)());

  // To be called after connecting. Nothing happens while the hub is watched already, without a session, or
  // between Disable and Reset.
  void MonitorChatHub() { Monitor(Chat); }
  void MonitorCircleRaidHub() { Monitor(CircleRaid); }
  void MonitorMultiBattleHub() { Monitor(MultiBattle); }
  void MonitorTutorialBattleHub() { Monitor(TutorialBattle); }
  bool IsChatHubMonitored() const { return watchers_[Chat].routine.IsRunning(); }

  // From the drop until the player is back, or given up. Calls that nobody waits for are not worth sending
  // meanwhile.
  bool IsChatHubReconnecting() const { return watchers_[Chat].isReconnecting; }
  bool IsCircleRaidHubReconnecting() const { return watchers_[CircleRaid].isReconnecting; }
  bool IsMultiBattleHubReconnecting() const { return watchers_[MultiBattle].isReconnecting; }
  bool IsTutorialBattleHubReconnecting() const { return watchers_[TutorialBattle].isReconnecting; }

  // The channel is being shut down: every watcher ends, whatever it is doing, and no new one starts.
  static void Disable();
  // A new channel stands: watchers of the old one end, and new ones may start.
  void Reset();

  void OnCreated() override;
  void OnFrame() override;

private:
  static constexpr Hub AllHubs[] = {Chat, CircleRaid, MultiBattle, TutorialBattle};
  struct Watcher {
    engine::Started<> connecting, routine;
    bool isReconnecting = false;
  };

  void Monitor(Hub hub);
  engine::Routine<> Watch(Hub hub);
  static engine::Routine<> WaitForChannel();
  engine::Routine<bool> Reconnect(Hub hub);
  void OnResume();
  void EndWatchers();

  static inline engine::Handle<ReconnectHubManager> instance_;
  Watcher watchers_[HubCount];
  bool isReconnectEnabled_ = true;
  // For how long a hub has waited while nothing was heard, by the machine's time.
  double silentSeconds_ = 0;
  // The same while services are awaited, but no hub.
  double quietSeconds_ = 0;
  uint64_t heard_ = 0;
  base::TimeSpan lookedAt_;
};

}
