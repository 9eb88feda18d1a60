#pragma once

#include "client/Common/Icons/IconBase.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// An icon with a number or a short text in its corner.
class QuantityIcon : public IconBase {
public:
  engine::Handle<engine::Object> quantityField;
  engine::Handle<engine::Label> quantity;
  BASE(IconBase)
  FIELDS(quantityField, quantity)

  // An empty text hides the field.
  void SetQuantity(const base::Text& text) {
    if (quantityField) quantityField->SetActive(!text.empty());
    if (quantity) quantity->SetText(text);
  }
};

}
