#pragma once

#include "client/Ui/Dialogs/DialogContent.h"
#include "core/Shared/Services/UserInfo.h"

namespace Vorn {

// The choice of a gender. None is chosen until the player taps one.
class UserGenderContent : public DialogContent {
public:
  // Man, woman, other. Of each, child 1 marks the present gender and child 2 the chosen one.
  std::vector<engine::Handle<engine::Object>> buttons;
  FIELDS(buttons)

  void SetGenderMan() { UpdateGenders(VORN::UserGender::Man); }
  void SetGenderWoman() { UpdateGenders(VORN::UserGender::Woman); }
  void SetGenderOther() { UpdateGenders(VORN::UserGender::Other); }
  OPERATIONS(SetGenderMan, SetGenderWoman, SetGenderOther)

  void SetUp(VORN::UserGender gender) { buttons[GenderNumCheck(gender)]->Child(1)->SetActive(true); }

  VORN::UserGender GetUserGenderInfo() const { return gender_; }
  static std::size_t GenderNumCheck(VORN::UserGender gender) {
    return gender == VORN::UserGender::Man ? 0 : gender == VORN::UserGender::Woman ? 1 : 2;
  }

private:
  void UpdateGenders(VORN::UserGender gender) {
    gender_ = gender;
    for (std::size_t i = 0; i < buttons.size(); ++i)
      buttons[i]->Child(2)->SetActive(i == GenderNumCheck(gender));
  }

  VORN::UserGender gender_ = VORN::UserGender::None;
};

}
