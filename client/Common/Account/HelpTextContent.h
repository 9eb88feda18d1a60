#pragma once

#include "core/Master/Stories.h"
#include "engine/Core/Object.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// A question; a tap opens its answer below it, another closes it.
class HelpTextContent : public engine::Component {
public:
  engine::Handle<engine::Label> titleText, mainText;
  engine::Handle<engine::Object> helpTextObject, closedArrow, openArrow;
  FIELDS(titleText, mainText, helpTextObject, closedArrow, openArrow)

  void SetUp(const HelpObzekt::Obzekt& row);
  void HelpTextOpenCloseCheck() { Show(!isOpen_); }
  OPERATIONS(HelpTextOpenCloseCheck)

private:
  void Show(bool isOpen);
  bool isOpen_ = false;
};

}
