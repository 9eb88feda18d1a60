/*
 * Fills the dialog in which a player picks an honor. Initialize shows the worn one, CreateHonor
 * makes a cell for each owned one, and a tap on a cell leads to SetSelectHonor, which moves the
 * mark and updates the preview. GetHonorInfo then reads the pick from the marked cell.
 */
#include "client/Common/Honors/HonorDialogContent.h"

#include <fmt/format.h>

#include "base/Log.h"
#include "core/State/Account.h"

namespace Vorn {

namespace {

int64_t WornId() { return Account::headerInfo->UserInfo->HonorId; }

}

void HonorDialogContent::Initialize() {
  // An id of 0 and one that master data lacks end alike: no honor and no condition text.
  auto* row = WornId() > 0 ? MasterDataCollection::FindHonor(WornId()) : nullptr;
  settingHonor->SetUp(row);
  settingConditionText->Owner().SetActive(row != nullptr);
  if (row) settingConditionText->SetText(row->conditions);
}

// Adds cells without clearing earlier ones. Null entries and unknown ids are skipped, so each cell
// has a row.
void HonorDialogContent::CreateHonor(const VORN::List<VORN::Ref<VORN::UserHonorInfo>>& infos) {
  notHaveText->SetActive(infos.empty());
  for (auto& info : infos) {
    if (!info) continue;
    auto* row = MasterDataCollection::FindHonor(info->HonorId);
    if (!row) {
      base::Log::Error(fmt::format("Not Found Honor Id => {}", info->HonorId));
      continue;
    }
    auto& cell = *honorObj->Owner().Copy(honorObj->Owner().Parent()).Get<Honor>();
    cell.SetUp(row, [this](Honor& tapped) { SetSelectHonor(tapped); });
    cell.CheckSettingImage(row->id == WornId());
    cell.CheckHaveHonorBG(true);
    cell.Owner().SetActive(true);
  }
}

void HonorDialogContent::SetSelectHonor(Honor& cell) {
  // The old mark goes first, so tapping the picked cell again leaves it marked.
  if (userSelectHonor_) userSelectHonor_->SetSelectImage(false);
  userSelectHonor_ = cell;
  cell.SetSelectImage(true);
  selectHint->SetActive(false);
  selectHonor->Owner().SetActive(true);
  selectHonor->SetUp(cell.GetHonorInfo());
  selectConditionText->Owner().SetActive(true);
  // The row can be used unchecked because CreateHonor makes no cell without one.
  selectConditionText->SetText(cell.GetHonorInfo()->conditions);
}

const Honor::Row* HonorDialogContent::GetHonorInfo() const {
  return userSelectHonor_ ? userSelectHonor_->GetHonorInfo() : nullptr;
}

}
