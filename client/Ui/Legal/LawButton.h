#pragma once

#include "client/Ui/Legal/LawDialog.h"
#include "engine/Core/Object.h"

namespace Vorn {

// For the button beside a shop's wares that tells who sells them.
class LawButton : public engine::Component {
public:
  void OnClick() { LawDialog::CreateSpecifiedCommercialTransactionDialog(); }
  OPERATIONS(OnClick)
};

}
