#include "client/Common/BattleModels/CharacteAttachPoint.h"

#include <algorithm>

#include "client/Common/BattleModels/ModelEvents.h"

namespace Vorn {

using engine::Object;

namespace {

using Points = CharacteAttachPoint;

constexpr const char* WeaponPoints[] = {Points::Efx_Point_Weapon_01, Points::Efx_Point_Weapon_02,
                                        Points::Efx_Point_Weapon_03};
constexpr const char* BodyPoints[] = {
    Points::Accs_Joint_Eye,       Points::Accs_Joint_Head,       Points::Accs_Joint_Mouth,
    Points::Accs_Joint_Hip,       Points::Character1_LeftWeapon, Points::Character1_RightWeapon,
    Points::Efx_Point_Center,     Points::Efx_Point_RightHand,   Points::Efx_Point_LeftHand,
    Points::Efx_Point_Ground,     Points::Position_Offset,       "Face_Root",
    Points::Character1_Reference,
};

bool IsNamedLike(const Object& object, std::span<const char* const> names) {
  return std::ranges::any_of(names,
                             [&](auto* name) { return object.Name().find(name) != std::string::npos; });
}

}

CharacteAttachPoint& CharacteAttachPoint::Of(Object& model) {
  if (auto* points = model.Get<CharacteAttachPoint>()) return *points;
  auto& points = model.Add<CharacteAttachPoint>();
  // A hidden model's components are created only when it is shown.
  if (!model.IsActive()) points.GetChildren();
  return points;
}

Object* CharacteAttachPoint::Find(std::string_view name) const {
  auto point = AttachPoints.find(name);
  return point != AttachPoints.end() && point->second.Lives() ? point->second.Get() : nullptr;
}

void CharacteAttachPoint::GetChildren() {
  if (auto* shadow = Owner().GetBelow<Vorn::ShadowController>(true)) ShadowController = shadow;
  Owner().Walk(true, [&](Object& object) {
    if (IsNamedLike(object, BodyPoints) || IsNamedLike(object, WeaponPoints))
      AttachPoints.emplace(object.Name(), object);
    if (object.Name().find("Hair_Root") != std::string::npos) HairRoot = object;
  });
}

void CharacteAttachPoint::Hold(engine::Handle<Object>& hand, Object* weapon) {
  if (!weapon) return;
  hand = weapon;
  weapon->Walk(true, [&](Object& object) {
    if (IsNamedLike(object, WeaponPoints)) AttachPoints.emplace(object.Name(), object);
  });
}

void CharacteAttachPoint::Drop(engine::Handle<Object>& hand) {
  if (!hand.Lives()) return;
  std::erase_if(AttachPoints, [&](auto& point) {
    return point.second && (point.second == hand || point.second->IsBelow(*hand));
  });
  hand->Destroy();
  hand = nullptr;
}

}
