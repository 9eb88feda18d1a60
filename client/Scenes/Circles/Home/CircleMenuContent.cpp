#include "client/Scenes/Circles/Home/CircleMenuContent.h"

#include "client/Api/Circles/CircleUtility.h"
#include "client/Ui/Dialogs/DialogManager.h"

namespace Vorn {

void CircleMenuContent::SetCircleMembers(CircleMemberRefs members, const CircleMemberRef& master) {
  members_ = std::move(members);
  circleSettingButton->SetActive(false);
  for (auto& button :
       {circleProfileEditButton, membershipApplicationButton, roleManagementButton, expulsionButton}) {
    button->SetActive(CircleUtility::IsPlayer(master));
  }
}

void CircleMenuContent::OpenScreen(const char* name, base::Any bridgeData) {
  OpenCircleScreen(name, 4, std::move(bridgeData));
  DialogManager::Instance()->OnCloseCurrentDialog();
}

void CircleMenuContent::OpenWithCircle(const char* name) {
  if (auto& circle = Delivery::Circle::SelectCircle()) OpenScreen(name, circle);
}

void CircleMenuContent::OpenWith(const char* name, const CircleMemberRefs& members) {
  if (auto& circle = Delivery::Circle::SelectCircle()) OpenScreen(name, MembersAndCircle{members, circle});
}

void CircleMenuContent::OnClickSecession() {
  auto& circle = Delivery::Circle::SelectCircle();
  if (!circle) return;
  std::string end = members_.size() == 1 ? "ほかにメンバーがいないため、\nサークルはなくなります。\n\n" : "";
  DialogManager::Instance()->OpenConfirmation(
      *this, "情報", end + engine::Literal(circle->Name) + "から脱退します。\nよろしいですか。",
      [id = circle->Id] { engine::StartRoutine(Withdraw(id)); }, "はい", "いいえ");
}

engine::Routine<> CircleMenuContent::Withdraw(int64_t circleId) {
  Loading busy;
  if (!co_await CircleApiCaller::Withdrawal(circleId)) co_return;
  ShowResult("情報", "脱退しました。", [] {
    OpenCircleScreen("CircleChatList", 1);
    DialogManager::Instance()->AllClose();
  });
}

}
