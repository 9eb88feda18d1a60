#include "client/Scenes/Raids/BattleRewardDialog.h"

#include "client/Common/Icons/ContentUtility.h"
#include "client/Common/Icons/MultiIcon.h"
#include "client/Common/Icons/RewardItemIcon.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Instantiate.h"

namespace Vorn {

BattleRewardRows BattleRewardDialog::WinRewardsOf(const BattleObzekt::Obzekt* battle) {
  BattleRewardRows rows;
  for (auto& row : MasterDataCollection::GetAllBattleRewardInfo()) {
    if (battle && row.groupId == battle->winRewardGroupId) rows.push_back(&row);
  }
  return rows;
}

void BattleRewardDialog::Show(const BattleRewardRows& rows) {
  auto& body = Instantiate<BattleRewardDialog>("raids/BattleRewards");
  body.SetUp(rows);
  DialogManager::Instance()->OpenDialog(SimpleDialogSetting("報酬一覧", {{0, "OK"}}), body);
}

void BattleRewardDialog::SetUp(const BattleRewardRows& rows) {
  for (auto* row : rows) {
    auto& tile = icon->Owner().Copy(scrollRect->content.Get());
    tile.SetActive(true);
    tile.Get<MultiIcon>()->SetDatum(row->contentType, row->contentId);
    tile.Get<MultiIcon>()->SetQuantity(row->contentQuantity);
  }
}

void BattleRewardItem::SetUp(const BattleRewardObzekt::Obzekt& row) {
  icon->SetImage(row.contentId, row.contentType);
  name->SetText(BattleRewardItemName(row.contentId, row.contentType));
}

base::Text BattleRewardItem::BattleRewardItemName(int64_t id, const base::Text& type) {
  return ContentUtility::GetContentName(type, id);
}

}
