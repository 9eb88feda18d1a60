#pragma once

// The scene "BattleResult", which the battle opens with the server's result as bridge data. The members'
// fighters are presented first, then the board opens over them. Its button leaves the room and leads home, to
// the circle's chat. The battle's model lives until this scene ends.

#include "client/Common/Stamps/ChatInfo.h"
#include "client/Frame/SceneBase.h"
#include "client/Scenes/BattleResult/BattleResultAnimation.h"
#include "client/Scenes/BattleResult/BattleResultContent.h"

namespace Vorn {

class BattleResultController : public SceneBase {
public:
  engine::Handle<engine::Object> _resultUiCanvas;
  engine::Handle<BattleResultAnimation> _battleResultAnimation;
  engine::Handle<BattleResultContent> _content;
  engine::Handle<Battle::UI::ChatInfo> _chatInfo;
  FIELDS(_resultUiCanvas, _battleResultAnimation, _content, _chatInfo)

  void ListupPrefetchAsset(const Vorn::BridgeData& bridgeData) override;
  void OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) override;
  void OnStart() override;
  void WebApiFailedAction() override;
  void OnDestroyed() override;

  void UIOpen();
  void SetupUi();
  void ReceiveStamp(const VORN::Ref<VORN::RoomMember>& member, int64_t stampId);
  void ToStart();

private:
  engine::Routine<> LeaveRoom();

  VORN::Ref<VORN::BattleResultData> resultData;
  std::shared_ptr<engine::RenderTarget> _backgroundRenderTexture =
      std::make_shared<engine::RenderTarget>(1, 1);
};

}
