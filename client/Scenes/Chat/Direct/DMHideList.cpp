#include "client/Scenes/Chat/Direct/DMHideList.h"

#include "client/Api/People/PeopleTexts.h"
#include "client/Ui/ShowEntries.h"

namespace Vorn {

void DMHideListItem::CallAction() {
  if (onClickEvent_) onClickEvent_(dmInfo_, !checkImage->IsOn(), [this] { ChangeCheckButton(); });
}

void DMHideListItem::SetDatum(const Info& info) {
  dmInfo_ = info;
  auto& user = *info->UserInfo;
  name->SetText(user.Name);
  icon->SetPlayer(user.ProfileIconId, user.ProfileIconFrameId, false);
  introduction->SetText(IntroductionLine(user.Introduction, 16));
}

void DMHideListItem::SetToggle(engine::ToggleGroup& group) {
  checkImage->SetGroup(&group);
  checkImage->SetSilently(false);
}

void DMHideList::SetUp(const DirectMessageRelations& relations) {
  hint->SetActive(!relations.empty());
  noHideUser->SetActive(relations.empty());
  selectHideMember_ = nullptr;
  auto id = &VORN::DirectMessageRelationInfo::TargetUserId;
  ShowEntries<DMHideListItem>(*rows, relations, id, [this](DMHideListItem& row, auto& relation) {
    row.SetDatum(relation);
    row.SetToggle(*toggleGroup);
    row.SetAction(std::bind_front(&DMHideList::SetSelectHideMemberList, this));
  });
}

void DMHideList::SetSelectHideMemberList(const DMHideListItem::Info& info, bool check,
                                         std::function<void()> action) {
  selectHideMember_ = check ? info : nullptr;
  action();
}

}
