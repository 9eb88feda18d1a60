/*
 * Builds the names by which bundles are asked for. A kind whose pictures lie together has a
 * constant; the others have a function that puts an id behind a fixed prefix. Ids are neither
 * checked nor changed here, so an empty one leaves the bare prefix. The names carry no ".lzh";
 * ResourcePath adds it to those that pass through it.
 */
#pragma once

// The names of the published bundles, for both ends: a scene prefetches Bundles::X, and
// ResourcesLoader::LoadX opens the same bundle. Upper and lower case make no difference.
//
//   AddPrefetchRequest(Bundles::ItemIcon);
//   AddPrefetchRequest(Bundles::FullImage(card.imageId));

#include <string>

namespace Vorn::Bundles {

// All pictures of a kind in one bundle.
inline constexpr const char* CardIcon = "Sprite/Card/Icon";
// The folder itself is the bundle's name here, without a last part such as "Icon" in CardIcon.
inline constexpr const char* ItemIcon = "Sprite/Item";
inline constexpr const char* SkinIcon = "Sprite/SkinItem";
inline constexpr const char* Stamp = "Sprite/Stamp/Icon";
inline constexpr const char* StampCategoryLogo = "Sprite/Stamp/Logo";
inline constexpr const char* CircleIcon = "Sprite/CircleIcon";
inline constexpr const char* Banner = "Sprite/Banner";
inline constexpr const char* InterstitialBanner = "Sprite/Interstitial";
inline constexpr const char* LoginBonusAsset = "Sprite/LoginBonus";
inline constexpr const char* PlayerFrame = "Sprite/Frame";
inline constexpr const char* PlayerIcon = "Sprite/PlayerIcon";
// Lies under Sprite/Card like the card pictures, though the skills have a bundle of their own.
inline constexpr const char* SkillIcon = "Sprite/Card/Skill";
inline constexpr const char* SortieCharacter = "Sprite/Card/Sortie";
inline constexpr const char* ShopHeaderBg = "Sprite/Shop/HeaderBg";
inline constexpr const char* ShopHeaderBanner = "Sprite/Shop/HeaderBanner";
inline constexpr const char* ShopHeaderCharacter = "Sprite/Shop/Character";
inline constexpr const char* AdvBanner = "Sprite/Adv/Banner";
inline constexpr const char* AdvUiBackground = "Sprite/Adv/UiBg";

// One bundle for each picture, script or model.
inline std::string CardDeckImage(const std::string& id) { return "Sprite/Card/Deck/" + id; }
// Differs from CardDeckImage by one letter in the folder; the same id names another bundle there.
inline std::string CardSDeckImage(const std::string& id) { return "Sprite/Card/SDeck/" + id; }
inline std::string FullImage(const std::string& id) { return "Sprite/Card/FullImage/" + id; }
inline std::string BattleBackground(const std::string& id) { return "Sprite/Battle/Bg/" + id; }
inline std::string HonorImage(const std::string& id) { return "Sprite/Honor/" + id; }
inline std::string ShopThumbnail(const std::string& id) { return "Sprite/Shop/ItemThumbnail/" + id; }
inline std::string ShopSkinSetBanner(const std::string& id) { return "Sprite/Shop/SkinSetBanner/" + id; }
inline std::string ShopSkinSetBg(const std::string& id) { return "Sprite/Shop/SkinSetBg/" + id; }
inline std::string GachaBanner(const std::string& id) { return "Sprite/Gacha/Banner/" + id; }
inline std::string GachaBg(const std::string& id) { return "Sprite/Gacha/Bg/" + id; }
// The last part has a prefix of its own, so the id comes without it: "12" gives
// "Sprite/Adv/Bg/AdvBg12".
inline std::string AdvBackground(const std::string& id) { return "Sprite/Adv/Bg/AdvBg" + id; }
inline std::string AdvCharacter(const std::string& id) { return "Sprite/Adv/Character/" + id; }
// Filed under the cards, not under Sprite/Battle, where the battle backgrounds are.
inline std::string BattleCardImage(const std::string& id) { return "Sprite/Card/Battle/" + id; }
inline std::string Scenario(const std::string& id) { return "Adv/" + id; }
inline std::string CharacterModel(const std::string& id) { return "Model/Character/" + id; }
inline std::string EnemyModel(const std::string& id) { return "Model/Enemy/" + id; }
inline std::string TacticsCardModel(const std::string& id) { return "Model/Tactics_Card/" + id; }
inline std::string GeneralWeaponModel(const std::string& id) { return "Model/Weapon/General_Weapon/" + id; }
inline std::string UniqueWeaponModel(const std::string& id) { return "Model/Weapon/Unique_Weapon/" + id; }
// The id follows Model/Weapon directly, beside the folders General_Weapon and Unique_Weapon, so an
// id must not begin with one of those.
inline std::string IDNameWeaponModel(const std::string& id) { return "Model/Weapon/" + id; }
inline std::string Mapchip(const std::string& id) { return "Model/Stage/Mapchip/" + id; }
// Effects have a root of their own and don't lie under Model like the other models.
inline std::string EffectModel(const std::string& id) { return "Effect/Prefabs/" + id; }

}
