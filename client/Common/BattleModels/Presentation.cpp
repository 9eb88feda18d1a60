/*
 * Builds a battle's figures from loaded templates, hangs weapons and accessories on their joints,
 * and starts effects on or near them. A unit's model is built first, since weapons and skins need
 * its joints, and effects are then placed by the points that the caller passes in. Effects follow
 * two paths: Hit and the enemy's appearance place them in the world at the model's scale, while
 * CreateEffectAt makes them children of a point. Both load through LoadEffectModel, which also
 * plays the effect's sound, and most then go to PlayOn, which ties them to the model.
 */
#include "client/Common/BattleModels/Presentation.h"

#include "base/Format.h"
#include "base/Log.h"
#include "client/Common/BattleModels/ModelEvents.h"
#include "client/Common/BattleSounds/BattleSounds.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Sound/SoundId.h"
#include "core/Master/MasterDataCollection.h"
#include "engine/Effects/Effect.h"
#include "engine/Figures/Figure.h"

namespace Battle {

using engine::Object;
using Vorn::ResourcesLoader;
using Vorn::SkinUtility;
using Vorn::WeaponCategory;
using Points = Vorn::CharacteAttachPoint;

namespace {

// Recipes begin 90 pixels above the sole. Seen from 40 degrees above, that is this high.
constexpr float RecipeHeight = 0.61f;

// Names without their ending; Hit adds "_UA" or "_PA" through Variant.
struct HitEffects {
  WeaponCategory weapon;
  const char *plain, *special;
};
constexpr HitEffects Hits[] = {
    {WeaponCategory::Katana, "Hit_Sharp_01", "HitSp_Sharp_01"},
    {WeaponCategory::Scythe, "Hit_Sharp_01", "HitSp_Sharp_01"},
    {WeaponCategory::Odachi, "Hit_Sharp_01", "HitSp_Iai_01"},
    {WeaponCategory::Sword, "Hit_Slash_01", "HitSp_Slash_01"},
    {WeaponCategory::LargeSword, "Hit_Slash_01", "HitSp_Slash_01"},
    {WeaponCategory::Rapier, "Hit_Stab_01", "HitSp_Stab_01"},
    {WeaponCategory::Bow, "Hit_Stab_01", "HitSp_Arrow_01"},
    {WeaponCategory::Axhammer, "Hit_Blow_01", "HitSp_Blow_01"},
    {WeaponCategory::Gun, "Hit_MuzzleFlash_01", "HitSp_MuzzleFlash_01"},
    {WeaponCategory::Gatling, "Hit_MuzzleFlash_01", "HitSp_MuzzleFlash_01"},
    {WeaponCategory::Book, "Hit_Magic_01", "HitSp_MagicBook_01"},
    {WeaponCategory::Wand, "Hit_Magic_01", "HitSp_MagicWand_01"},
};

// Null for a category that the table doesn't list, and the callers then show no hit effect.
const HitEffects* HitsOf(std::string_view weaponType) {
  auto hits = std::ranges::find(Hits, SkinUtility::GetWeaponCategory(weaponType), &HitEffects::weapon);
  return hits == std::end(Hits) ? nullptr : hits;
}

// Appends the ending, so the name must not have one yet: "Def_Guard_01" without force gives
// "Def_Guard_01_PA".
std::string Variant(std::string name, bool isForce) { return name + (isForce ? "_UA" : "_PA"); }

Object* Build(const ResourcesLoader::Model& source, Object* parent = nullptr) {
  return source ? &source->Build(parent) : nullptr;
}

// The effect moves and lights the model, and is sorted by distance as the model is. Force keeps its violet.
void PlayOn(Object& object, Object& model, bool isForce = false, int32_t alignment = 0) {
  constexpr const char* Alignments[] = {"chaos", "law", "human", "beyond"};
  auto* effect = object.Get<engine::Effect>();
  if (!effect) return;
  effect->actor = model;
  effect->order = 0;
  // Alignments count from 1, so 2 gives "law". With 0, the default, or any number outside 1 to 4
  // the effect's colour is left as it is.
  if (!isForce && alignment >= 1 && alignment <= 4) effect->colour = Alignments[alignment - 1];
  // Comes last, so that the effect runs from its start with the actor, order and colour set above.
  effect->Restart();
}

// In the world, as large as the model.
Object* Place(const std::string& name, Object& model, engine::Vec3 place) {
  Object* effect = Presentation::LoadEffect(name);
  if (!effect) return nullptr;
  // The effect has no parent here and takes over no scale by itself, so the model's is copied.
  effect->SetLocalScale(model.LocalScale());
  effect->SetPosition(place);
  return effect;
}

// The height grows with the model: at a scale of 2 the effect begins 1.22 above the ground.
// CreateEffectAt adds the bare height instead, because its effect lies below a point.
engine::Vec3 Above(const Object& ground, const Object& model) {
  return ground.Position() + engine::Vec3(0, RecipeHeight * model.LocalScale().y, 0);
}

Object* Hit(Object& model, const std::string& name, bool isForce, int32_t alignment, engine::Vec3 place) {
  Object* object = Place(Variant(name, isForce), model, place);
  if (!object) return nullptr;
  PlayOn(*object, model, isForce, alignment);
  auto* effect = object->Get<engine::Effect>();
  auto* figure = model.Get<engine::Figure>();
  // The recipe decides how long the blow holds the figure that is hit; a model without a figure
  // still gets the effect.
  if (effect && effect->Recipe() && figure) figure->Hold(effect->Recipe()->stop);
  return object;
}

}

std::string Presentation::GetBgm(int64_t battleId) {
  auto* row = Vorn::MasterDataCollection::FindBattle(battleId);
  // A battle without a row, or one whose row says "bgm1", gets the common battle music.
  if (row && row->bgm != "bgm1") return row->bgm;
  return Vorn::SoundUtility::FindNameById(Vorn::SoundId::Battle);
}

std::string Presentation::ToImagePath(Piece::ClassType role) {
  using enum Piece::ClassType;
  switch (role) {
  case Fighter:
  case Attacker: return "icon_jobtype_03_sample";
  case Guardian:
  case FullForce: return "icon_jobtype_02_sample";
  case Sniper: return "icon_jobtype_04_sample";
  default: return "icon_jobtype_01_sample";
  }
}

Object* Presentation::LoadUnitModel(const Unit* unit, Object* parent, const char* costume) {
  if (!unit) return nullptr;
  if (unit->ModelName.empty()) {
    base::Log::Error(
        base::Format("{0}[{1}]にモデル名が入ってないのでちゃんと入れてね", unit->Name, unit->Id));
    return nullptr;
  }
  // Only a null costume falls back to the unit's own. An empty string is passed on as it is.
  Object* model = Build(ResourcesLoader::LoadCharacterModel(
                            unit->ModelName, costume ? costume : std::string(unit->CostumeName)),
                        parent);
  if (!model) return nullptr;
  // Needs the built model, as weapons hang on its joints. The effect event then learns whether the
  // unit has force, which chooses the endings of effects that clips call.
  SetupWeapon(*model, *unit);
  SetupEffectEvent(*model, *unit);
  return model;
}

Object* Presentation::LoadUnitModelWithSkin(const Unit& unit, Object* parent, const char* costume) {
  using enum Vorn::SkinCategory;
  Object* model = LoadUnitModel(&unit, parent, costume);
  if (!model) return nullptr;
  for (int64_t id : unit.SkinIDs) {
    auto* skin = Vorn::MasterDataCollection::FindSkin(id);
    if (!skin) {
      base::Log::Error(base::Format("Not Found Skin Id. => {0}", id));
      // One unknown skin is reported and passed over; the others are still put on.
      continue;
    }
    auto category = SkinUtility::GetSkinCategory(*skin);
    // These three aren't accessories on a joint: LoadUnitModel has already chosen the model and
    // put the weapons in the hands.
    if (category != Model && category != Weapon && category != SubWeapon)
      SetupSkin(*model, skin->modelId, base::EnumName(category));
  }
  return model;
}

void Presentation::SetupWeapon(Object& model, const Unit& unit) {
  SetupWeapon(model, unit.LeftHandWeaponId, unit.RightHandWeaponId);
}

void Presentation::SetupWeapon(Object& model, const std::string& leftId, const std::string& rightId) {
  auto& points = Points::Of(model);
  // An empty id or a missing joint gives null, and that hand is then set to null too. The pointers
  // kept here are what CallWeaponAnimation reads when it starts.
  points.SetLeftWeaponTransform(SetWeponParent(leftId, points.Find(Points::Character1_LeftWeapon)));
  points.SetRightWeaponTransform(SetWeponParent(rightId, points.Find(Points::Character1_RightWeapon)));
}

Object* Presentation::SetWeponParent(const std::string& id, Object* parent) {
  Object* weapon = id.empty() || !parent ? nullptr : LoadIDNameWeaponModel(id, parent);
  // The weapon takes the layer of its joint in all its parts, so that it is shown together with
  // the figure.
  if (weapon) weapon->Walk(true, [&](Object& part) { part.layer = parent->layer; });
  return weapon;
}

void Presentation::RemoveWeapon(Object& model, const std::string& skinName, WeaponCategory category,
                                bool isSub) {
  // The skin's data tells which hands it fills. A hand with an empty id there keeps what it holds.
  auto hands = isSub ? SkinUtility::GetSubWeaponHandDatum(category, skinName)
                     : SkinUtility::GetWeaponHandDatum(category, skinName);
  if (!hands.LeftHandWeaponId.empty()) Points::Of(model).RemoveLeftWeapon();
  if (!hands.RightHandWeaponId.empty()) Points::Of(model).RemoveRightWeapon();
}

Object* Presentation::GetWeaponAttachPoint(Object& model, const std::string& skinName,
                                           WeaponCategory category) {
  auto hands = SkinUtility::GetWeaponHandDatum(category, skinName);
  // The left hand goes first: a weapon for both hands gives the left joint, and one for neither
  // gives null.
  if (!hands.LeftHandWeaponId.empty()) return Points::Of(model).Find(Points::Character1_LeftWeapon);
  return hands.RightHandWeaponId.empty() ? nullptr : Points::Of(model).Find(Points::Character1_RightWeapon);
}

void Presentation::SetupEffectEvent(Object& model, const Unit& unit) {
  // An existing component is used again, so setting up a model twice changes its force and adds no
  // second receiver of clip events.
  auto* event = model.Get<Vorn::EffectEvent>();
  (event ? *event : model.Add<Vorn::EffectEvent>()).Init(unit.IsForce);
}

Object* Presentation::GetSkinAttachPoint(Object& model, std::string_view categoryName) {
  // A name that is no category, or a category without a joint, ends as null, and SetupSkin and
  // RemoveSkin then do nothing.
  auto category = base::ParseEnum<Vorn::SkinCategory>(categoryName, false);
  auto* joint = category ? SkinUtility::FindJoint(*category) : nullptr;
  return joint ? Points::Of(model).Find(joint) : nullptr;
}

void Presentation::SetupSkin(Object& model, int64_t skinModelId, std::string_view categoryName) {
  Object* point = GetSkinAttachPoint(model, categoryName);
  // The joint is looked up first, so no accessory is loaded that has nowhere to hang.
  Object* accessory = point ? LoadAccessories(skinModelId, point) : nullptr;
  if (accessory) accessory->Walk(true, [&](Object& part) { part.layer = point->layer; });
}

void Presentation::RemoveSkin(Object& model, std::string_view skinName, std::string_view categoryName) {
  Object* point = GetSkinAttachPoint(model, categoryName);
  if (!point) return;
  for (Object* child : point->Children()) {
    // The name need only contain skinName. The first match alone is removed, and returning at once
    // also avoids walking on through a list of children that has just changed.
    if (child->Name().find(skinName) != std::string::npos) return child->Destroy();
  }
}

Object* Presentation::LoadAccessories(int64_t id, Object* parent) {
  return Build(ResourcesLoader::LoadAccessoriesModel(id), parent);
}

Object* Presentation::LoadIDNameWeaponModel(const std::string& name, Object* parent) {
  return Build(ResourcesLoader::LoadIDNameWeaponModel(name), parent);
}

Object* Presentation::LoadGeneralWeaponModel(const std::string& name) {
  return Build(ResourcesLoader::LoadGeneralWeaponModel(name));
}

Object* Presentation::LoadUniqueWeaponModel(const std::string& name, const std::string& model) {
  return Build(ResourcesLoader::LoadUniqueWeaponModel(name, model));
}

std::shared_ptr<engine::Template> Presentation::EffectTemplate(const std::string& name) {
  // Weak pointers let a template go with its last holder; the map itself keeps none in memory.
  static std::map<std::string, std::weak_ptr<engine::Template>> known;
  auto source = known[name].lock();
  // The local pointer holds the new template until the caller has it. A failed load leaves null
  // behind, so the next request for that name tries again.
  if (!source) known[name] = source = ResourcesLoader::LoadEffectModel(name);
  return source;
}

Object* Presentation::LoadEffectModel(const std::string& name, Object* parent) {
  Object* object = Build(EffectTemplate(name), parent);
  auto* effect = object ? object->Get<engine::Effect>() : nullptr;
  // The sound belongs to building the effect, so whoever creates one needn't play it. Fetching
  // only the template through EffectTemplate is silent.
  if (effect && effect->Recipe()) Vorn::BattleSounds::PlayForEffect(effect->Recipe()->name);
  return object;
}

Object* Presentation::CreateHitEffect(Object& model, std::string_view weaponType, bool isForce,
                                      Points& points, int32_t alignment) {
  auto* hits = HitsOf(weaponType);
  auto* center = points.Find(Points::Efx_Point_Center);
  return hits && center ? Hit(model, hits->plain, isForce, alignment, center->Position()) : nullptr;
}

Object* Presentation::CreateSpecialHitEffect(Object& model, std::string_view weaponType, bool isForce,
                                             Points& points, int32_t alignment) {
  auto* hits = HitsOf(weaponType);
  if (!hits) return nullptr;
  // The special effects of bows and wands start from the ground point, raised by Above; those of
  // other weapons start at the centre.
  bool isOnGround = hits->weapon == WeaponCategory::Bow || hits->weapon == WeaponCategory::Wand;
  auto* point = points.Find(isOnGround ? Points::Efx_Point_Ground : Points::Efx_Point_Center);
  if (!point) return nullptr;
  return Hit(model, hits->special, isForce, alignment, isOnGround ? Above(*point, model) : point->Position());
}

Object* Presentation::CreateEffectAt(Object& model, const std::string& name, Object* point) {
  // A null point is allowed, so callers can pass the result of Find unchecked.
  Object* effect = point ? LoadEffectModel(name, point) : nullptr;
  if (!effect) return nullptr;
  // Local to the point, so the model's scale isn't multiplied in here as Above does.
  if (point->Name() == Points::Efx_Point_Ground) effect->SetLocalPosition({0, RecipeHeight, 0});
  PlayOn(*effect, model);
  return effect;
}

Object* Presentation::CreateDefenseEffect(Object& model, bool isForce, Points& points) {
  return CreateEffectAt(model, Variant("Def_Guard_01", isForce), points.Find(Points::Efx_Point_Center));
}

Object* Presentation::CreateAbnormalEffect(Object& model, SkillEffectType type, Points& points) {
  constexpr std::pair<SkillEffectType, const char*> States[] = {
      {SkillEffectType::Burn, "Deb_Burn_01"},
      {SkillEffectType::Freeze, "Deb_Frozen_01"},
      {SkillEffectType::Paralysis, "Deb_Paralysis_01"},
      {SkillEffectType::Poison, "Deb_Poison_01"}};
  for (auto [state, name] : States) {
    // Other effect types have no picture here and give null.
    if (state == type) return CreateEffectAt(model, name, points.Find(Points::Efx_Point_Center));
  }
  return nullptr;
}

Object* Presentation::CreateEnemyAppearanceEffect(Object& model, bool isBoss, Points& points) {
  // The shadow marks the ground if the model has one; otherwise the model's own origin serves.
  const Object& ground = points.ShadowController ? points.ShadowController->Owner() : model;
  Object* effect = Place(isBoss ? "AppE_Boss_01" : "AppE_Normal_01", model, Above(ground, model));
  if (effect) PlayOn(*effect, model);
  return effect;
}

Object* Presentation::CreateSkillAvailableEffect(Object& model, Points& points) {
  return CreateEffectAt(model, "Fx_SkillAvailable", points.Find(Points::Efx_Point_Ground));
}

Object* Presentation::CreatePassiveSkillEffect(Object& model, Points& points) {
  return CreateEffectAt(model, "Fx_PassiveSkillActivated", points.Find(Points::Efx_Point_Center));
}

Object* Presentation::ShokanEffect(Object& model, bool isForce, Points& points, int32_t alignment) {
  Object* effect =
      CreateEffectAt(model, Variant("AppC_Chara_02", isForce), points.Find(Points::Efx_Point_Ground));
  // CreateEffectAt has already started the effect without an alignment. This second call adds the
  // colour and starts it again.
  if (effect) PlayOn(*effect, model, isForce, alignment);
  return effect;
}

Object* Presentation::CreateExplosionEffect(Object& parent, engine::Vec3 position) {
  // No PlayOn follows, so the explosion is tied to no model; its position is local to the parent.
  Object* effect = LoadEffectModel("Fx_Explosion", &parent);
  if (effect) effect->SetLocalPosition(position);
  return effect;
}

}
