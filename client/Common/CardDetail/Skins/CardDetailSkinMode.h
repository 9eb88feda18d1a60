#pragma once

// The card detail's skin mode. It fetches the skins that the player owns for the card's character and those
// that the shop sells, lists them in the skin panel, and shows the picks on the detail's figure. The list of
// a character is fetched once and kept as long as the detail.

#include <map>

#include "client/Api/Cards/SkinApi.h"
#include "client/Api/Shop/ShopSceneApi.h"
#include "client/Common/CardDetail/CardSkinMode.h"
#include "client/Common/CardDetail/Skins/CharacterCardSkinPanel.h"

namespace Vorn {

class CardDetailSkinMode : public CardSkinMode {
public:
  engine::Handle<CharacterCardSkinPanel> _cardSkinPanel;
  // How far the detail's camera moves, so that the list doesn't cover the figure.
  engine::Vec3 cameraWay{0, 0, 0};
  FIELDS(_cardSkinPanel, cameraWay)

  void Initialize(CharacterCardDetail& detail) override;
  engine::Routine<bool> Open() override;
  void OnCloseSkinPanelEvent() override { _cardSkinPanel->OnCloseSkinPanelEvent(); }
  void Hide() override { _cardSkinPanel->Owner().SetActive(false); }
  bool IsOpen() const override { return _cardSkinPanel->Owner().ActiveSelf(); }
  void PressFirstSkin() override;
  void OnClickChangeSkin() override { _cardSkinPanel->OnClickChangeSkin(); }

  void OnReceiveSkinList(const SkinEntries& list);
  void OnClickSetSkin(const VORN::SkinInfo& info, const SkinEntries& choiceSkins);
  void OnClickRemoveSkin(const VORN::SkinInfo& info, bool isModelLoad, const SkinEntries& choiceSkins);

  // Owned skins, the tutorial's gifts first; then the shops' offers, those for members last.
  static SkinEntries BuildSkinList(const SkinApi::Skins& skins, const ShopSceneApi::Lineups& lineups,
                                   const VORN::UserCardInfo& card);

private:
  // Into the caches, unless they have it. False after a failure.
  engine::Routine<bool> GetCharacterSkinList(int64_t characterId);
  void ShowPicks(const SkinEntries& picks);
  void OnCompleteSkinChange(const VORN::Ref<VORN::UserCardInfo>& card);

  engine::Handle<CharacterCardDetail> detail_;
  std::map<int64_t, SkinEntries> skinInfoCache;
  ShopSceneApi::Lineups shopLineupCache;
};

void RegisterSkinComponents();

}
