// What the packer publishes for the game's own tables, fetched from a content server by the game's loaders.

#include <gtest/gtest.h>

#include "client/App/Register.h"
#include "client/Loader/ResourcesLoader.h"
#include "core/Master/MasterDataCollection.h"
#include "engine/Core/Loop.h"
#include "engine/Effects/Effect.h"
#include "engine/Figures/Attire.h"
#include "engine/View/Camera.h"
#include "tests/client/Loader/PackedContent.h"
#include "tools/pack/SkinPart.h"

namespace {

using namespace engine;
using namespace Vorn;
using Data = MasterDataCollection;
using Loader = ResourcesLoader;

struct Published : testing::Test {
  static void SetUpTestSuite() {
    content = std::make_unique<PackedContent>("content/published");
    RegisterGame();
  }
  static void TearDownTestSuite() { content = nullptr; }
  void TearDown() override {
    Loop::Reset();
    for (auto& error : Template::TakeErrors()) ADD_FAILURE() << error.Text();
  }

  // The first such component of the model once it stands; null when either is missing.
  template <class T> static T* Build(const Loader::Model& model) {
    if (!model) return nullptr;
    Object& parent = Object::Create("parent");
    model->Build(&parent);
    return parent.GetBelow<T>();
  }

  static void ExpectPiece(const Loader::Model& model) {
    auto* figure = Build<Figure>(model);
    ASSERT_TRUE(figure && figure->GetLook());
    for (auto mark : {"Position_Offset", "Character1_Reference", "Efx_Point_Center", "Efx_Point_Ground"}) {
      EXPECT_TRUE(figure->Mark(mark)) << mark;
    }
  }

  static void ExpectAttire(const Loader::Model& model) {
    auto* attire = Build<Attire>(model);
    ASSERT_TRUE(attire && attire->piece && attire->large);
    EXPECT_FALSE(attire->piece->View(FigureSide::Front).parts.empty());
  }

  static inline std::unique_ptr<PackedContent> content;
};

TEST_F(Published, EveryBoardHasItsChipsAndItsBackground) {
  std::set<std::string> chips{"13501001"};
  for (auto& operation : Data::operationMaster.All()) {
    chips.insert(operation.mapChipName);
    EXPECT_TRUE(Loader::LoadBattleBackground(operation.backGround)) << operation.id;
  }
  for (auto& name : chips) {
    for (auto number : {"01", "02", "03", "04", "05", "06", "07"}) {
      EXPECT_TRUE(Build<Visible>(Loader::LoadMapchip(name, number))) << name << number;
    }
  }
}

TEST_F(Published, EveryPieceHasItsModel) {
  for (auto& enemy : Data::enemyMaster.All()) {
    SCOPED_TRACE(enemy.modelName.Str());
    ExpectPiece(Loader::LoadEnemyModel(enemy.modelName));
  }
  for (auto& card : Data::tacticsCardMaster.All()) {
    SCOPED_TRACE(card.modelName.Str());
    ExpectPiece(Loader::LoadTacticsCardModel(card.modelName));
  }
  for (auto& skin : Data::skinMaster.All()) {
    auto name = std::to_string(skin.modelId);
    SCOPED_TRACE(name);
    switch (pack::PartOf(skin)) {
    case pack::SkinPart::Model:
      ExpectPiece(Loader::LoadCharacterModel(name, ""));
      ExpectPiece(Loader::LoadCharacterModel(name, "home"));
      for (auto* load : {Loader::LoadSpecialModel, Loader::LoadAppearranceModel, Loader::LoadVictoryModel,
                         Loader::LoadVictory2ndModel, Loader::LoadVictory3rdModel}) {
        EXPECT_TRUE(Build<Camera>(load(name, "")));
      }
      break;
    case pack::SkinPart::Weapon:
    case pack::SkinPart::SubWeapon: ExpectAttire(Loader::LoadIDNameWeaponModel(name)); break;
    default: ExpectAttire(Loader::LoadAccessoriesModel(skin.modelId)); break;
    }
  }
}

TEST_F(Published, EffectsAreModelsToo) {
  for (auto name : {"Hit_Slash_01_PA", "HitSp_Arrow_01_UA", "Def_Guard_01_PA", "AppC_Chara_02_UA",
                    "AppE_Boss_01", "Deb_Poison_01", "Fx_SkillAvailable", "Fx_Explosion"}) {
    auto* effect = Build<Effect>(Loader::LoadEffectModel(name));
    EXPECT_TRUE(effect && effect->Recipe()) << name;
  }
}

TEST_F(Published, EveryRowHasItsPictures) {
  for (auto& card : Data::characterCardMaster.All()) {
    EXPECT_TRUE(Loader::LoadCardIcon(card.imageId)) << card.id;
    EXPECT_TRUE(Loader::LoadCardDeckImage(card.imageId)) << card.id;
    EXPECT_TRUE(Loader::LoadBattleCardImage(card.imageId)) << card.id;
    EXPECT_TRUE(Loader::LoadSortieCharacter(card.imageId)) << card.id;
    EXPECT_TRUE(Loader::LoadSkillIcon(Data::FindActiveSkill(card.activeSkillId)->imageId)) << card.id;
  }
  for (auto& item : Data::itemMaster.All()) {
    auto id = std::to_string(item.id);
    EXPECT_TRUE(Loader::LoadItemIcon(item.imageId)) << id;
    if (item.type == "Stamp")
      EXPECT_TRUE(Loader::LoadStamp(id) && Loader::LoadStampCategoryLogo(item.stampCategory)) << id;
    if (item.type == "PlayerIcon") EXPECT_TRUE(Loader::LoadPlayerIcon(id)) << id;
    if (item.type == "IconFrame") EXPECT_TRUE(Loader::LoadPlayerFrame(item.imageId)) << id;
    if (item.type == "CircleIcon") EXPECT_TRUE(Loader::LoadCircleIcon(id)) << id;
  }
  for (auto& skin : Data::skinMaster.All()) EXPECT_TRUE(Loader::LoadSkinIcon(skin.imageId)) << skin.id;
  for (auto& honor : Data::honorMaster.All()) {
    if (honor.id > 0) EXPECT_TRUE(Loader::LoadHonorImage(std::to_string(honor.imageId))) << honor.id;
  }
  for (auto& gacha : Data::gachaMaster.All()) {
    EXPECT_TRUE(Loader::LoadGachaBanner(gacha.gachaBannerAsset) && Loader::LoadGachaBg(gacha.gachaBgAsset))
        << gacha.id;
  }
  EXPECT_TRUE(Loader::LoadLoginBonusAsset("daily") && Loader::LoadLoginBonusAsset("daily-title"));
  EXPECT_TRUE(Loader::LoadAdvBanner("10"));
}

}
