#pragma once

#include "client/Scenes/Chat/ChatBase.h"
#include "client/Scenes/Chat/ShareGachaButton.h"

namespace Vorn {

// The room of the circle that was selected when the screen was made, with the gachas that its members share.
class CircleChat : public ChatBase {
public:
  CircleChat();

  engine::Handle<engine::Object> ShareGachaButtonField, ShareGachaButtonParent;
  // Keeps a player in the tutorial from all but the input, and the room for the hint above it.
  engine::Handle<engine::Object> tuteeFilter, hintPlace;
  BASE(ChatBase)
  FIELDS(ShareGachaButtonField, ShareGachaButtonParent, tuteeFilter, hintPlace)

  void OnClickChareGacha(const VORN::ShareGachaInfo& info);
  engine::Routine<> CreateShareGacha(int64_t roomId);

private:
  void OnStart() override;
  void OnEnableAction() override;
  void OnDisableAction() override;
  LogCall GetLogsApi(int64_t roomId) override;
  SendCall SendMessageApi(int64_t roomId, const base::Text& message) override;
  SendCall SendStamp(int64_t roomId, int64_t stampId) override;

  engine::Routine<> Draw(VORN::ShareGachaInfo info);
  engine::Routine<> OnReceiveResult(VORN::Ref<VORN::GachaResultInfo> result, VORN::ShareGachaInfo info);
  void ClearUnread();

  VORN::Ref<VORN::CircleInfo> circle_;
};

}
