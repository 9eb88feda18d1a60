#include "client/Common/Account/HelpListDialog.h"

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

void HelpListDialog::Add(const HelpObzekt::Obzekt& row) {
  auto& entry = helpContent->Owner().Copy(&*list);
  entry.SetActive(true);
  entry.Get<HelpTextContent>()->SetUp(row);
}

}
