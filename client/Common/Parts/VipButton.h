#pragma once

#include <functional>

#include "core/Shared/Services/UserInfo.h"
#include "engine/Controls/Button.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// Shows how long the player's VIP membership lasts, if there is one. A tap runs the action given to SetUp.
class VipButton : public engine::Component {
public:
  engine::Handle<engine::Button> button;
  engine::Handle<engine::Label> limitText;
  FIELDS(button, limitText)

  void SetUp(const VORN::UserInfo& info, std::function<void()> callback);
  void SetLimitTime(base::DateTimeOffset limitTime);
  void CallAction() {
    if (callback_) callback_();
  }
  OPERATIONS(CallAction)

private:
  std::function<void()> callback_;
};

}
