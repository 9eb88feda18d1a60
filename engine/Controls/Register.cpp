#include "engine/Controls/Register.h"

#include "engine/Controls/Button.h"
#include "engine/Controls/Dropdown.h"
#include "engine/Controls/InputField.h"
#include "engine/Controls/Plate.h"
#include "engine/Controls/ScrollView.h"
#include "engine/Controls/Slider.h"
#include "engine/Controls/Toggle.h"
#include "engine/Input/TouchBox.h"

namespace engine {

void RegisterControls() {
  RegisterComponent<Button>("Button");
  RegisterComponent<Dropdown>("Dropdown");
  RegisterComponent<InputField>("InputField");
  RegisterComponent<Plate>("Plate");
  RegisterComponent<Scrollbar>("Scrollbar");
  RegisterComponent<ScrollView>("ScrollView");
  RegisterComponent<Slider>("Slider");
  RegisterComponent<Toggle>("Toggle");
  RegisterComponent<ToggleGroup>("ToggleGroup");
  RegisterComponent<TouchBox>("TouchBox");
}

}
