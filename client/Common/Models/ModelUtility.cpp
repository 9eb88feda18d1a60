/*
 * Loads a character's figure, has its pictures decoded before it appears, and changes what it
 * wears. CreateModel reads the unit, loads the figure's template on a worker, starts the decoding
 * with a throwaway copy, waits for that and for the skins, and only then builds the real object
 * under its parent. Weapons are children named after the hand. Accessories sit on marks of the
 * figure and are named by their model id, by which RemoveSkin finds them again.
 */
#include "client/Common/Models/ModelUtility.h"

#include <algorithm>

#include <fmt/format.h>

#include "base/Log.h"
#include "client/Common/Models/Fetch.h"
#include "client/Loader/ResourcesLoader.h"
#include "core/Cards/SkinUtility.h"
#include "core/Master/MasterDataCollection.h"
#include "engine/Figures/Attire.h"
#include "engine/Files/LayerNames.h"

namespace Vorn {

namespace {

// Takes the place of what that hand held. An empty id leaves the hand alone.
void Hold(engine::Object& model, std::string_view handName, const base::Text& weaponId) {
  // Loaded before the old weapon goes, so an id without a model leaves the hand as it was.
  auto weapon = weaponId.empty() ? nullptr : ResourcesLoader::LoadIDNameWeaponModel(weaponId);
  if (!weapon) return;
  if (auto* before = model.Child(handName)) before->Destroy();
  // The new weapon takes the hand's name, by which the next Hold or RemoveWeapon finds it.
  weapon->Build(&engine::Object::Create(handName, &model));
}

// The large, relaxed figure; the one without a costume is the piece on the battle's board.
constexpr const char* ScreenCostume = "home";

// Workers decode a figure's pictures once it has been built, and they stay as long as its look is held.
std::shared_ptr<engine::FigureLook> BeginDecoding(const engine::Template& source) {
  // The look can only be reached through a built object. The trial is destroyed again, but the
  // returned pointer shares the look and so keeps its pictures.
  engine::Object& trial = source.Build();
  auto* figure = trial.Get<engine::Figure>();
  auto look = figure ? figure->GetLook() : nullptr;
  // The large look of an attire takes precedence over the figure's own. A template with neither
  // gives null, and callers then have nothing to wait for.
  if (auto* attire = trial.Get<engine::Attire>()) look = attire->large;
  trial.Destroy();
  return look;
}

// Drawing it any earlier would hold the frame up.
bool IsDecoded(const engine::FigureLook& look) {
  // Only the front is waited for. A look without front parts counts as decoded, since all_of is
  // true for an empty range.
  return std::ranges::all_of(look.View(engine::FigureSide::Front).parts,
                             [](auto& part) { return part.sprite->IsDecoded(); });
}

// Long enough for the caller to put the skins on, after which the figure holds their pictures itself.
engine::Routine<> KeepForAMoment([[maybe_unused]] std::shared_ptr<void> skins) {
  // The parameter lives in the coroutine's frame, so the skins are held until this wait ends.
  co_await engine::Seconds(0.2);
}

}

engine::Routine<engine::Handle<engine::Object>>
ModelUtility::CreateModel(int64_t id, engine::Handle<engine::Object> parent,
                          VORN::Ref<VORN::UserCardInfo> userCard, std::string layerName) {
  auto unit = Battle::Unit::Read(id, userCard ? &*userCard : nullptr);
  if (!unit) co_return nullptr;
  auto source = co_await base::Run(
      [name = unit->ModelName] { return ResourcesLoader::LoadCharacterModel(name, ScreenCostume); });
  if (!source) {
    base::Log::Error(fmt::format("Can't Load Model => id: {}", id));
    co_return nullptr;
  }
  auto look = BeginDecoding(*source);
  // The figure takes longest to decode; its skins come meanwhile.
  auto skins = co_await FetchSkins(unit->SkinIDs);
  if (look) co_await engine::Until([look] { return IsDecoded(*look); });
  // The parent may have gone during the waits. Nothing has been built under it yet, so there is
  // nothing to clean up.
  if (!parent.Lives()) co_return nullptr;
  engine::Object& model = source->Build(parent.Get());
  model.SetLocalScale(engine::Vec3(unit->ModelScale));
  engine::SetLayerOfTree(model, layerName.empty() ? parent->layer : engine::LayerNamed(layerName));
  // Runs on after this routine has ended, so that the looks outlive the local `skins`.
  engine::StartRoutine(KeepForAMoment(skins));
  co_return &model;
}

engine::Routine<std::shared_ptr<void>> ModelUtility::FetchSkins(base::List<int64_t> skinIds) {
  std::vector<base::Task<ResourcesLoader::Model>> loading;
  for (int64_t id : skinIds) {
    auto* skin = MasterDataCollection::GetSkinInfo(id);
    if (!skin) continue;
    auto category = SkinUtility::GetSkinCategory(*skin);
    bool isWeapon = category == SkinCategory::Weapon || category == SkinCategory::SubWeapon;
    // Other categories have no place on the figure, so no task is started for them.
    if (!isWeapon && !SkinUtility::FindJoint(category)) continue;
    // All tasks are started before the first is awaited, so the skins load side by side and not
    // one after another.
    loading.push_back(base::Run([isWeapon, modelId = skin->modelId] {
      return isWeapon ? ResourcesLoader::LoadIDNameWeaponModel(std::to_string(modelId))
                      : ResourcesLoader::LoadAccessoriesModel(modelId);
    }));
  }
  // Handed out as a pointer to void: the caller needs nothing from it but to hold it, and letting
  // go releases the looks.
  auto looks = std::make_shared<std::vector<std::shared_ptr<engine::FigureLook>>>();
  for (auto& task : loading) {
    auto source = co_await task;
    if (auto look = source ? BeginDecoding(*source) : nullptr) looks->push_back(look);
  }
  // Every decoding has begun by now, so waiting in turn takes about as long as the slowest one.
  for (auto& look : *looks) co_await engine::Until([look] { return IsDecoded(*look); });
  co_return looks;
}

void ModelUtility::SetupWeapon(engine::Object& model, const WeaponHandDatum& hands) {
  Hold(model, "LeftHand", hands.LeftHandWeaponId);
  Hold(model, "RightHand", hands.RightHandWeaponId);
}

void ModelUtility::RemoveWeapon(engine::Object& model, const WeaponHandDatum& hands) {
  // An id only tells whether to empty the hand. It isn't compared with what the hand holds, so a
  // different weapon there is removed as well.
  auto empty = [&](std::string_view handName, const base::Text& weaponId) {
    if (auto* held = weaponId.empty() ? nullptr : model.Child(handName)) held->Destroy();
  };
  empty("LeftHand", hands.LeftHandWeaponId);
  empty("RightHand", hands.RightHandWeaponId);
}

void ModelUtility::RemoveSkin(engine::Object& model, int64_t modelId, SkinCategory category) {
  auto* figure = model.Get<engine::Figure>();
  auto* joint = SkinUtility::FindJoint(category);
  // Null at any step, for want of a figure, a joint or a mark, means that there is nothing to take
  // off.
  auto* mark = figure && joint ? figure->Mark(joint) : nullptr;
  if (auto* part = mark ? mark->Child(std::to_string(modelId)) : nullptr) part->Destroy();
}

engine::Object* ModelUtility::SetupSkin(engine::Object* model, const base::List<int64_t>& skinIds) {
  auto* figure = model ? model->Get<engine::Figure>() : nullptr;
  // A null model, or one without a figure, is handed back unchanged.
  if (!figure) return model;
  for (int64_t id : skinIds) {
    auto* skin = MasterDataCollection::FindSkin(id);
    if (!skin) {
      base::Log::Error(fmt::format("Can't Load Skin Master => id: {}", id));
      // One unknown skin doesn't keep the rest from being put on.
      continue;
    }
    auto category = SkinUtility::GetSkinCategory(*skin);
    if (category == SkinCategory::Weapon) SetupWeapon(*model, SkinUtility::GetWeaponHandDatum(*skin));
    if (category == SkinCategory::SubWeapon) SetupWeapon(*model, SkinUtility::GetSubWeaponHandDatum(*skin));
    auto* joint = SkinUtility::FindJoint(category);
    auto* mark = joint ? figure->Mark(joint) : nullptr;
    // Unlike Hold, this takes nothing off the mark first; that is left to RemoveSkin.
    auto part = mark ? ResourcesLoader::LoadAccessoriesModel(skin->modelId) : nullptr;
    // The part for model id 1203 is named "1203", the same text that RemoveSkin looks for.
    if (part) part->Build(mark).SetName(std::to_string(skin->modelId));
  }
  return model;
}

}
