#pragma once

#include <optional>

#include "base/Event.h"
#include "base/Text.h"
#include "client/Ui/Overlays/ToasterSetting.h"
#include "engine/Motion/Tween.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class IToasterEventReceiver {
public:
  virtual ~IToasterEventReceiver() = default;
  virtual void OnClick() = 0;
};

// Something that shows itself for a moment and then tells that it is over.
class ToasterItemBase : public engine::Component {
public:
  virtual void Close(bool isForce) = 0;
  virtual void Open() = 0;

  // None for the manager's.
  std::optional<ToasterSetting> Setting;
  base::Event<ToasterItemBase&> OnCloseEvent;
  void OnClose() { OnCloseEvent(*this); }

  // Is told of taps; without one they go through to the screen. It outlives the toast.
  void SetReceiver(IToasterEventReceiver* receiver) { receiver_ = receiver; }
  void OnClick() {
    if (receiver_) receiver_->OnClick();
  }
  OPERATIONS(OnClick)

protected:
  IToasterEventReceiver* receiver_ = nullptr;
};

// A strip with a sign and one line, which slides over the edge of the screen.
class ToasterItem : public ToasterItemBase {
public:
  static ToasterItem& Create();
  void SetText(const base::Text& text) { content->SetText(text); }

  engine::Handle<engine::Label> content;
  engine::Handle<engine::Image> icon;
  FIELDS(content, icon)

  void Open() override;
  void Close(bool isForce) override;

private:
  engine::Tween moving_;
  bool isClosing_ = false;
};

}
