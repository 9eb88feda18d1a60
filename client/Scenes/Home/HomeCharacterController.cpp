/*
 * Builds a shuffled carousel of full illustrations from the last used deck. SetHomeCharacter
 * resolves the deck's card ids to image ids, SetSpinBox stores them, and the spin box then
 * requests pages by index into that stored list.
 */
#include "client/Scenes/Home/HomeCharacterController.h"

#include "base/Random.h"
#include "client/Loader/Bundles.h"
#include "client/Loader/ResourcesLoader.h"
#include "core/Master/MasterDataCollection.h"
#include "core/State/LastUseDeck.h"

namespace Vorn {

void HomeCharacter::SetInfo(const base::Text& id) {
  std::string name = id.Str();
  picture_.Show(*image, Bundles::FullImage(name), [name] { return ResourcesLoader::LoadFullImage(name); });
}

void HomeCharacterController::SetHomeCharacter(const VORN::List<VORN::Ref<VORN::UserDeckInfo>>& deckInfo,
                                               const VORN::List<VORN::Ref<VORN::UserCardInfo>>& cardInfo) {
  // Without a deck there is no valid index, so the carousel is set up with no pages.
  if (deckInfo.empty()) return SetSpinBox({});
  auto& deck = deckInfo[std::size_t(LastUseDeckIndex(deckInfo.size()))];
  std::vector<base::Text> imageIds;
  for (auto* ids : {&deck->ShortRangeCardIds, &deck->LongRangeCardIds}) {
    for (int64_t id : *ids) {
      auto card = std::ranges::find_if(cardInfo, [id](auto& owned) { return owned && owned->Id == id; });
      // A deck may name a card that is not in the given list; it gets no page.
      if (card == cardInfo.end()) continue;
      // Each image goes to a random place among those gathered so far, which mixes short and long
      // range cards.
      if (auto* row = MasterDataCollection::FindCharacterCard((*card)->CharacterCardId))
        imageIds.insert(imageIds.begin() + base::Random::Between(0, imageIds.size() + 1), row->imageId);
    }
  }
  SetSpinBox(std::move(imageIds));
}

void HomeCharacterController::SetSpinBox(std::vector<base::Text> info) {
  // Stored before Setup, since RequestContent reads this list.
  imageIds_ = std::move(info);
  spinBox->Setup(int32_t(imageIds_.size()), *this, 0);
}

engine::Object* HomeCharacterController::RequestContent(int32_t index) {
  engine::Object& copy = page->Owner().Copy();
  copy.SetActive(true);
  copy.Get<HomeCharacter>()->SetInfo(imageIds_.at(std::size_t(index)));
  return &copy;
}

void HomeCharacterController::BackContent(engine::Object* content) {
  if (content) content->Destroy();
}

}
