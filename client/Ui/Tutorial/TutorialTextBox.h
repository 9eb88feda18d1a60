#pragma once

#include "client/Ui/Tutorial/TutorialTarget.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// The guide and what she says. A tap anywhere on the screen goes on.
class TutorialTextBox : public TutorialTarget {
public:
  engine::Handle<engine::Label> messageObj;
  // Says that a tap is awaited.
  engine::Handle<engine::Object> tapObj;
  BASE(TutorialTarget)
  FIELDS(messageObj, tapObj)

  void SetTutorialMessage(const base::Text& message, bool tapObjActive) override;
};

}
