#include "client/Ui/Tutorial/TutorialTextBox.h"

#include "engine/Ui/Canvas.h"

namespace Vorn {

void TutorialTextBox::SetTutorialMessage(const base::Text& message, bool tapObjActive) {
  messageObj->SetText(message);
  // Wherever the box stands, twice the screen covers all of it.
  if (auto* canvas = engine::Canvas::Of(Owner())) targetButton->Owner().SetSize(canvas->Owner().Size() * 2.f);
  if (tapObj) tapObj->SetActive(tapObjActive);
}

}
