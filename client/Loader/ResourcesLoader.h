#pragma once

// Pictures, models, texts and sounds by what they are and whose. What comes with the program is found first;
// for the rest the bundle is opened in which such things are published, and fetched if it isn't here yet.
// Scenes name their bundles beforehand, so that this never has to wait.
//
// Each returns null when there is no such thing; the log tells why. Large pictures and models take longer to
// decode than a frame has time, so whoever needs many has them loaded by a worker:
//
//   auto image = co_await base::Run([id] { return ResourcesLoader::LoadFullImage(id); });

#include <memory>
#include <string>
#include <vector>

#include "base/Stream.h"
#include "client/Loader/Bundles.h"
#include "client/Loader/DownloadResourceManager.h"

namespace Vorn {

class ResourcesLoader {
public:
  using Sprite = std::shared_ptr<engine::Sprite>;
  // Builds the object that it describes.
  using Model = std::shared_ptr<engine::Template>;
  using TextAsset = std::shared_ptr<std::string>;

  // From what comes with the program, and from nowhere else.
  static Model LoadPrefab(const std::string& path) { return BuiltIn<engine::Template>(path); }
  static Sprite LoadSprite(const std::string& path) { return BuiltIn<engine::Sprite>(path); }
  static TextAsset LoadText(const std::string& path) { return BuiltIn<std::string>(path); }

  // All pictures of a kind lie in one bundle.
  static Sprite LoadCardIcon(const std::string& id) { return Shared(Bundles::CardIcon, id); }
  static Sprite LoadItemIcon(const std::string& id) { return Shared(Bundles::ItemIcon, id); }
  static Sprite LoadSkinIcon(const std::string& id) { return Shared(Bundles::SkinIcon, id); }
  static Sprite LoadStamp(const std::string& id) { return Shared(Bundles::Stamp, id); }
  static Sprite LoadStampCategoryLogo(const std::string& id) {
    return Shared(Bundles::StampCategoryLogo, id);
  }
  static Sprite LoadCircleIcon(const std::string& id) { return Shared(Bundles::CircleIcon, id); }
  static Sprite LoadBanner(const std::string& id) { return Shared(Bundles::Banner, id); }
  static Sprite LoadInterstitialBanner(const std::string& id) {
    return Shared(Bundles::InterstitialBanner, id);
  }
  static Sprite LoadLoginBonusAsset(const std::string& id) { return Shared(Bundles::LoginBonusAsset, id); }
  static Sprite LoadPlayerFrame(const std::string& id) { return Shared(Bundles::PlayerFrame, id); }
  static Sprite LoadPlayerIcon(const std::string& id) { return Shared(Bundles::PlayerIcon, id); }
  static Sprite LoadSkillIcon(const std::string& id) { return Shared(Bundles::SkillIcon, id); }
  static Sprite LoadSortieCharacter(const std::string& id) { return Shared(Bundles::SortieCharacter, id); }
  static Sprite LoadShopHeaderBg(const std::string& id) { return Shared(Bundles::ShopHeaderBg, id); }
  static Sprite LoadShopHeaderBanner(const std::string& id) { return Shared(Bundles::ShopHeaderBanner, id); }
  static Sprite LoadShopHeaderCharacter(const std::string& id) {
    return Shared(Bundles::ShopHeaderCharacter, id);
  }
  static Sprite LoadAdvBanner(const std::string& id) { return Shared(Bundles::AdvBanner, id); }
  static Sprite LoadAdvUiBackground(const std::string& id) { return Shared(Bundles::AdvUiBackground, id); }

  // These are larger, and each has a bundle of its own.
  static Sprite LoadCardDeckImage(const std::string& id) { return Own(Bundles::CardDeckImage(id), id); }
  static Sprite LoadCardSDeckImage(const std::string& id) { return Own(Bundles::CardSDeckImage(id), id); }
  static Sprite LoadFullImage(const std::string& id) { return Own(Bundles::FullImage(id), id); }
  static Sprite LoadBattleBackground(const std::string& id) { return Own(Bundles::BattleBackground(id), id); }
  static Sprite LoadHonorImage(const std::string& id) { return Own(Bundles::HonorImage(id), id); }
  static Sprite LoadShopThumbnail(const std::string& id) { return Own(Bundles::ShopThumbnail(id), id); }
  static Sprite LoadShopSkinSetBanner(const std::string& id) {
    return Own(Bundles::ShopSkinSetBanner(id), id);
  }
  static Sprite LoadShopSkinSetBg(const std::string& id) { return Own(Bundles::ShopSkinSetBg(id), id); }
  static Sprite LoadGachaBanner(const std::string& id) { return Own(Bundles::GachaBanner(id), id); }
  static Sprite LoadGachaBg(const std::string& id) { return Own(Bundles::GachaBg(id), id); }

  static Sprite LoadCardImage(int64_t id);
  static Sprite LoadBattleCardImage(const std::string& id);
  static Sprite LoadAdvBackground(const std::string& id);
  // "Folder/name"
  static Sprite LoadShopDetailBanner(const std::string& path);
  // Somebody's faces, seen from one direction.
  static std::vector<Sprite> LoadAdvCharacterSprites(const std::string& imageId,
                                                     const std::string& directionId);
  static TextAsset LoadScenario(const std::string& assetName);

  // An empty costume is the usual one.
  static Model LoadCharacterModel(const std::string& name, const std::string& costumName);
  static Model LoadSpecialModel(const std::string& name, const std::string& costumName);
  static Model LoadAppearranceModel(const std::string& name, const std::string& costumName);
  static Model LoadVictoryModel(const std::string& name, const std::string& costumName);
  static Model LoadVictory2ndModel(const std::string& name, const std::string& costumName);
  static Model LoadVictory3rdModel(const std::string& name, const std::string& costumName);
  static Model LoadEnemyModel(const std::string& id);
  static Model LoadTacticsCardModel(const std::string& name);
  static Model LoadGeneralWeaponModel(const std::string& name);
  static Model LoadUniqueWeaponModel(const std::string& name, const std::string& modelName);
  static Model LoadIDNameWeaponModel(const std::string& name);
  static Model LoadAccessoriesModel(int64_t id);
  static Model LoadMapchip(const std::string& materialName, const std::string& name);
  static Model LoadEffectModel(const std::string& name);

  // The first asset of that kind whose path holds `path`.
  template <class T>
  static std::shared_ptr<T> LoadModelPrefab(const std::string& assetbundleName, const std::string& path);

  // A sound: "Sound/BGM/title.ogg", with or without the ending. With `完了ぉ` ("finish it") one that isn't
  // here is fetched while the caller waits. Any thread. Throws for a file that can't be opened.
  static std::unique_ptr<base::Stream> LoadStream(const std::string& path, bool 完了ぉ);
  // It came with the program, so it is never downloaded.
  static bool IsBuiltInSound(const std::string& path);
  // For a worker: fetches and unseals the sound, so that LoadStream needn't. Returns whether there is one.
  static bool PrepareStream(const std::string& path);

private:
  template <class T> static std::shared_ptr<T> BuiltIn(const std::string& path) {
    return FindAsset<T>(engine::Bundle::BuiltIn(), path);
  }
  static Sprite SpriteOf(const std::string& builtIn, const std::string& bundle, const std::string& asset);
  static Sprite Shared(const std::string& folder, const std::string& id);
  static Sprite Own(const std::string& bundle, const std::string& id);
  static Model ModelOf(const std::string& builtIn, const std::string& bundle, const std::string& asset);
  static Model CharacterModel(const std::string& builtIn, const std::string& name,
                              const std::string& costumName, const char* ending);
};

}
