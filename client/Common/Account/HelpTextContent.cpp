#include "client/Common/Account/HelpTextContent.h"

namespace Vorn {

void HelpTextContent::SetUp(const HelpObzekt::Obzekt& row) {
  titleText->SetText(row.title);
  mainText->SetText(row.mainText);
  Show(false);
}

void HelpTextContent::Show(bool isOpen) {
  isOpen_ = isOpen;
  helpTextObject->SetActive(isOpen);
  closedArrow->SetActive(!isOpen);
  openArrow->SetActive(isOpen);
}

}
