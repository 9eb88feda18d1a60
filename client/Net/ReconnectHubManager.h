#pragma once

// Brings dropped hubs back. A watcher for each hub waits until its connection ends, then until the channel
// stands again, connects anew and takes the player back to where the connection was; after three attempts it
// gives up, and the game returns to the title. Watchers belong to a login: they end with its channel.

#include "client/Net/HubOwner.h"
#include "engine/Core/Object.h"

namespace Vorn {

class ReconnectHubManager : public engine::Component {
public:
  // Made with the first use, for the whole run.
  static ReconnectHubManager& Instance();

  // To be called after connecting. Nothing happens while the hub is watched already, or without a session.
  void MonitorChatHub() { Monitor(Chat); }
  void MonitorCircleRaidHub() { Monitor(CircleRaid); }
  void MonitorMultiBattleHub() { Monitor(MultiBattle); }
  void MonitorTutorialBattleHub() { Monitor(TutorialBattle); }
  bool IsChatHubMonitored() const { return watchers_[Chat].routine.IsRunning(); }
  // Calls that nobody waits for are not worth sending meanwhile.
  bool IsMultiBattleHubReconnecting() const { return watchers_[MultiBattle].isReconnecting; }

  // Ends every watcher, whatever it is doing.
  void Reset();

  void OnCreated() override;

private:
  enum Hub { Chat, CircleRaid, MultiBattle, TutorialBattle, HubCount };
  struct Watcher {
    engine::Started<> routine;
    bool isReconnecting = false;
  };

  void Monitor(Hub hub);
  engine::Routine<> Watch(Hub hub);
  engine::Routine<bool> Reconnect(Hub hub);
  void OnResume();

  static inline engine::Handle<ReconnectHubManager> instance_;
  Watcher watchers_[HubCount];
};

}
