#pragma once

// The dialog bodies of a circle's settings. The caller reads each when its dialog is confirmed.

#include "client/Common/Icons/CircleIcon.h"
#include "client/Common/Parts/SwitchToggle.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "engine/Controls/InputField.h"
#include "engine/Controls/ScrollView.h"

namespace Vorn {

class CircleTagEditContent : public DialogContent {
public:
  engine::Handle<engine::InputField> tagName;
  FIELDS(tagName)

  const base::Text& Name() const { return tagName->GetText(); }
  void SetName(const base::Text& name) { tagName->SetText(name); }
};

class CircleChatNotification : public DialogContent {
public:
  engine::Handle<SwitchToggle> switchToggle;
  FIELDS(switchToggle)

  void SetUp(bool active) { switchToggle->SetOn(active); }
  bool IsOn() const { return switchToggle->isOn(); }
};

class CircleIconButton : public engine::Component {
public:
  engine::Handle<CircleIcon> circleIcon;
  FIELDS(circleIcon)

  void UpdateIconInfo() {
    if (callback_) callback_(iconId_);
  }
  OPERATIONS(UpdateIconInfo)

  void SetUp(const base::Text& imageId, std::function<void(int64_t)> callback);

private:
  int64_t iconId_ = 0;
  std::function<void(int64_t)> callback_;
};

class CircleIconDialog : public DialogContent {
public:
  engine::Handle<engine::ScrollView> scrollRect;
  // The chosen icon.
  engine::Handle<engine::Image> image;
  FIELDS(scrollRect, image)

  void SetUp(int64_t iconId, const std::vector<base::Text>& imageIds);
  // 0 changes nothing.
  void UpdateIcon(int64_t iconId);
  int64_t IconId() const { return iconId_; }

private:
  int64_t iconId_ = 0;
};

// The pictures of the circle icons that the player owns, in the order of the item table.
std::vector<base::Text> GetCircleIconList();

}
