#pragma once

#include "core/Master/Cards.h"

namespace pack {

// The numbers of the column skinCategory.
enum class SkinPart { Model = 1, Eye, Mouth, Head, Tail, Weapon, SubWeapon, Aura };

inline SkinPart PartOf(const SkinObzekt::Obzekt& skin) { return SkinPart(skin.skinCategory); }

}
