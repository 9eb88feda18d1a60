/*
 * Turns the kind and id of a picture, model, text or sound into the places where it may lie, and
 * loads it from the first that has it. Most of the work is naming: the small loaders build a
 * built-in path, a bundle and an asset, and SpriteOf or ModelOf tries them in that order. Battle
 * cards and scenarios skip the built-in step. Sounds take a path of their own, through the
 * streaming archive and then the download cache, and end as a stream. The class keeps no state;
 * what is cached lies in the managers it calls.
 */
#include "client/Loader/ResourcesLoader.h"

#include <filesystem>

#include <fmt/format.h>

#include "base/Log.h"
#include "base/Utf.h"
#include "client/Loader/CacheNameResolver.h"
#include "client/Loader/PrefabName.h"
#include "client/Loader/UnsealedSounds.h"
#include "core/Tools/Assets/StreamingAssetLoader.h"

namespace Vorn {

using Manager = DownloadResourceManager;

ResourcesLoader::Sprite ResourcesLoader::SpriteOf(const std::string& builtIn, const std::string& bundle,
                                                  const std::string& asset) {
  // What is built in wins: a published picture is not even looked for when the program has one
  // under this path.
  auto sprite = LoadSprite(builtIn);
  return sprite ? sprite : Manager::LoadAssetBundle<engine::Sprite>(bundle, asset);
}
ResourcesLoader::Sprite ResourcesLoader::Shared(const std::string& folder, const std::string& id) {
  // The folder is also the name of the bundle: folder "Icon" and id "12" give the built-in path
  // "Icon/12", or asset "12" in bundle "Icon".
  return SpriteOf(folder + "/" + id, folder, id);
}
ResourcesLoader::Sprite ResourcesLoader::Own(const std::string& bundle, const std::string& id) {
  // The bundle's name already contains the id, so it serves unchanged as the built-in path too.
  return SpriteOf(bundle, bundle, id);
}

ResourcesLoader::Sprite ResourcesLoader::LoadCardImage(int64_t id) {
  // For id 7: built in "Card/Image/7", else the asset "7_image" in bundle "Card/7".
  return SpriteOf(fmt::format("Card/Image/{}", id), fmt::format("Card/{}", id), fmt::format("{}_image", id));
}
ResourcesLoader::Sprite ResourcesLoader::LoadBattleCardImage(const std::string& id) {
  // Asks the bundle directly; there is no built-in picture to fall back on.
  return Manager::LoadAssetBundle<engine::Sprite>("sprite/card/battle/" + id, id);
}
ResourcesLoader::Sprite ResourcesLoader::LoadAdvBackground(const std::string& id) {
  return Own(Bundles::AdvBackground(id), "AdvBg" + id);
}
ResourcesLoader::Sprite ResourcesLoader::LoadShopDetailBanner(const std::string& path) {
  std::filesystem::path parts(path);
  // "Spring/top" is built in as "Sprite/Shop/Spring/top"; published it is the asset "top" in
  // bundle "Sprite/Shop/Spring". The folder is needed, since without one the bundle's name would
  // end in a bare "/".
  return SpriteOf("Sprite/Shop/" + path, "Sprite/Shop/" + parts.parent_path().string(), parts.filename());
}

std::vector<ResourcesLoader::Sprite>
ResourcesLoader::LoadAdvCharacterSprites(const std::string& imageId, const std::string& directionId) {
  // Image "10" from direction "2" is the asset "10_2_texture", a sheet whose sub-sprites are the
  // single faces.
  auto bundle = Bundles::AdvCharacter(imageId), asset = imageId + "_" + directionId + "_texture";
  auto sprites = FindSubSprites(engine::Bundle::BuiltIn(), bundle + "/" + asset);
  return sprites.empty() ? Manager::LoadAssetBundleWithSubAssets(bundle, asset) : sprites;
}

ResourcesLoader::TextAsset ResourcesLoader::LoadScenario(const std::string& assetName) {
  return Manager::LoadAssetBundle<std::string>(Bundles::Scenario(assetName), assetName);
}

// Tries three places: the built-in path, the asset by its exact name in the bundle, and last a
// search through the bundle's list for a name that contains it. The search costs a walk over all
// names, so it comes when the others have found nothing.
ResourcesLoader::Model ResourcesLoader::ModelOf(const std::string& builtIn, const std::string& bundle,
                                                const std::string& asset) {
  if (auto model = LoadPrefab(builtIn)) return model;
  auto model = Manager::LoadAssetBundle<engine::Template>(bundle, asset);
  return model ? model : LoadModelPrefab<engine::Template>(bundle, asset);
}

template <class T>
std::shared_ptr<T> ResourcesLoader::LoadModelPrefab(const std::string& assetbundleName,
                                                    const std::string& path) {
  auto bundle = Manager::LoadAssetbundle(assetbundleName);
  if (!bundle) return nullptr;
  constexpr std::string_view ending = ".txt";
  // The ending is part of what is searched for, so "Prefabs/Knight" finds "prefabs/knight.txt" but
  // not "prefabs/knight_02.txt". Both sides are lowered, as the case in the bundle may differ from
  // the caller's.
  auto wanted = base::ToLower(path) + std::string(ending);
  for (auto& name : bundle->Source().List()) {
    // A match may begin anywhere in the name, so folders in front don't matter. With a short path
    // like "knight" a name such as "darkknight.txt" fits as well, and the first in the list is
    // taken.
    if (base::ToLower(name).find(wanted) == name.npos) continue;
    // The name goes on in the bundle's own spelling and without its last four characters:
    // "Model/Knight.txt" is loaded as "Model/Knight".
    return Manager::LoadAssetBundle<T>(assetbundleName, name.substr(0, name.size() - ending.size()));
  }
  base::Log::Mistake(assetbundleName + "に" + path + "というモノは入ってないので見直してね");
  return nullptr;
}
// The template's body is in this .cpp, so other files can link just the types instantiated here. A
// further type needs a line of its own.
template ResourcesLoader::Model ResourcesLoader::LoadModelPrefab<engine::Template>(const std::string&,
                                                                                   const std::string&);

ResourcesLoader::Model ResourcesLoader::CharacterModel(const std::string& builtIn, const std::string& name,
                                                       const std::string& costumName, const char* ending) {
  // The bundle goes by the name alone, so all costumes of a character share it; the asset tells
  // them apart. "knight_01" with costume "02" and "_Victory" becomes "Prefabs/knight_02_Victory".
  return ModelOf(builtIn, Bundles::CharacterModel(name),
                 "Prefabs/" + PrefabName::StemWithCostume(name, costumName) + ending);
}
ResourcesLoader::Model ResourcesLoader::LoadCharacterModel(const std::string& name,
                                                           const std::string& costumName) {
  // Unlike the models with an ending, this one keeps the full name: "knight_01" with costume "02"
  // is "Prefabs/knight_01_02".
  return ModelOf(PrefabName::ToCharaPath(name, costumName), Bundles::CharacterModel(name),
                 "Prefabs/" + PrefabName::WithCostume(name, costumName));
}
ResourcesLoader::Model ResourcesLoader::LoadSpecialModel(const std::string& name,
                                                         const std::string& costumName) {
  return CharacterModel(PrefabName::ToSpeciaPath(name, costumName), name, costumName, "_Special");
}
ResourcesLoader::Model ResourcesLoader::LoadAppearranceModel(const std::string& name,
                                                             const std::string& costumName) {
  return CharacterModel(PrefabName::ToSpeciaPath(name, costumName), name, costumName, "_Appearance");
}
ResourcesLoader::Model ResourcesLoader::LoadVictoryModel(const std::string& name,
                                                         const std::string& costumName) {
  return CharacterModel(PrefabName::ToVictoryPath(name, costumName), name, costumName, "_Victory");
}
ResourcesLoader::Model ResourcesLoader::LoadVictory2ndModel(const std::string& name,
                                                            const std::string& costumName) {
  return CharacterModel(PrefabName::ToVictoryPath(name, costumName), name, costumName, "_Victory_2nd");
}
ResourcesLoader::Model ResourcesLoader::LoadVictory3rdModel(const std::string& name,
                                                            const std::string& costumName) {
  return CharacterModel(PrefabName::ToVictoryPath(name, costumName), name, costumName, "_Victory_3rd");
}

ResourcesLoader::Model ResourcesLoader::LoadEnemyModel(const std::string& id) {
  // The asset is the bare id here, without the "Prefabs/" that other kinds put before it.
  return ModelOf(PrefabName::ToEnemyPath(id), Bundles::EnemyModel(id), id);
}
ResourcesLoader::Model ResourcesLoader::LoadTacticsCardModel(const std::string& name) {
  return ModelOf(PrefabName::ToTacticsCardPath(name), Bundles::TacticsCardModel(name), "Prefabs/" + name);
}
ResourcesLoader::Model ResourcesLoader::LoadGeneralWeaponModel(const std::string& name) {
  return ModelOf(PrefabName::ToGeneralWeaponPath(name), Bundles::GeneralWeaponModel(name), "Prefabs/" + name);
}
ResourcesLoader::Model ResourcesLoader::LoadUniqueWeaponModel(const std::string& name,
                                                              const std::string& modelName) {
  // `modelName` picks the bundle and `name` the asset in it, the same split as in
  // ToUniqueWeaponPath. Swapping the two looks in the wrong bundle.
  return ModelOf(PrefabName::ToUniqueWeaponPath(name, modelName), Bundles::UniqueWeaponModel(modelName),
                 "Prefabs/" + name);
}
ResourcesLoader::Model ResourcesLoader::LoadIDNameWeaponModel(const std::string& name) {
  return ModelOf(PrefabName::ToIDNameWeaponPath(name), Bundles::IDNameWeaponModel(name), name);
}
ResourcesLoader::Model ResourcesLoader::LoadAccessoriesModel(int64_t id) {
  return ModelOf(PrefabName::ToAccessoriesPath(id), fmt::format("Model/Accessories/{}", id),
                 std::to_string(id));
}
ResourcesLoader::Model ResourcesLoader::LoadMapchip(const std::string& materialName,
                                                    const std::string& name) {
  // All chips of a material share one bundle: "grass" and "01" give the asset "Prefabs/grass01".
  return ModelOf(PrefabName::ToMapchipPath(materialName, name), Bundles::Mapchip(materialName),
                 "Prefabs/" + materialName + name);
}
ResourcesLoader::Model ResourcesLoader::LoadEffectModel(const std::string& name) {
  return ModelOf(PrefabName::ToEffectPath(name), Bundles::EffectModel(name), name);
}

namespace {

constexpr std::string_view SoundEnding = ".ogg";

// The name in the built-in archive of a sound that came with the program; empty for any other.
std::string BuiltInSound(const std::string& path) {
  auto& archive = StreamingAssetLoader::Instance();
  // The path is tried as given first, then with the ending: "Sound/BGM/title" finds
  // "Sound/BGM/title.ogg". A path that has the ending already isn't given a second one.
  if (archive.Contains(path)) return path;
  auto name = path + std::string(SoundEnding);
  return !path.ends_with(SoundEnding) && archive.Contains(name) ? name : "";
}

// The ResourcePath of a sound that is on the device, or has been fetched now; empty for any other.
std::string DownloadedSound(const std::string& path, bool fetches) {
  bool hasEnding = path.ends_with(SoundEnding);
  // Resource names are asked for without the ending, so "Sound/BGM/title.ogg" and
  // "Sound/BGM/title" lead to the same resource.
  auto name = ResourcePath(hasEnding ? path.substr(0, path.size() - SoundEnding.size()) : path);
  auto file = CacheNameResolver::Resolve(name);
  if (!std::filesystem::exists(file) && fetches) Manager::ForceDownloadResource(name);
  // Checked again because the download may have failed; the file itself decides, not the call. The
  // resource's name is returned rather than the file's path, as UnsealedSounds is asked by that
  // name.
  if (std::filesystem::exists(file)) return name;
  base::Log::Warn("existしてない" + file);
  return "";
}

}

std::unique_ptr<base::Stream> ResourcesLoader::LoadStream(const std::string& path, bool 完了ぉ) {
  if (auto builtIn = BuiltInSound(path); !builtIn.empty()) {
    // If the archive lists the sound but gives no stream, the search goes on among the downloaded
    // ones.
    if (auto stream = StreamingAssetLoader::Instance().GetStream(builtIn)) return stream;
  }
  auto downloaded = DownloadedSound(path, 完了ぉ);
  // The same name that PrepareStream passes to UnsealedSounds::Prepare, so a sound made ready
  // there is found here.
  return downloaded.empty() ? nullptr : UnsealedSounds::Take(downloaded);
}

bool ResourcesLoader::IsBuiltInSound(const std::string& path) { return !BuiltInSound(path).empty(); }

bool ResourcesLoader::PrepareStream(const std::string& path) {
  // A built-in sound needs neither fetching nor unsealing, so there is nothing to prepare.
  if (IsBuiltInSound(path)) return true;
  // Fetches whatever is missing and waits for it, which is why this belongs on a worker and not in
  // a frame.
  auto downloaded = DownloadedSound(path, true);
  if (!downloaded.empty()) UnsealedSounds::Prepare(downloaded);
  return !downloaded.empty();
}

}
