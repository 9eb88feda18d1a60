#include "client/Common/Models/ModelUtility.h"

#include <fmt/format.h>

#include "base/Log.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Ui/Instantiate.h"
#include "core/Cards/SkinUtility.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn {

namespace {

// Takes the place of what that hand held. An empty id leaves the hand alone.
void Hold(engine::Object& model, std::string_view handName, const base::Text& weaponId) {
  auto weapon = weaponId.empty() ? nullptr : ResourcesLoader::LoadIDNameWeaponModel(weaponId);
  if (!weapon) return;
  if (auto* before = model.Child(handName)) before->Destroy();
  weapon->Build(&engine::Object::Create(handName, &model));
}

void SetupWeapon(engine::Object& model, const WeaponHandDatum& hands) {
  Hold(model, "LeftHand", hands.LeftHandWeaponId);
  Hold(model, "RightHand", hands.RightHandWeaponId);
}

// Where a part of this kind hangs; none for costumes, weapons and auras.
const char* MarkOf(SkinCategory category) {
  switch (category) {
  case SkinCategory::Eye: return "Accs_Joint_Eye";
  case SkinCategory::Mouth: return "Accs_Joint_Mouth";
  case SkinCategory::Head: return "Accs_Joint_Head";
  case SkinCategory::Tail: return "Accs_Joint_Hip";
  default: return nullptr;
  }
}

}

base::Task<std::shared_ptr<engine::FigureLook>> ModelUtility::LoadLook(const std::string& modelName) {
  auto path = "model/character/" + modelName;
  // What comes with the program goes first, as with every picture.
  if (engine::Bundle::BuiltIn().Source().Read(path + "/home/figure.txt")) {
    return base::Run([path] { return engine::FigureLook::Load(engine::Bundle::BuiltIn(), path + "/home"); });
  }
  auto bundle = DownloadResourceManager::LoadAssetbundle(path);
  return base::Run([bundle] { return bundle ? engine::FigureLook::Load(*bundle, "home") : nullptr; });
}

engine::Routine<engine::Handle<engine::Object>>
ModelUtility::CreateModel(int64_t id, engine::Handle<engine::Object> parent,
                          VORN::Ref<VORN::UserCardInfo> userCard) {
  auto unit = Battle::Unit::Read(id, userCard ? &*userCard : nullptr);
  if (!unit) co_return nullptr;
  auto look = co_await LoadLook(unit->ModelName);
  if (!parent.Lives()) co_return nullptr;
  if (!look) {
    base::Log::Error(fmt::format("Can't Load Model => id: {}", id));
    co_return nullptr;
  }
  auto& figure = Instantiate<engine::Figure>("figures/home", parent.Get());
  figure.SetLook(look);
  figure.Owner().SetLocalScale(engine::Vec3(unit->ModelScale));
  co_return &figure.Owner();
}

engine::Object* ModelUtility::SetupSkin(engine::Object* model, const base::List<int64_t>& skinIds) {
  auto* figure = model ? model->Get<engine::Figure>() : nullptr;
  if (!figure) return model;
  for (int64_t id : skinIds) {
    auto* skin = MasterDataCollection::FindSkin(id);
    if (!skin) {
      base::Log::Error(fmt::format("Can't Load Skin Master => id: {}", id));
      continue;
    }
    auto category = SkinUtility::GetSkinCategory(*skin);
    if (category == SkinCategory::Weapon) SetupWeapon(*model, SkinUtility::GetWeaponHandDatum(*skin));
    if (category == SkinCategory::SubWeapon) SetupWeapon(*model, SkinUtility::GetSubWeaponHandDatum(*skin));
    auto* name = MarkOf(category);
    auto* mark = name ? figure->Mark(name) : nullptr;
    auto part = mark ? ResourcesLoader::LoadAccessoriesModel(skin->modelId) : nullptr;
    if (part) part->Build(mark);
  }
  return model;
}

}
