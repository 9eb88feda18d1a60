#include "client/Scenes/Missions/MissionController.h"

#include "base/Format.h"
#include "base/Random.h"
#include "client/Common/Overlay/CommunicationSceneController.h"
#include "client/Common/Rewards/AllGetDialogContent.h"
#include "client/Common/Rewards/ShowReceivedItem.h"
#include "client/Frame/LoadingManager.h"
#include "client/Loader/Bundles.h"
#include "client/Ui/ShowEntries.h"
#include "client/Ui/TabLabels.h"
#include "core/Master/NamedRows.h"

namespace Vorn {

namespace {

// Where the three voices for each occasion begin in the list.
constexpr int Greeting = 0, Receipt = 3, Praise = 6, LinesEach = 3;
const std::vector<VoiceName> Voices = {
    {NamedRows::Guide, "voice05"}, {NamedRows::Guide, "voice06"}, {NamedRows::Guide, "voice07"},
    {NamedRows::Guide, "voice08"}, {NamedRows::Guide, "voice09"}, {NamedRows::Guide, "voice10"},
    {NamedRows::Guide, "voice11"}, {NamedRows::Guide, "voice12"}, {NamedRows::Guide, "voice13"}};

void Say(int occasion) {
  auto& [character, line] = Voices[size_t(base::Random::Between(occasion, occasion + LinesEach))];
  SoundManager::Instance().PlayVoice(character, line, 1, 0, false);
}

bool IsReceivable(const VORN::Ref<VORN::MissionInfo>& mission) {
  return mission->CanReceiveItem() && !mission->IsReceivedItem;
}

MissionController::Missions MissionsOf(const VORN::MissionListInfo& lists, VORN::MissionCategory category) {
  using enum VORN::MissionCategory;
  switch (category) {
  case Beginner: return lists.BeginnerMissions();
  case Daily: return lists.DailyMissions();
  case Monthly: return lists.MonthlyMissions();
  case Season: return lists.SeasonMissions();
  case Event: return lists.EventMissions();
  }
  return nullptr;
}

}

void MissionController::ListupPrefetchAsset(const Vorn::BridgeData&) {
  for (auto* bundle : {Bundles::ItemIcon, Bundles::SkinIcon, Bundles::CardIcon}) AddPrefetchRequest(bundle);
  for (auto& [character, line] : Voices) ListupPrefetchVoice(character, {line});
}

void MissionController::OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) {
  SceneBase::OnStartBeforePrefetch(bridgeData);
  if (auto* datum = bridgeData.As<MissionBridgeDatum>()) missionInfoLists_ = datum->MissionInfo;
  titleText->SetText("<size=90>ミ</size>ッション");
  for (int32_t index = 0; auto& toggle : toggles) {
    auto category = Category(index++);
    toggle->changed.Add(Life(), [this, category](bool isOn) {
      if (isOn) SelectCategoryList(category);
      ChacgeToggles();
    });
  }
  allGetButton->SetInteractable(std::ranges::any_of(missionInfoLists_.Missions, IsReceivable));
}

// The rows load their icons at once, so they are made after the prefetch.
void MissionController::OnStart() {
  SceneBase::OnStart();
  SetToggleButton();
  ChacgeToggles();
  PreLoadVoice();
  PlayTransitionVoice();
  allGetButton->clicked.Add(Life(), [this] { GetMissionItemAll(); });
}

// A new day has its own missions. Below the overlay they wait until the scene is seen again.
void MissionController::OnFrame() {
  if (fetchedOn_ == ServerClock::Today() || fetchingNewDay_.IsRunning() || IsLoading() ||
      LoadingManager::State() != LoadingType::None)
    return;
  if (!CommunicationSceneController::Instance()->IsOpenCheck()) fetchingNewDay_ = Start(FetchNewDay());
}

void MissionController::OnDestroyed() {
  SceneBase::OnDestroyed();
  SoundManager::Instance().UnLoadVoice(Voices);
}

void MissionController::SetToggleButton() {
  if (missionInfoLists_.DisplaysBeginnerMissionsButton())
    return SetMissionList(missionInfoLists_.BeginnerMissions());
  // Its change shows the daily missions.
  toggles[1]->SetOn(true);
  toggles.front()->Owner().SetActive(false);
  toggles.erase(toggles.begin());
}

void MissionController::ChacgeToggles() {
  for (auto& toggle : toggles) ColourTabLabels(*toggle);
}

void MissionController::SelectCategoryList(Category category) {
  currentMissionCategory_ = category;
  SetMissionList(MissionsOf(missionInfoLists_, category));
}

void MissionController::SetMissionList(const Missions& missions) {
  emptyText->SetActive(missions.empty());
  auto limit = missions.empty() ? std::nullopt : missions.front()->TimeLimit;
  timeLimitObject->SetActive(limit.has_value());
  if (limit)
    timeLimitText->SetText(base::Format("{0}月{1}日まで", limit->Clock().Month(), limit->Clock().Day()));
  if (!missions.empty() && missions.front()->CanReceiveItem()) isCompleted_ = true;

  selectMissionList_ = missions;
  std::ranges::sort(selectMissionList_, {}, [](auto& mission) {
    return std::tuple(!IsReceivable(mission), mission->IsReceivedItem, mission->Id);
  });
  auto existing = scrollView->content->Children().size();
  ShowEntries(*scrollView->content, *barPrefab, selectMissionList_,
              [&](MissionBer& bar, auto& mission, size_t index) {
                bar.SetUp(*mission);
                if (index < existing) return;
                bar.Initialize();
                bar.SetAction(engine::Bound(*this, [this](auto& chosen) { GetMissionItem(chosen); }));
              });
  scrollView->SetHeight(1);
}

engine::Routine<> MissionController::Receive(int64_t id, Category category) {
  Loading busy;
  if (auto reward = co_await MissionApi::GetMissionItem(id)) {
    ShowReceivedItem(*popupParent, *reward);
    PlayCompletedVoice();
  }
  // After a failure too: the server may have given it all the same.
  co_await Reload(category);
}

void MissionController::GetMissionItem(const VORN::MissionInfo& mission) {
  Start(Receive(mission.Id, mission.Category));
}

void MissionController::GetMissionItemAll() { Start(ReceiveAll()); }

engine::Routine<> MissionController::ReceiveAll() {
  Loading busy;
  auto rewards = co_await MissionApi::GetMissionAllItem();
  if (!rewards) co_return co_await Reload(currentMissionCategory_);
  allGetButton->SetInteractable(false);
  AllGetDialogContent::Open(*rewards, false, "報酬",
                            engine::Bound(*this, [this] { Start(Reload(currentMissionCategory_)); }));
  PlayCompletedVoice();
}

engine::Routine<> MissionController::Reload(Category category) {
  Loading busy;
  // Its answer may be older.
  fetchingNewDay_.Stop();
  auto today = ServerClock::Today();
  if (auto lists = co_await MissionApi::GetMissionInfo()) Show(*lists, today, category);
}

engine::Routine<> MissionController::FetchNewDay() {
  constexpr double secondsBetweenTries = 10;
  auto today = ServerClock::Today();
  auto lists = co_await MissionApi::GetMissionInfo(false);
  if (!lists) co_return co_await engine::Seconds(secondsBetweenTries);
  Show(*lists, today, currentMissionCategory_);
}

void MissionController::Show(const VORN::MissionListInfo& lists, int64_t fetchedOn, Category category) {
  fetchedOn_ = fetchedOn;
  missionInfoLists_ = lists;
  // Only entering the scene again switches the button on.
  if (std::ranges::none_of(lists.Missions, IsReceivable)) allGetButton->SetInteractable(false);
  SelectCategoryList(category);
}

void MissionController::PreLoadVoice() { SoundManager::Instance().LoadVoice(Voices, nullptr); }
void MissionController::PlayTransitionVoice() { Say(isCompleted_ ? Praise : Greeting); }
void MissionController::PlayCompletedVoice() { Say(Receipt); }

}
