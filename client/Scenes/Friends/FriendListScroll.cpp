/*
 * Fills the scroll with a row per friend and passes clicks upwards: a row hands its own copy of
 * the info to the scroll, which hands it to the action its owner set.
 */
#include "client/Scenes/Friends/FriendListScroll.h"

#include "client/Api/People/PeopleTexts.h"
#include "client/Ui/ShowEntries.h"

namespace Vorn {

void FriendListItem::OnClick() {
  if (onClickEvent_) onClickEvent_(info_);
}

void FriendListItem::SetDatum(const VORN::FriendInfo& info) {
  info_ = info;
  name->SetText(info.UserName);
  icon->SetPlayer(info.IconId, info.FrameId, info.UserKind == VORN::UserKind::Official);
  introduction->SetText(IntroductionLine(info.Comment, 22));
  SetHonor(info.HonorId);
}

void FriendListScroll::OnClickFriend(const VORN::FriendInfo& info) {
  if (onClickFriendEvent_) onClickFriendEvent_(info);
}

void FriendListScroll::Setup(const FriendInfos& friends) {
  auto id = &VORN::FriendInfo::UserCode;
  ShowEntries<FriendListItem>(*scroll->content, friends, id, [this](FriendListItem& row, auto& info) {
    // Rows call the scroll, not the owner's action, so a later SetClickFriendEvent reaches rows
    // already built.
    row.SetClickEvent(std::bind_front(&FriendListScroll::OnClickFriend, this));
    row.SetDatum(*info);
  });
  scroll->SetHeight(1);
}

}
