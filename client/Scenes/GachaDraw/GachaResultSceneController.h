#pragma once

// Shows what a draw gave. A tap leads back to the gacha, or to the circle's chat after a share gacha; the
// tutorial's draw can be repeated until the player confirms it.

#include "client/Frame/SceneBase.h"
#include "client/Scenes/GachaDraw/GachaResultContent.h"

namespace Vorn {

class GachaResultSceneController : public SceneBase {
public:
  engine::Handle<GachaResultContent> _gachaResultContent;
  engine::Handle<engine::Object> tapActionObject;
  FIELDS(_gachaResultContent, tapActionObject)

  void OnClick();
  void OpenConfimDialog();
  void OnClickReDraw();
  OPERATIONS(OnClick, OpenConfimDialog, OnClickReDraw)

  void ListupPrefetchAsset(const Vorn::BridgeData& bridgeData) override;
  void OnStart() override;

private:
  using Gachas = base::List<VORN::Ref<VORN::GachaInfo>>;

  void ActiveTapArea() { tapActionObject->SetActive(true); }
  engine::Routine<> TransitionScene(std::string nextScene, int32_t depth);
  engine::Routine<> GetExchangeShopList(Gachas gachas, std::string nextScene, int32_t depth);
  void ReturnToCircleChat();
  engine::Routine<> ConfimTutorialGachaResult();
  engine::Routine<> RollTutorialGacha();
  void ShowTutorialGachaResult(const base::List<VORN::Ref<VORN::TutorialGachaResultInfo>>& result,
                               VORN::Ref<VORN::GachaExchangeInfo> afterInfo);

  GachaBridgeDatum _bridgeDatum;
  engine::Started<> leaving_;
};

}
