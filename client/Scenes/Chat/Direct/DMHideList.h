#pragma once

#include "client/Api/People/DirectMessageApi.h"
#include "client/Common/Icons/PlayerIcon.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "engine/Controls/Toggle.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// A hidden partner, with a check box. A tap anywhere on the row calls its action.
class DMHideListItem : public engine::Component {
public:
  using Info = VORN::Ref<VORN::DirectMessageRelationInfo>;
  // `check` is what the box is to show next, and `change` makes it show that.
  using Action = std::function<void(const Info& info, bool check, std::function<void()> change)>;

  engine::Handle<engine::Label> name, introduction;
  engine::Handle<PlayerIcon> icon;
  engine::Handle<engine::Toggle> checkImage;
  FIELDS(name, introduction, icon, checkImage)

  void CallAction();
  OPERATIONS(CallAction)

  void SetDatum(const Info& info);
  // Unchecked, as one of that group.
  void SetToggle(engine::ToggleGroup& group);
  void SetAction(Action action) { onClickEvent_ = std::move(action); }
  void ChangeCheckButton() { checkImage->SetOn(!checkImage->IsOn()); }

private:
  Info dmInfo_;
  Action onClickEvent_;
};

// The partners whom the player has hidden, of whom one can be selected.
class DMHideList : public DialogContent {
public:
  // `noHideUser` takes the place of `hint` while there is nobody.
  engine::Handle<engine::Object> rows, hint, noHideUser;
  engine::Handle<engine::ToggleGroup> toggleGroup;
  FIELDS(rows, hint, noHideUser, toggleGroup)

  void SetUp(const DirectMessageRelations& relations);
  void SetSelectHideMemberList(const DMHideListItem::Info& info, bool check, std::function<void()> action);
  // Absent while none is selected.
  const DMHideListItem::Info& GetSelectHideMember() const { return selectHideMember_; }

private:
  DMHideListItem::Info selectHideMember_;
};

}
