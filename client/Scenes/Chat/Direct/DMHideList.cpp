#include "client/Scenes/Chat/Direct/DMHideList.h"

#include "client/Api/Circles/CircleUtility.h"
#include "client/Ui/ShowEntries.h"

namespace Vorn {

void DMHideListItem::SetDatum(const VORN::Ref<VORN::DirectMessageRelationInfo>& info) {
  dmInfo_ = info;
  auto& user = *info->UserInfo;
  name->SetText(user.Name);
  icon->SetPlayer(user.ProfileIconId, user.ProfileIconFrameId, false);
  introduction->SetText(CircleUtility::Shortened(user.Introduction, 16));
}

void DMHideList::SetUp(const DirectMessageRelations& relations) {
  noHideUser->SetActive(relations.empty());
  ShowEntries<DMHideListItem>(*rows, relations, [this](DMHideListItem& row, auto& relation) {
    row.SetDatum(relation);
    row.checkImage->SetGroup(toggleGroup.Get());
  });
  toggleGroup->TurnAllOff();
}

VORN::Ref<VORN::DirectMessageRelationInfo> DMHideList::GetSelectHideMember() const {
  auto* checked = toggleGroup->On();
  return checked ? checked->Owner().Get<DMHideListItem>()->Info() : nullptr;
}

}
