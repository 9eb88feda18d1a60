/*
 * Fills one row from a member's record and, for the points, from the contribution list of the
 * whole circle. SetDatum sets every part anew, so the same row can show one member after another.
 */
#include "client/Common/Members/CircleMemberItem.h"

#include <algorithm>

#include "base/Format.h"
#include "client/Api/Circles/CircleUtility.h"
#include "client/Ui/ShownEntry.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn {

namespace {

// Takes the first entry with the member's ID. Without a list or an entry the text is empty rather
// than 0.
std::string ContributionText(const VORN::UserInfo& user, const ContributionsRef& contributions) {
  if (!contributions) return "";
  auto userId = CircleUtility::ParseId(user.Id);
  for (auto& entry : contributions->List) {
    if (entry->UserId == userId) return base::ToText(entry->CurrentContribution, "N0");
  }
  return "";
}

}

void CircleHierarchy::SetHierarchy(VORN::MemberHierarchy hierarchy) {
  bool isMaster = hierarchy == VORN::MemberHierarchy::Master;
  bool isSubMaster = hierarchy == VORN::MemberHierarchy::SubMaster;
  Owner().SetActive(isMaster || isSubMaster);
  mastar->SetActive(isMaster);
  submaster->SetActive(isSubMaster);
}

void CircleMemberItem::SetDatum(CircleMemberRef info, const ContributionsRef& contributionList) {
  // The row keeps the record for OnClick to hand on. `user` refers into it, so the move has to
  // come first.
  info_ = std::move(info);
  auto& user = *info_->UserInfo;
  ShownEntry::Set(Owner(), user);
  name->SetText(user.Name);
  introduction->SetText(CircleUtility::Shortened(user.Introduction, 20));
  icon->SetImage(user.ProfileIconId);
  icon->SetFrame(user.ProfileIconFrameId);
  icon->SetOfficialMark(user.UserKind == VORN::UserKind::Official);
  hierarchy->SetHierarchy(info_->Hierarchy);
  honor->SetUp(MasterDataCollection::CheckHonorInfo(user.HonorId));
  bool isMember = info_->Status == VORN::CircleRelationStatus::Subscribed;
  // Switched both ways, since a reused row may have shown an applicant before.
  pointLabel->Owner().SetActive(isMember);
  if (isMember) pointLabel->SetValue(ContributionText(user, contributionList));
}

}
