/*
 * Turns taps on the tabs into requests to the overlay's controller, and shows which tab is
 * selected and where news waits. The screen that owns the footer names its tab through
 * SetCommunicationFooter, while the badges are read anew from CommunicationNews on each late
 * update.
 */
#include "client/Common/Overlay/CommunicationFooter.h"

#include "client/Common/Overlay/CommunicationNews.h"
#include "client/Common/Overlay/CommunicationSceneController.h"
#include "client/Frame/SceneManager.h"
#include "client/Ui/Tutorial/TutorialStep.h"
#include "core/State/Account.h"

namespace Vorn {

namespace {

// One deeper than the current screen, so nothing is trimmed from the way back: from a list at
// depth 1 the next opens at 2, and back returns to the first.
void Open(const char* screen) {
  CommunicationSceneController::Instance()->ChangePrefab({screen, CommunicationFooter::NextDepth()});
}

void ShowSelected(engine::Handle<engine::Object> tab, bool isSelected) {
  // Before the first selection selectIcon_ is empty, and there is no tab to unmark.
  if (!tab) return;
  tab->Child(0)->SetActive(!isSelected);
  tab->Child(1)->SetActive(isSelected);
}

}

int32_t CommunicationFooter::CurrentDepth() { return CirclePrefabManager::CurrentDepth(); }

void CommunicationFooter::OnStarted() {
  if (!Account::headerInfo) return;
  // In the next step of the tutorial the player joins a circle, and must not leave for home before that.
  int32_t progress = Account::headerInfo->UserInfo->UserPropertyInfo->TutorialProgress;
  homeButton->SetActive(progress != int32_t(TutorialStep::FinishSetSkin));
}

void CommunicationFooter::OnClickCircle() { Open("CircleChatList"); }

void CommunicationFooter::OnClickFriend() {
  if (!Account::IsTutee()) Open("FriendList");
}

void CommunicationFooter::OnClickDM() {
  if (!Account::IsTutee()) Open("DMList");
}

void CommunicationFooter::OnClickHome() {
  auto& overlay = *CommunicationSceneController::Instance();
  // At home with the overlay closed there is nothing to leave. With the overlay open over home, it
  // is closed and the home scene requested all the same.
  if (engine::Scenes::Current() == "Home" && !overlay.IsOpenCheck()) return;
  overlay.IsOpenCheckCircleCanvases(false);
  SceneManager::NextScene({"Home", 0, TransitionType::Fade, {}});
}

void CommunicationFooter::SetCommunicationFooter(CommunicationPrefab type) {
  // The old tab is unmarked while selectIcon_ still refers to it.
  ShowSelected(selectIcon_, false);
  if (type == CommunicationPrefab::DMList) selectIcon_ = DMButton;
  if (type == CommunicationPrefab::FriendList) selectIcon_ = friendButton;
  if (type == CommunicationPrefab::CircleChatList) selectIcon_ = circleButton;
  ShowSelected(selectIcon_, true);
}

void CommunicationFooter::UpdateBadgeInfo() {
  friendBadge->SetBadgeChcek(CommunicationNews::OfFriends());
  circleBadge->SetBadgeChcek(CommunicationNews::InCircles());
  dmBadge->SetBadgeChcek(CommunicationNews::InDirectMessages());
}

}
