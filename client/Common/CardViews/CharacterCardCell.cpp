#include "client/Common/CardViews/CharacterCardCell.h"

#include <algorithm>

#include "base/Format.h"
#include "base/Log.h"
#include "client/Common/CardViews/CardTexts.h"
#include "client/Common/Effects/Hologram.h"
#include "client/Loader/Bundles.h"
#include "client/Loader/ResourcesLoader.h"
#include "core/Cards/CharacterCardUtility.h"
#include "core/Master/MasterDataCollection.h"
#include "core/State/UserData.h"
#include "engine/Draw/Material.h"
#include "engine/Ui/Label.h"

namespace Vorn {

using namespace engine;

struct CharacterCardCell::SharedMaterials {
  std::shared_ptr<engine::Material> instanceHologramMaterial, instanceNormalMaterial;
};

namespace {

void SetSpriteByRarity(Image& image, const std::vector<std::shared_ptr<Sprite>>& sprites, int32_t rarity) {
  if (!sprites.empty())
    image.SetSprite(sprites[std::size_t(std::clamp(rarity, 0, int32_t(sprites.size()) - 1))]);
}

}

CardCellData
ConvertToCharacterCardCellDataByUserCards(const std::vector<VORN::Ref<VORN::UserCardInfo>>& cards) {
  CardCellData data;
  for (auto& card : cards) {
    auto* row = MasterDataCollection::FindCharacterCard(card->CharacterCardId);
    if (!row) {
      base::Log::Error(base::Format("Not found CharacterCardId => Id :{0}", card->CharacterCardId));
      continue;
    }
    auto datum = std::make_shared<CharacterCardCellDatum>();
    datum->Id = card->Id;
    datum->Rarity = row->rarity;
    datum->UserCardInfo = card;
    data.push_back(datum);
  }
  return data;
}

int64_t CharacterCardCell::CharacterCardId() const {
  if (!datum_) return 0;
  if (!isUserCard) {
    auto* first = MasterDataCollection::CharacterCardBaceByUniqueCard(datum_->Id);
    return first ? first->id : datum_->Id;
  }
  if (auto* card = UserData::Instance().UserCards().Find(datum_->Id)) return (*card)->CharacterCardId;
  base::Log::Error(base::Format("Not Found UserCardInfo => id: {0}", datum_->Id));
  return datum_->Id;
}

void CharacterCardCell::SetDatum(CardCellDatum datum) {
  CardCellBase::SetDatum(std::move(datum));
  int64_t id = CharacterCardId();
  auto* row = MasterDataCollection::FindCharacterCard(id);
  if (!row) return base::Log::Error(base::Format("Not found id from CharacterCardMaster => id: {0}", id));
  auto* owned = isUserCard ? UserData::Instance().UserCards().Find(datum_->Id) : nullptr;
  auto image = CharacterCardUtility::GetImageId(*row, owned ? (*owned)->SkinIds : nullptr);
  picture_.Show(*cardImage, Bundles::CardDeckImage(image),
                [image] { return ResourcesLoader::LoadCardDeckImage(image); });
  classIcon->SetClass(ClassOf(*row), true);
  alignmentIcon->SetAlignment(row->aliment);
  ShowRarity(row->rarity);
  ShowGrowth();
}

void CharacterCardCell::ShowRarity(int32_t rarity) {
  rarityImageGroup->SetRarity(rarity);
  SetSpriteByRarity(*backgroundImage, backgroundSprites, rarity);
  SetSpriteByRarity(*frameImage, frameSprites, rarity);
  for (Object* effect : rarityEffect->Children())
    effect->SetActive(!isUserCard && effect->Name() == std::to_string(rarity));

  static std::weak_ptr<SharedMaterials> shared;
  if (!(materials_ = shared.lock())) shared = materials_ = std::make_shared<SharedMaterials>();
  bool shimmers = rarity >= HologramRarity;
  auto& material = shimmers ? materials_->instanceHologramMaterial : materials_->instanceNormalMaterial;
  if (!material) material = bgHologram->Copy();
  for (auto& image : {backgroundImage, cardImage}) image->Owner().Get<Hologram>()->SetUp(shimmers, material);
}

void CharacterCardCell::ShowGrowth() {
  auto card = isUserCard ? datum_->GetCard() : nullptr;
  levelText->SetText(base::Format("Lv{0}", card ? card->Level : 1));
  awakeText->SetText(AwakeText(card ? card->AwakeCount : 0));
  rarityImageGroup->SetEvolution(card ? card->EvolutionCount : 0);
  if (card) {
    costText->SetText(std::to_string(CharacterCardUtility::ConvertCharacterParameter(*card).Cost / 1000));
    return;
  }
  costObject->SetActive(false);
  if (!isUserCard) newImage->SetActive(true);
}

void CharacterCardCell::CheckOrganizationContent(bool isActive, const base::Text& text) {
  organizationContent->SetActive(isActive);
  settingText->SetText(text);
}

void CharacterCardCell::CheckDeckCardSetting(DeckCardType type) {
  deckJoinButton->SetActive(type == DeckCardType::Join);
  deckRemoveButton->SetActive(type == DeckCardType::Remove);
}

void CharacterCardCell::TrainingTextActiveCheck(bool isActive) {
  levelText->Owner().SetActive(isActive);
  awakeText->Owner().SetActive(isActive);
}

}
