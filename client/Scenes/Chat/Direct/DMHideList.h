#pragma once

#include "client/Api/People/DirectMessageApi.h"
#include "client/Common/Icons/PlayerIcon.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "engine/Controls/Toggle.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// A hidden partner. The whole row is its check box.
class DMHideListItem : public engine::Component {
public:
  engine::Handle<engine::Label> name, introduction;
  engine::Handle<PlayerIcon> icon;
  engine::Handle<engine::Toggle> checkImage;
  FIELDS(name, introduction, icon, checkImage)

  void SetDatum(const VORN::Ref<VORN::DirectMessageRelationInfo>& info);
  const VORN::Ref<VORN::DirectMessageRelationInfo>& Info() const { return dmInfo_; }

private:
  VORN::Ref<VORN::DirectMessageRelationInfo> dmInfo_;
};

// The partners whom the player has hidden, of whom one can be selected.
class DMHideList : public DialogContent {
public:
  engine::Handle<engine::Object> rows, noHideUser;
  engine::Handle<engine::ToggleGroup> toggleGroup;
  FIELDS(rows, noHideUser, toggleGroup)

  void SetUp(const DirectMessageRelations& relations);
  // Absent while none is selected.
  VORN::Ref<VORN::DirectMessageRelationInfo> GetSelectHideMember() const;
};

}
