#pragma once

// The scene "Deck": the editor, the skin panel of a member, and the tutorial's lesson on building a deck.

#include "client/Frame/SceneBase.h"
#include "core/Shared/Services/CardInfo.h"

namespace Vorn {

class CharacterCardDetail;
class DeckController;

class DeckSceneController : public SceneBase {
public:
  engine::Handle<DeckController> deckController;
  engine::Handle<CharacterCardDetail> characterCardDetail;
  // The backdrop of the skin panel.
  engine::Handle<engine::Object> image;
  FIELDS(deckController, characterCardDetail, image)

  void OnClickBack();
  OPERATIONS(OnClickBack)

  void ListupPrefetchAsset(const Vorn::BridgeData& bridgeData) override;
  void OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) override;
  void OnStart() override;
  void OnCovered() override;
  void OnGained() override;
  void OnFrame() override;

  void ToHome();
  void OpenSkinChangePanel(const VORN::Ref<VORN::UserCardInfo>& card);
  void CloseSkinChangePanel();

private:
  void ShowDeckTutorial1();
  void ShowDeckTutorial2();
  engine::Routine<> SaveTutorialDeck();
  void FinishDeckTutorial();

  std::vector<VORN::Ref<VORN::UserDeckInfo>> decks_;
};

}
