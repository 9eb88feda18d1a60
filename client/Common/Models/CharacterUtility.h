#pragma once

#include "base/Enum.h"
#include "base/Text.h"

namespace Vorn {

// Numbered as in the characters' rows.
ENUM(Gender, Men, Women, Unknown)
ENUM(BloodType, A, B, O, AB)

// What a character's profile says. Absent for a number that is no member, which a row may hold.
struct CharacterUtility {
  static base::Text GetGenderString(Gender gender);
  static base::Text GetBloodTypeString(BloodType bloodType);
};

}
