#pragma once

// The lobby as a screen of the overlay: the raid header, the stamp feed and the lobby's logic. Its bridge
// data is a RaidStanbyDatum. The device stays awake while it exists.

#include "client/Common/Overlay/CirclePrefabBase.h"
#include "client/Common/RaidViews/RaidHeader.h"
#include "client/Common/Stamps/ChatInfo.h"
#include "client/Scenes/Raids/Lobby/RaidStanbyContent.h"

namespace Vorn {

class CircleRaidStanby : public CirclePrefabBase, public IBridgeDataReceiver {
public:
  engine::Handle<RaidHeader> raidHeader;
  engine::Handle<RaidStanbyContent> raidStanbyObj;
  engine::Handle<Battle::UI::ChatInfo> chatInfo;
  FIELDS(raidHeader, raidStanbyObj, chatInfo)

  void ReceiveBridgeData(const base::Any& bridgeData) override;
  void OnStart() override;
  void OnDestroyed() override;

  void ChangeStatus() { chatInfo->Setup(); }
  void ReceiveStamp(const VORN::Ref<VORN::RoomMember>& member, int64_t stampId) {
    chatInfo->AddChatItem(member, stampId);
  }
  static void PreLoadSe();

private:
  engine::Routine<> Load() override;

  RaidStanbyDatum datum_;
};

}
