#pragma once

// The page of the card detail on which the player dresses a card. It reports each pick, so that the detail
// can show it on the figure. The save button first buys the picks that the player doesn't own; each way to
// pay is a phase with its own dialog. Then it stores all owned picks on the server.

#include "client/Api/Purchase/Product.h"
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
  using SetSkinAction = std::function<void(const VORN::SkinInfo&, const SkinEntries& choiceSkins)>;
  using RemoveSkinAction = SkinChoiceItemList::RemoveAction;
  using CloseAction = std::function<void(const SkinEntries& choiceSkins)>;

  engine::Handle<SkinChoiceItemList> _SkinChoiceItemList;
  engine::Handle<SkinCategoryList> _SkinCategoryList;
  FIELDS(_SkinChoiceItemList, _SkinCategoryList)

  void OnClickChangeSkin();
  OPERATIONS(OnClickChangeSkin)
  void OnClickSetSkinItem(const VORN::SkinInfo& info);
  void OnClickRemoveSkinItem(const VORN::SkinInfo& info, bool isModelLoad, const SkinEntries& choiceSkins);
  void OnSelectSkinCategory(SkinCategory category) { ChangeCategory(category); }

  void Initialize();
  // All three pass the present picks in the order of the list.
  void SetClickSetSkinEvent(SetSkinAction action) { _onClickSetSkinEvent = std::move(action); }
  void SetClickRemoveSkinEvent(RemoveSkinAction action) { _onClickRemoveSkinEvent = std::move(action); }
  void SetCloseSkinPanelEvent(CloseAction action) { _closeSkinPanelEvent = std::move(action); }
  // `callback` gets the server's card after each save. Only the first of each owner counts.
  void AddSkinSetCallback(engine::Component& owner, std::function<void(const Card&)> callback);
  void SetDatum(const SkinEntries& skinDatum, const Card& card);
  void UpdateItemList(const Card& card);
  void ChangeCategory(SkinCategory category) { _SkinChoiceItemList->FilterSkinItemCategory(category); }
  // Tells the listener that the player leaves the panel.
  void OnCloseSkinPanelEvent() { _closeSkinPanelEvent(_SkinChoiceItemList->GetChoiceSkins()); }
  // Picks that the player doesn't own are left out.
  void SetSkinInfo(const SkinEntries& skins, bool isPlayVoice);
  void PlayVoice(int64_t charaId);

  SkinChoiceItemList& skinIcons() const { return *_SkinChoiceItemList; }
  // The player is at the tutorial's lesson on skins.
  static bool IsTutorial();

  void OnDestroyed() override { charaVoices.Unload(); }

private:
  using Run = std::shared_ptr<CharacterCardChangeSkinInfo>;

  engine::Routine<> SaveSkins(base::List<int64_t> ids);
  // Opens the dialog of the present phase; after the last phase it saves.
  void SkinBuyCheck(const Run& run);
  void SkinBuyGem(const Run& run);
  void SkinBuyCoin(const Run& run) { OpenBalancePhase(run, "", nullptr); }
  void SkinBuyItem(const Run& run) { OpenBalancePhase(run, "", nullptr); }
  void SkinBuyProductCountent(const Run& run);
  // A phase that is paid from a balance. When that is too small, the dialog asks `question`, and the player
  // who agrees gets to `remedy`; without a remedy the phase can only be cancelled.
  void OpenBalancePhase(const Run& run, const base::Text& question, std::function<void()> remedy);
  void OpenPhaseDialog(const Run& run, DialogContent& body, bool canBuy,
                       std::function<void(int32_t)> onSelect);
  engine::Routine<> BuyShop(Run run);
  engine::Routine<> ProductBuyCheck(Run run);
  void OpenShopDialog();
  void OnCompletePurchase(const Run& run);
  void OnFailurePurchase(PurchaseFailureReason reason, const Run& run);
  void BuyFailure(PurchaseTryResult result, const Run& run);
  // Ends a run that was broken off: what the player owns is saved.
  void SaveOwned(const Run& run);
  // Tells of the purchase, then goes on to the next phase.
  void OpenUnlockSkinScenarioDialog(const Run& run);

  Card _cardInfo;
  SetSkinAction _onClickSetSkinEvent = [](auto&&...) {};
  RemoveSkinAction _onClickRemoveSkinEvent = [](auto&&...) {};
  CloseAction _closeSkinPanelEvent = [](auto&) {};
  base::Event<const Card&> _callback;
  VoiceSet charaVoices;
  std::vector<std::string> skinVoiceList{"voice67", "voice68"};
};

}
