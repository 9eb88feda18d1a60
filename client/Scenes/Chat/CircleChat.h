#pragma once

#include "client/Common/Gauges/Badge.h"
#include "client/Scenes/Chat/ChatBase.h"
#include "client/Scenes/Chat/ShareGachaButton.h"
#include "engine/Controls/Toggle.h"

namespace Vorn {

// The room of the circle that was selected when the screen was made, with the gachas that its members share.
// The circle's panel can cover it. Whoever has left from there comes back to the panel, but to the chat when
// others have written meanwhile.
class CircleChat : public ChatBase, public IBridgeDataReceiver {
public:
  CircleChat();

  engine::Handle<engine::Object> ShareGachaButtonField, ShareGachaButtonParent;
  // Keeps a player in the tutorial from all but the input, and the room for the hint above it.
  engine::Handle<engine::Object> tuteeFilter, hintPlace;
  // On while the panel covers the chat.
  engine::Handle<engine::Toggle> panelSwitch;
  // Tells that others have written below the panel.
  engine::Handle<Badge> unreadBadge;
  BASE(ChatBase)
  FIELDS(ShareGachaButtonField, ShareGachaButtonParent, tuteeFilter, hintPlace, panelSwitch, unreadBadge)

  void OnLate() override;
  void ReceiveBridgeData(const base::Any& bridgeData) override;
  base::Any DataForReturn() const override { return panelSwitch->IsOn(); }

  void OnClickChareGacha(const VORN::ShareGachaInfo& info);
  engine::Routine<> CreateShareGacha(int64_t roomId);

private:
  void OnStart() override;
  void OnEnableAction() override;
  void OnDisableAction() override;
  void OnLog(const Messages& shown) override;
  LogCall GetLogsApi(int64_t roomId) override;
  SendCall SendMessageApi(int64_t roomId, const base::Text& message) override;
  SendCall SendStamp(int64_t roomId, int64_t stampId) override;

  engine::Routine<> Draw(VORN::ShareGachaInfo info);
  engine::Routine<> OnReceiveResult(VORN::Ref<VORN::GachaResultInfo> result, VORN::ShareGachaInfo info);
  // Beside what was pushed since the room was opened, also what the log tells.
  bool HasUnread() const;
  void ClearUnread();
  void MarkRead();

  VORN::Ref<VORN::CircleInfo> circle_;
  // The log holds what others have written and the player hasn't seen, since the panel covers it.
  bool hasUnread_ = false;
  // Until then the log may still turn from the panel to the chat. It is over once the player has chosen.
  double mayTurnUntil_ = 0;
};

}
