#pragma once

// The scene "CardList": all cards that the player owns. A tap opens the card's detail in place of the list;
// the effects of evolution and awakening play over both. Two lessons of the tutorial take place here.

#include "client/Common/CardViews/CardCellDatum.h"
#include "client/Frame/SceneBase.h"
#include "core/Shared/Services/RewardInfo.h"

namespace engine {
class Label;
}

namespace Vorn {

class AwakeEffect;
class CardListContent;
class CharacterCardDetail;
class EvolutionEffect;
class Footer;
class GrowthEffect;
class SortButton;

ENUM(CardListSceneState, CardList, CardDetail)

class CardListSceneController : public SceneBase {
public:
  using Card = VORN::Ref<VORN::UserCardInfo>;
  using CardAction = std::function<void(const Card&)>;

  engine::Handle<CardListContent> cardListContent;
  // Its template contains the background and the back button.
  engine::Handle<CharacterCardDetail> characterCardDetail;
  engine::Handle<engine::Object> deckButton;
  engine::Handle<Footer> footer;
  engine::Handle<engine::Label> titleText;
  engine::Handle<SortButton> sortButton;
  engine::Handle<AwakeEffect> awakeEffect;
  engine::Handle<EvolutionEffect> evolutionEffect;
  FIELDS(cardListContent, characterCardDetail, deckButton, footer, titleText, sortButton, awakeEffect,
         evolutionEffect)

  void OnClickDeck();
  void OnClickBack();
  OPERATIONS(OnClickDeck)
  void OnClickCharacterCard(const CardCellDatum& datum);

  void ListupPrefetchAsset(const Vorn::BridgeData& bridgeData) override;
  void OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) override;
  void OnStart() override;
  void OnGained() override { ShowCards(); }

  void SetCharacterCards(const std::vector<Card>& cards);
  void StartAwakeAnimation(const Card& card, CardAction playVoice, std::function<void()> setModel);
  void StartEvolutionAnimation(const Card& card, CardAction playVoice, std::function<void()> setModel);

private:
  void ShowCards();
  void SetState(CardListSceneState state);
  void PlayEffect(GrowthEffect& effect, SoundId sound, const Card& card, CardAction playVoice,
                  std::function<void()> setModel, CardAction ended);

  engine::Routine<> PlayDeckTutorial();
  engine::Routine<> PlaySkinTutorial();
  // Shows a step of a lesson and ends when it is tapped.
  engine::Routine<> Say(std::string message, int32_t pattern, bool hasMarker);

  CardListSceneState state_ = CardListSceneState::CardList;
  VORN::List<VORN::Ref<VORN::RewardInfo>> tutorialskins;
  const std::vector<std::string> SEVoice{"voice36", "voice37", "voice38"};
};

}
