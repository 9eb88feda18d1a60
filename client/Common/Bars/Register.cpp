#include "client/Common/Bars/AccountTasks.h"
#include "client/Common/Bars/Footer.h"
#include "client/Common/Bars/Header.h"
#include "client/Common/Bars/TransitionDialog.h"

namespace Vorn {

void RegisterCommonBars() {
  engine::RegisterComponent<AccountTasks>("AccountTasks");
  engine::RegisterComponent<Footer>("Footer");
  engine::RegisterComponent<Header>("Header");
  engine::RegisterComponent<TransitionContent>("TransitionContent");
  engine::RegisterComponent<TransitionDialog>("TransitionDialog");
}

}
