#pragma once

// Leads through the dialogs of a stamina recovery and sends it. The header bar starts at the choice of a
// circle, and each dialog then leads back to the one before; the raid screen starts at the payment, for the
// selected circle:
//
//   StaminaRecovery::On(Owner()).OpenSelectUseItem();

#include "client/Common/Stamina/StaminaDialogs.h"
#include "core/Shared/Services/CircleService.h"

namespace Vorn {

class StaminaRecovery : public engine::Component {
public:
  using Resources = VORN::List<VORN::Ref<VORN::StaminaResourceInfo>>;

  // The object's recovery, added at the first call. Its dialogs stop working when the object goes.
  static StaminaRecovery& On(engine::Object& object);

  // Among the player's circles.
  void OpenSelectCircle();
  void OpenSelectUseItem();
  void OpenUseItemStaminaCheck(const ItemObzekt::Obzekt& row, const VORN::Ref<VORN::UserItemInfo>& owned);
  void OpenUseBillingStoneStaminaCheck(const base::Text& imagePath);
  engine::Routine<> StaminaHeal(int64_t circleId, Resources list);
  static void CheckDialog(const base::Text& text);

private:
  struct Payment {
    const char* title;
    VORN::StaminaResourceInfo resource;
    base::Text imagePath;
    int64_t owned;
    int32_t effect, cost;
  };
  void OpenQuantity(const Payment& payment);

  bool beganWithCircles_ = false;
  // Chosen by the player, if the dialogs began with the circles.
  VORN::Ref<VORN::CircleInfo> circle_;
};

}
