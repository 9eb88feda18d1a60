/*
 * Declares the list of direct-message partners and its row, along with the list and action types
 * they share. The list's owner sets the click action once and calls Setup for each new set of
 * entries; every row then reports its click to the list.
 */
#pragma once

#include <functional>

#include "client/Common/Gauges/Badge.h"
#include "client/Common/Icons/PlayerIcon.h"
#include "core/Shared/Hubs/ChatHub.h"
#include "engine/Controls/ScrollView.h"

namespace Vorn {

using DirectMessageInfos = VORN::List<VORN::Ref<VORN::DirectMessageInfo>>;
using DirectMessageAction = std::function<void(const VORN::DirectMessageInfo&)>;

// A partner, or somebody who asks to become one. The row fetches the introduction by itself.
class DMListItem : public engine::Component {
public:
  engine::Handle<engine::Label> name, introduction;
  engine::Handle<PlayerIcon> icon;
  engine::Handle<Badge> badge;
  FIELDS(name, introduction, icon, badge)

  void OnClick();
  OPERATIONS(OnClick)

  void SetDatum(const VORN::DirectMessageInfo& info);
  void SetIntroductionText(const base::Text& text);
  void SetClickEvent(DirectMessageAction action) { onClickEvent_ = std::move(action); }

private:
  engine::Routine<> LookUp(int64_t userId);

  // A copy of the entry, so a click can hand it on without the list that Setup was given.
  VORN::DirectMessageInfo dmInfo_;
  DirectMessageAction onClickEvent_;
  // Kept so that SetDatum can stop the search before it starts the next.
  engine::Started<> lookUp_;
};

class DMListScroll : public engine::Component {
public:
  engine::Handle<engine::ScrollView> scroll;
  FIELDS(scroll)

  void OnClickDM(const VORN::DirectMessageInfo& info);

  void Setup(const DirectMessageInfos& infos);
  void SetClickDMEvent(DirectMessageAction action) { onClickDMEvent_ = std::move(action); }

private:
  // May be empty: a click then does nothing.
  DirectMessageAction onClickDMEvent_;
};

}
