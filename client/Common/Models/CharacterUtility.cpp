/*
 * Turns a character's gender and blood type into the Japanese words for a profile; a number
 * outside the enum falls past the switch to a null text.
 */
#include "client/Common/Models/CharacterUtility.h"

namespace Vorn {

base::Text CharacterUtility::GetGenderString(Gender gender) {
  switch (gender) {
  case Gender::Men: return "男性";
  case Gender::Women: return "女性";
  case Gender::Unknown: return "不明";
  }
  return nullptr;
}

base::Text CharacterUtility::GetBloodTypeString(BloodType bloodType) {
  switch (bloodType) {
  case BloodType::A: return "A型";
  case BloodType::B: return "B型";
  case BloodType::O: return "O型";
  case BloodType::AB: return "AB型";
  }
  return nullptr;
}

}
