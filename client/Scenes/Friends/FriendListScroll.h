/*
 * Declares a row for one player and the scroll that holds such rows, joined by FriendAction. The
 * owner gives the scroll an action, and Setup makes each row's click lead to it.
 */
#pragma once

#include <functional>

#include "client/Api/People/FriendApi.h"
#include "client/Common/Honors/Honor.h"
#include "client/Common/Icons/PlayerIcon.h"
#include "engine/Controls/ScrollView.h"
#include "engine/Ui/Label.h"

namespace Vorn {

using FriendAction = std::function<void(const VORN::FriendInfo&)>;

// A friend, or somebody who asks to become one.
class FriendListItem : public engine::Component {
public:
  engine::Handle<engine::Label> name, introduction;
  engine::Handle<PlayerIcon> icon;
  engine::Handle<Honor> honor;
  FIELDS(name, introduction, icon, honor)

  void OnClick();
  OPERATIONS(OnClick)

  void SetDatum(const VORN::FriendInfo& info);
  void SetHonor(int64_t id) { honor->SetUp(id); }
  void SetClickEvent(FriendAction action) { onClickEvent_ = std::move(action); }

private:
  // Kept whole, so that a click can hand it on after the list it came from has changed.
  VORN::FriendInfo info_;
  FriendAction onClickEvent_;
};

class FriendListScroll : public engine::Component {
public:
  engine::Handle<engine::ScrollView> scroll;
  FIELDS(scroll)

  void OnClickFriend(const VORN::FriendInfo& info);

  // No entry may be null, since each is dereferenced for its row.
  void Setup(const FriendInfos& friends);
  void SetClickFriendEvent(FriendAction action) { onClickFriendEvent_ = std::move(action); }

private:
  FriendAction onClickFriendEvent_;
};

}
