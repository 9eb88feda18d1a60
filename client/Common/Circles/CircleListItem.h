#pragma once

#include <functional>

#include "client/Common/Icons/CircleIcon.h"
#include "core/Shared/Services/CircleInfo.h"
#include "engine/Controls/Button.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// A circle as a row of a list: its picture, its name, and what a tap does.
class CircleListItem : public engine::Component {
public:
  engine::Handle<CircleIcon> circleIcon;
  engine::Handle<engine::Label> circleName;
  engine::Handle<engine::Object> officialMark;
  FIELDS(circleIcon, circleName, officialMark)

  void Setup(VORN::Ref<VORN::CircleInfo> info) {
    Setup(VORN::UserCircleInfo{info->Name, info->IconId, info->CircleType});
    currentCircleInfo_ = std::move(info);
  }
  // Only shows the circle; what a tap does stays as it is.
  void Setup(const VORN::UserCircleInfo& info) {
    circleIcon->SetImage(info.IconId);
    circleName->SetText(info.Name);
    officialMark->SetActive(info.CircleType == VORN::CircleType::Official);
  }
  void SetOnClickEvent(std::function<void(const VORN::Ref<VORN::CircleInfo>&)> callback) {
    callback_ = std::move(callback);
  }
  void CallOnClickEvent() {
    if (callback_) callback_(currentCircleInfo_);
  }
  OPERATIONS(CallOnClickEvent)

private:
  VORN::Ref<VORN::CircleInfo> currentCircleInfo_;
  std::function<void(const VORN::Ref<VORN::CircleInfo>&)> callback_;
};

}
