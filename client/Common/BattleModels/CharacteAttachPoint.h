#pragma once

#include <map>
#include <string>

#include "engine/Core/Object.h"

namespace Vorn {

class ShadowController;

// The joints and effect points of a model by their names, those of its weapons included. Of two points with
// one name the first counts.
class CharacteAttachPoint : public engine::Component {
public:
  static constexpr const char *Accs_Joint_Eye = "Accs_Joint_Eye", *Accs_Joint_Head = "Accs_Joint_Head",
                              *Accs_Joint_Mouth = "Accs_Joint_Mouth", *Accs_Joint_Hip = "Accs_Joint_Hip",
                              *Character1_LeftWeapon = "Character1_LeftWeapon",
                              *Character1_RightWeapon = "Character1_RightWeapon",
                              *Efx_Point_Center = "Efx_Point_Center",
                              *Efx_Point_RightHand = "Efx_Point_RightHand",
                              *Efx_Point_LeftHand = "Efx_Point_LeftHand",
                              *Efx_Point_Ground = "Efx_Point_Ground",
                              *Efx_Point_Weapon_01 = "Efx_Point_Weapon_01",
                              *Efx_Point_Weapon_02 = "Efx_Point_Weapon_02",
                              *Efx_Point_Weapon_03 = "Efx_Point_Weapon_03",
                              *Position_Offset = "Position_Offset",
                              *Character1_Reference = "Character1_Reference";

  // The model's component. Figures are published without one, so the first call adds it.
  static CharacteAttachPoint& Of(engine::Object& model);

  // Null when the model has no such point.
  engine::Object* Find(std::string_view name) const;

  void GetChildren();
  void SetLeftWeaponTransform(engine::Object* weapon) { Hold(LeftWeaponTransform, weapon); }
  void SetRightWeaponTransform(engine::Object* weapon) { Hold(RightWeaponTransform, weapon); }
  void RemoveLeftWeapon() { Drop(LeftWeaponTransform); }
  void RemoveRightWeapon() { Drop(RightWeaponTransform); }

  std::map<std::string, engine::Handle<engine::Object>, std::less<>> AttachPoints;
  engine::Handle<engine::Object> LeftWeaponTransform, RightWeaponTransform, HairRoot;
  engine::Handle<Vorn::ShadowController> ShadowController;

  void OnCreated() override { GetChildren(); }

private:
  void Hold(engine::Handle<engine::Object>& hand, engine::Object* weapon);
  void Drop(engine::Handle<engine::Object>& hand);
};

}
