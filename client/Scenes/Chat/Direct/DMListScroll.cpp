/*
 * Fills a scroll with one row for each direct-message partner or requester and passes a tap on a
 * row up to whoever set the list's action. A row shows name, icon and unread count at once, while
 * its introduction arrives later from a search of its own.
 */
#include "client/Scenes/Chat/Direct/DMListScroll.h"

#include "client/Api/People/PeopleTexts.h"
#include "client/Api/People/UserProfileUpdateApi.h"
#include "client/Common/Overlay/CirclePrefabBase.h"
#include "client/Ui/ShowEntries.h"

namespace Vorn {

void DMListItem::OnClick() {
  if (onClickEvent_) onClickEvent_(dmInfo_);
}

void DMListItem::SetDatum(const VORN::DirectMessageInfo& info) {
  dmInfo_ = info;
  name->SetText(info.Name);
  icon->SetPlayer(info.ProfileIconId, info.ProfileIconFrameId, info.UserKind == VORN::UserKind::Official);
  badge->UpdateUnreadChatNumber(info.UnreadCount);
  introduction->SetText("");
  // A row can be given another person while the last search still runs. Stopping that one keeps
  // its introduction from landing under the new name.
  lookUp_.Stop();
  lookUp_ = Start(LookUp(info.UserId));
}

engine::Routine<> DMListItem::LookUp(int64_t userId) {
  Loading busy;
  if (auto user = co_await UserProfileUpdateApi::FriendSearch(userId))
    SetIntroductionText(user->Introduction);
}

void DMListItem::SetIntroductionText(const base::Text& text) {
  introduction->SetText(IntroductionLine(text, 22));
}

void DMListScroll::OnClickDM(const VORN::DirectMessageInfo& info) {
  if (onClickDMEvent_) onClickDMEvent_(info);
}

void DMListScroll::Setup(const DirectMessageInfos& infos) {
  auto id = &VORN::DirectMessageInfo::UserId;
  ShowEntries<DMListItem>(*scroll->content, infos, id, [this](DMListItem& row, auto& info) {
    // The click goes through the list, not straight to its action, so an action set after Setup
    // still reaches these rows.
    row.SetClickEvent(std::bind_front(&DMListScroll::OnClickDM, this));
    row.SetDatum(*info);
  });
  scroll->SetHeight(1);
}

}
