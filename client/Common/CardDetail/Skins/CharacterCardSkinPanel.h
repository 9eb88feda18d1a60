#pragma once

// The page of the card detail on which the player dresses a card. It reports each pick for the preview; its
// save button buys the picks that the player doesn't own, phase by phase, and then stores the owned ones on
// the server.

#include "client/Common/CardDetail/Skins/CharacterCardChangeSkinInfo.h"
#include "client/Common/CardDetail/Skins/SkinLists.h"
#include "client/Common/Models/Fetch.h"
#include "client/Ui/Dialogs/DialogContent.h"

namespace Vorn {

// A dialog body: some skins with their names and prices, a total, and a question.
class CharacterCardSkinDialogContent : public DialogContent {
public:
  // Each child is an InfoSkinIcon; entries beyond their number are not shown.
  engine::Handle<engine::Object> _skinContent;
  engine::Handle<engine::Label> _priceText, _infoText;
  FIELDS(_skinContent, _priceText, _infoText)

  static CharacterCardSkinDialogContent& Create(const SkinEntries& entries, const base::Text& infoText);
  void SetDatum(const SkinEntries& entries);
  void SetPrice(int64_t price, VORN::ShopPurchaseContentType contentType, int64_t id);
  void SetInfoText(const base::Text& text) { _infoText->SetText(text); }
  void SetFontSize(int32_t size);
};

class CharacterCardSkinPanel : public engine::Component {
public:
  using Card = VORN::Ref<VORN::UserCardInfo>;

  engine::Handle<SkinChoiceItemList> _SkinChoiceItemList;
  engine::Handle<SkinCategoryList> _SkinCategoryList;
  FIELDS(_SkinChoiceItemList, _SkinCategoryList)

  // The picks have changed; they are passed in the order of the list.
  base::Event<const SkinEntries&> picksChanged;
  // With the server's card, after a save.
  base::Event<const Card&> saved;

  void OnClickChangeSkin();
  OPERATIONS(OnClickChangeSkin)

  void Initialize();
  void SetDatum(const SkinEntries& skinDatum, const Card& card);
  void UpdateItemList(const Card& card);
  // Picks that the player doesn't own are left out.
  void SetSkinInfo(const SkinEntries& skins, bool isPlayVoice);
  void PlayVoice(int64_t charaId);

  // The player is at the tutorial's lesson on skins.
  static bool IsTutorial();

  void OnDestroyed() override { charaVoices.Unload(); }

private:
  using Run = std::shared_ptr<CharacterCardChangeSkinInfo>;

  void OnClickSetSkinItem();
  // Opens the present phase, or saves after the last one.
  void SkinBuyCheck(const Run& run);
  // A phase that is paid with premium stones, coins or an item.
  void SkinBuyInGame(const Run& run);
  void SkinBuyProductCountent(const Run& run);
  void OpenPhaseDialog(const Run& run, DialogContent& body, bool canBuy,
                       std::function<void(int32_t)> onSelect);
  engine::Routine<> BuyShop(Run run);
  engine::Routine<> ProductBuyCheck(Run run);
  // Tells of the purchase, then goes on to the next phase.
  void OpenUnlockSkinScenarioDialog(const Run& run);

  Card _cardInfo;
  VoiceSet charaVoices;
  std::vector<std::string> skinVoiceList{"voice67", "voice68"};
};

}
