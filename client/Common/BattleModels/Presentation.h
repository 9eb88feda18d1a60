#pragma once

// The battle's helpers that need a screen: they put figures together with their weapons and accessories, and
// place effects on them. None changes the battle. Whatever can't be loaded, or has no point to hang on, is
// left out and reads as null.
//
//   engine::Object* piece = Presentation::LoadUnitModelWithSkin(unit, &board);
//   engine::Object* large = Presentation::LoadUnitModelWithSkin(unit, &stage, Presentation::LargeCostume);

#include <memory>
#include <string>

#include "client/Common/BattleModels/CharacteAttachPoint.h"
#include "core/Battle/Pieces/Unit.h"
#include "core/Cards/SkinUtility.h"

namespace engine {
class Template;
}

namespace Battle {

class Presentation {
public:
  using Object = engine::Object;
  using Points = Vorn::CharacteAttachPoint;

  // The figure that cut-ins and results film, instead of the small piece of the board.
  static constexpr const char* LargeCostume = "home";

  static std::string GetBgm(int64_t battleId);
  static std::string ToImagePath(Piece::ClassType role);

  // `costume` takes the place of the unit's own.
  static Object* LoadUnitModel(const Unit* unit, Object* parent = nullptr, const char* costume = nullptr);
  static Object* LoadUnitModelWithSkin(const Unit& unit, Object* parent = nullptr,
                                       const char* costume = nullptr);

  static void SetupWeapon(Object& model, const Unit& unit);
  static void SetupWeapon(Object& model, const std::string& leftId, const std::string& rightId);
  static Object* SetWeponParent(const std::string& id, Object* parent);
  static Object* LoadWeapon(const std::string& id) { return LoadIDNameWeaponModel(id); }
  static void RemoveWeapon(Object& model, const std::string& skinName, Vorn::WeaponCategory category,
                           bool isSub);
  static Object* GetWeaponAttachPoint(Object& model, const std::string& skinName,
                                      Vorn::WeaponCategory category);
  static void SetupEffectEvent(Object& model, const Unit& unit);

  static Object* GetSkinAttachPoint(Object& model, std::string_view categoryName);
  static void SetupSkin(Object& model, int64_t skinModelId, std::string_view categoryName);
  static void RemoveSkin(Object& model, std::string_view skinName, std::string_view categoryName);

  static Object* LoadAccessories(int64_t id, Object* parent = nullptr);
  static Object* LoadIDNameWeaponModel(const std::string& name, Object* parent = nullptr);
  static Object* LoadGeneralWeaponModel(const std::string& name);
  static Object* LoadUniqueWeaponModel(const std::string& name, const std::string& model);
  // Reads no file while somebody holds the template.
  static std::shared_ptr<engine::Template> EffectTemplate(const std::string& name);
  static Object* LoadEffectModel(const std::string& name, Object* parent = nullptr);
  static Object* LoadEffect(const std::string& name) { return LoadEffectModel(name); }

  // `model` is the one who is hit: the effect flashes it and pushes it back. `alignment` is the striker's
  // and gives the colour of a blow without force.
  static Object* CreateHitEffect(Object& model, std::string_view weaponType, bool isForce, Points& points,
                                 int32_t alignment = 0);
  static Object* CreateSpecialHitEffect(Object& model, std::string_view weaponType, bool isForce,
                                        Points& points, int32_t alignment = 0);
  static Object* CreateDefenseEffect(Object& model, bool isForce, Points& points);
  static Object* CreateAbnormalEffect(Object& model, SkillEffectType type, Points& points);
  static Object* CreateEnemyAppearanceEffect(Object& model, bool isBoss, Points& points);
  static Object* CreateSkillAvailableEffect(Object& model, Points& points);
  static Object* CreatePassiveSkillEffect(Object& model, Points& points);
  static Object* ShokanEffect(Object& model, bool isForce, Points& points, int32_t alignment = 0);
  static Object* CreateExplosionEffect(Object& parent, engine::Vec3 position);
  // Any effect as a child of one of the model's points.
  static Object* CreateEffectAt(Object& model, const std::string& name, Object* point);
};

}
