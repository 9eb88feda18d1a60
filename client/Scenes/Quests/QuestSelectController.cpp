#include "client/Scenes/Quests/QuestSelectController.h"

#include "base/Format.h"
#include "client/Api/Quests/Quest.h"
#include "client/Net/WebApi.h"
#include "client/Scenes/Quests/QuestDialogs.h"
#include "client/Ui/Instantiate.h"
#include "core/Master/MasterDataCollection.h"
#include "engine/Core/Scenes.h"

namespace Vorn {

void QuestSelectController::OnStarted() {
  for (auto& quest : Quest::UserQuestInfos()) {
    if (quest->QuestGroupId != Quest::selectGroupID) continue;
    Instantiate<QuestSelect>("Prefab/Quest/QuestSelect/QuestSelect", scrollParent.Get())
        .SetData("Prefab/Quest/QuestSelect/QuestSelectDetail", *quest, *this);
  }
}

void QuestSelectController::OnClickBack() { engine::Scenes::Load("QuestGroup"); }

void QuestSelectController::SkipRequest(int32_t clearCount, std::string layout) {
  skipping_ = Start(SkipQuest(clearCount, std::move(layout)));
}

engine::Routine<> QuestSelectController::SkipQuest(int32_t clearCount, std::string layout) {
  if (!co_await WebApi::Ask(VORN::IQuestService::SkipQuestAsync, Quest::selectQuestID, clearCount)) co_return;
  auto& body = Instantiate<QuestSkipReward>(layout);
  body.SetData(clearCount);
  OpenQuestInfo(body);
}

void QuestSelect::SetData(std::string detail, const VORN::UserQuestInfo& quest,
                          QuestSelectController& controller) {
  detail_ = std::move(detail);
  questId_ = quest.QuestId;
  controller_ = controller;
  auto* row = MasterDataCollection::FindQuest(questId_);
  if (!row) return;
  nameText->SetText(row->name);
  staminaText->SetText(base::Format("{0}", row->staminaCost));
}

void QuestSelect::OnClickDetail() {
  auto& body = Instantiate<QuestSelectDetail>(detail_);
  body.SetData(controller_);
  OpenQuestClear(body, [&body, id = questId_] {
    Quest::selectQuestID = id;
    body.OnClick();
  });
}

void QuestSelect::OnClickQuest() {
  Quest::selectQuestID = questId_;
  engine::Scenes::Load("QuestReady");
}

void QuestSelectDetail::OnClick() {
  QuestSkipLayout::OpenDialog("Prefab/Quest/QuestSelect/QuestSkipLayout", controller_);
}

void QuestSkipLayout::OpenDialog(std::string_view path, engine::Handle<QuestSelectController> controller) {
  auto& body = Instantiate<QuestSkipLayout>(path);
  body.SetData(controller);
  OpenQuestClear(body, [&body] { body.OnClickClearButton(); });
}

void QuestSkipLayout::SetData(engine::Handle<QuestSelectController> controller) {
  controller_ = controller;
  auto* quest = controller ? MasterDataCollection::FindQuest(Quest::selectQuestID) : nullptr;
  if (quest) staminaPerClear_ = quest->staminaCost;
  nameText->SetText("クエスト名");
  SetCount(clearCount);
}

void QuestSkipLayout::SetCount(int32_t count) {
  clearCount = count;
  staminaText->SetText(std::to_string(count * staminaPerClear_));
  countText->SetText(std::to_string(count));
}

void QuestSkipLayout::OnClickClearButton() {
  if (clearCount > 0 && controller_.Lives())
    controller_->SkipRequest(clearCount, "Prefab/Quest/QuestSelect/QuestSkipReward");
}

}
