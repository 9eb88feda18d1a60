#include "client/Common/Account/AccountDeleteApplyingDialog.h"
#include "client/Common/Account/AccountDeleteDialog.h"
#include "client/Common/Account/HelpListDialog.h"
#include "client/Common/Account/HelpTextContent.h"
#include "client/Common/Account/InquiryDialogContent.h"
#include "client/Common/Account/RelatedSitesDialogContent.h"
#include "client/Common/Account/TakeoverIssuanceDialogContent.h"
#include "client/Common/Account/VipHelpDialog.h"

namespace Vorn {

void RegisterCommonAccount() {
  engine::RegisterComponent<AccountDeleteApplyingDialog>("AccountDeleteApplyingDialog");
  engine::RegisterComponent<AccountDeleteDialog>("AccountDeleteDialog");
  engine::RegisterComponent<HelpListDialog>("HelpListDialog");
  engine::RegisterComponent<HelpTextContent>("HelpTextContent");
  engine::RegisterComponent<InquiryDialogContent>("InquiryDialogContent");
  engine::RegisterComponent<RelatedSitesDialogContent>("RelatedSitesDialogContent");
  engine::RegisterComponent<TakeoverIssuanceDialogContent>("TakeoverIssuanceDialogContent");
  engine::RegisterComponent<VipHelpDialog>("VipHelpDialog");
}

}
