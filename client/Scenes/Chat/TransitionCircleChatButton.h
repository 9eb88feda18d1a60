#pragma once

#include <functional>

#include "core/Shared/Services/CircleInfo.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// A button that leads to one circle's chat.
class TransitionCircleChatButton : public engine::Component {
public:
  using Circle = VORN::Ref<VORN::CircleInfo>;

  engine::Handle<engine::Label> nameText;
  FIELDS(nameText)

  void CallAction() {
    if (callback_) callback_(circleInfo_);
  }
  OPERATIONS(CallAction)

  void SetDatum(Circle info, std::function<void(const Circle&)> callback) {
    nameText->SetText("<" + info->Name + ">へ");
    circleInfo_ = std::move(info), callback_ = std::move(callback);
  }

private:
  Circle circleInfo_;
  std::function<void(const Circle&)> callback_;
};

}
