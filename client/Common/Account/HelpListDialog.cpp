#include "client/Common/Account/HelpListDialog.h"

namespace Vorn {

void HelpListDialog::Add(const HelpObzekt::Obzekt& row) {
  auto& entry = helpContent->Owner().Copy(&*list);
  entry.SetActive(true);
  entry.Get<HelpTextContent>()->SetUp(row);
}

}
