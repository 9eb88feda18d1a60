/*
 * Lets a developer pick an operation and jump straight into a battle, room, story or quest list.
 * The choice is shared through the static BattleData::OperationId, which the buttons and the
 * dropdown both write and the label shows. The ways into a room run as routines: they connect the
 * hub, make one call, and change scene only when it succeeded.
 */
#include "client/Scenes/Home/DeveloperControls.h"

#include "base/Format.h"
#include "base/Log.h"
#include "client/Api/Battle/BattleMode.h"
#include "client/Api/Quests/QuestApi.h"
#include "client/Api/Raids/RaidManager.h"
#include "client/Common/Debug/DebugPanel.h"
#include "client/Common/Navigation/Destinations.h"
#include "client/Frame/LoadingManager.h"
#include "client/Frame/SceneBase.h"
#include "client/Net/MultiBattleHubHandler.h"
#include "client/Net/WebApi.h"
#include "core/Battle/BattleData.h"
#include "core/Master/MasterDataCollection.h"
#include "engine/Core/Loop.h"
#include "engine/Core/Scenes.h"

namespace Vorn {

using Battle::BattleData;

namespace {

constexpr const char* HubFailure = "通信に失敗しました。";

MultiBattleHubHandler& Hub() { return *MultiBattleHubHandler::Instance; }

void ChooseOperation(const base::List<int64_t>& ids, int position) {
  // The cast turns a negative position into a huge number, so this one comparison rejects both
  // ends. An invalid position leaves the operation as it was.
  if (std::size_t(position) < ids.size()) BattleData::OperationId = ids[std::size_t(position)];
}

}

void OperationButton::Setup(const base::Text& text, std::function<void()> action) {
  label->SetText(text);
  action_ = std::move(action);
}

void OperationButton::OnClick() {
  if (action_) action_();
}

void DeveloperControls::OnStarted() {
  // Without a debug panel the opening button is not switched on and the dropdown gets no options.
  if (!engine::Loop::FindFirst<DebugPanel>()) return;
  openButton->SetActive(true);
  CreateOperationDropdownList();
}

void DeveloperControls::OnFrame() {
  if (oldHomePage->IsActive())
    operationText->SetText(base::Format("OperationId:{0}", BattleData::OperationId));
}

void DeveloperControls::ToChangePrefab(bool isActive) {
  oldHomePage->SetActive(isActive);
  newHomePage->SetActive(!isActive);
}

void DeveloperControls::SetupButton() {
  auto ids = MasterDataCollection::OperationIds();
  // A null list leaves the operation untouched, whereas an empty one sets it to 0.
  if (ids.IsNull()) return;
  BattleData::OperationId = ids.empty() ? 0 : ids.front();
  for (int64_t id : ids) SetupButton(id);
}

void DeveloperControls::SetupButton(int64_t id) {
  auto& copy = operationButton->Owner().Copy(operationButton->Owner().Parent());
  copy.SetActive(true);
  copy.Get<OperationButton>()->Setup(std::to_string(id), [id] { BattleData::OperationId = id; });
}

void DeveloperControls::CreateOperationDropdownList() {
  auto ids = MasterDataCollection::OperationIds();
  if (ids.IsNull()) return base::Log::Error("Not Found OperationIds");
  auto options = base::List<base::Text>::Empty();
  for (int64_t id : ids) options.push_back(base::Format("{0}", id));
  operationDropdown->SetOptions(std::move(options));
  // The handler holds its own copy of the ids, in the order of the options, so a position picks
  // the id that was shown there.
  operationDropdown->changed.Add(Life(), [ids](int position) { ChooseOperation(ids, position); });
}

void DeveloperControls::OnDebugRoomButton() {
  // The callback runs only once the debug room exists. The dropdown is read at that moment, so a
  // choice changed while connecting still counts.
  Start(ToDebugRoom([this, ids = MasterDataCollection::OperationIds()] {
    ChooseOperation(ids, operationDropdown->Value());
    // Set before the scene change so that the battle scene finds the mode in place; ToBattle sets
    // the opposite.
    Battle::BattleMode::IsMulti = true;
    SceneManager::NextScene({"Battle", 5, TransitionType::None});
  }));
}

engine::Routine<> DeveloperControls::ToDebugRoom(std::function<void()> callback) {
  co_await RaidManager::ConnectMultiBattleHub();
  // No dialog is opened here when the connection is missing; the message below is for a call that
  // failed.
  if (!Hub().IsConnected()) co_return;
  auto result = co_await WebApi::CallHub(Hub().Call(VORN::IMultiBattleHub::CreateAndJoinDebugRoom));
  if (!result.IsSuccess) co_return WebApi::OpenDialog(HubFailure);
  callback();
}

void DeveloperControls::ToBattle() {
  Battle::BattleMode::IsMulti = false;
  engine::Scenes::Load("Battle");
}

void DeveloperControls::ToQuest() { Start(LoadQuests()); }

// The quest scenes show only what the cache holds.
engine::Routine<> DeveloperControls::LoadQuests() {
  // Lives until the routine ends, so it spans the whole request, whether that succeeds or fails.
  Loading busy;
  if (co_await QuestApi::GetUserQuest()) engine::Scenes::Load("QuestCategory");
}

engine::Routine<> DeveloperControls::ToRoom() {
  co_await engine::NextFrame();
  co_await WebApi::GetHeader();
  co_await RaidManager::ConnectMultiBattleHub();
  if (!Hub().IsConnected()) co_return;
  // Members of an earlier room must go before the new room's are entered below.
  RaidManager::ClearRoomMembers();
  auto result = co_await WebApi::CallHub(
      Hub().Call(VORN::IMultiBattleHub::JoinRoomAsync, roomNameInput->GetText(), int64_t(0)));
  // Success alone is not enough, because the response is dereferenced below and may be absent.
  if (!result.IsSuccess || !result.Response) co_return WebApi::OpenDialog(HubFailure);
  RaidManager::SetInRoom(true);
  // The member list is filled before the Room scene is loaded.
  RaidManager::InitializeRoomMember(*result.Response);
  engine::Scenes::Load("Room");
}

// An empty name keeps the story that was named last.
void DeveloperControls::ToAdv() { Destinations::Open("Adv", std::string(advNameInput->GetText().Str())); }

}
