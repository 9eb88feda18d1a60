#pragma once

// The scene on which the player picks a gacha and draws. It shows either the gacha page or the exchange shop,
// and leads a new player to the first draw.

#include "client/Common/Bars/Footer.h"
#include "client/Common/Bars/Header.h"
#include "client/Common/GachaViews/GachaExchangeFlow.h"
#include "client/Frame/SceneBase.h"
#include "client/Scenes/Gacha/GachaContent.h"
#include "engine/Controls/Toggle.h"

namespace Vorn {

class GachaSceneController : public SceneBase {
public:
  engine::Handle<Header> _header;
  engine::Handle<GachaContent> _gachaContent;
  engine::Handle<GachaExchangeFlow> _gachaExchangeShopContent;
  engine::Handle<engine::Object> _togglesParent, _modelRoot;
  std::vector<engine::Handle<engine::Toggle>> _toggles;
  engine::Handle<GachaBgContent> _gachaBgContent;
  engine::Handle<Footer> _footer;
  FIELDS(_header, _gachaContent, _gachaExchangeShopContent, _togglesParent, _modelRoot, _toggles,
         _gachaBgContent, _footer)

  // The tabs are told "true" or "false".
  void OnCharacterGacha(const std::string& isOn);
  void OnTacticsGacha(const std::string& isOn);
  void OnSkinShop(const std::string& isOn);
  void OnClickBack();
  OPERATIONS(OnCharacterGacha, OnTacticsGacha, OnSkinShop, OnClickBack)

  void ListupPrefetchAsset(const Vorn::BridgeData& bridgeData) override;
  void OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) override;
  void OnStart() override;
  void OnSeenAgain() override;
  void OnDestroyed() override;

private:
  // Coming back from a result shows the gacha that was drawn.
  void ChooseLastGacha();
  void ShowTab(std::optional<VORN::GachaRewardType> type);
  void OnClickExchangeShop(const GachaDatum& datum);
  void OnClickExchangeGachaPointShop();
  void HideGachaContent();
  void BackGachaContent() { ShowGachaContent(true); }
  void ShowGachaContent(bool isShown);
  void ShowTutorialWelcome();
  void ShowTutorialDraw();

  GachaStartBridgeDatum _bridgeDatum;
  std::vector<VoiceName> voices;
};

}
