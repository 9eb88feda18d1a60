#include "client/Scenes/Quests/QuestGroupController.h"

#include <set>

#include "base/Clock.h"
#include "base/Format.h"
#include "client/Api/Quests/Quest.h"
#include "client/Scenes/Quests/QuestDialogs.h"
#include "client/Ui/Instantiate.h"
#include "core/Master/MasterDataCollection.h"
#include "engine/Core/Scenes.h"

namespace Vorn {

void QuestGroupDetail::SetData(const base::Text& name, const base::Text& detail) {
  nameText->SetText(name);
  detailText->SetText(detail);
}

void QuestGroup::SetData(std::string detail, int64_t id) {
  detail_ = std::move(detail);
  id_ = id;
  auto* group = MasterDataCollection::FindQuestGroup(id);
  if (!group) return;
  nameText->SetText(group->name);
  double days = std::max((group->endAt - base::Clock::Now()).TotalDays(), 0.0);
  daysText->SetText(base::Format("あと{0:#}日", days));
}

void QuestGroup::OnClickDetail() {
  auto& body = Instantiate<QuestGroupDetail>(detail_);
  body.SetData("クエストグループ名", Repeated("テキスト", 21));
  OpenQuestInfo(body);
}

void QuestGroup::OnClickQuest() {
  Quest::selectGroupID = id_;
  engine::Scenes::Load("QuestSelect");
}

void QuestGroupController::OnStarted() {
  std::set<int64_t> listed;
  for (auto& quest : Quest::UserQuestInfos()) {
    if (!listed.insert(quest->QuestGroupId).second) continue;
    Instantiate<QuestGroup>("Prefab/Quest/QuestGroup/QuestGroupPrefab", scrollParent.Get())
        .SetData("Prefab/Quest/QuestGroup/QuestGroupDetail", quest->QuestGroupId);
  }
  emptyNotice->SetActive(listed.empty());
}

void QuestGroupController::OnClickBack() { engine::Scenes::Load("QuestCategory"); }

}
