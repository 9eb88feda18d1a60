#include "client/Api/Cards/DeckApi.h"
#include "client/Api/Cards/DeckBridgeDatum.h"
#include "client/Common/CardDetail/CharacterCardDetail.h"
#include "client/Common/CardViews/PartyView.h"
#include "client/Common/Icons/ClassIcon.h"
#include "client/Common/Icons/RarityImageGroup.h"
#include "client/Frame/SceneApiLoader.h"
#include "client/Frame/SceneDepths.h"
#include "client/Scenes/Deck/DeckCharacterInfoController.h"
#include "client/Scenes/Deck/DeckController.h"
#include "client/Scenes/Deck/DeckSceneController.h"
#include "engine/Controls/InputField.h"
#include "engine/Controls/ScrollView.h"

namespace Vorn {

static SceneApi Preload() {
  auto datum = std::make_shared<DeckBridgeDatum>();
  return {{{DeckApi::GetCardInfo, [datum](auto& cards) { datum->CardInfos = cards; }},
           {DeckApi::GetDeckInfo, [datum](auto& decks) { datum->DeckInfos = decks; }}},
          [datum] { return datum; }};
}

void RegisterScenesDeck() {
  SceneApiLoader::Register("Deck", Preload);
  SceneDepths::Register("Deck", 2);
  using engine::RegisterComponent;
  RegisterComponent<DeckCharacterCardController>("DeckCharacterCardController");
  RegisterComponent<DeckCharacterInfoBgAnimation>("DeckCharacterInfoBgAnimation");
  RegisterComponent<DeckCharacterInfoController>("DeckCharacterInfoController");
  RegisterComponent<DeckController>("DeckController");
  RegisterComponent<DeckNameChangeDialog>("DeckNameChangeDialog");
  RegisterComponent<DeckSceneController>("DeckSceneController");
  RegisterComponent<DeckSortButton>("DeckSortButton");
}

}
