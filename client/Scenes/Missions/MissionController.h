#pragma once

// The mission scene: the missions in five tabs, one for each category. The server counts their progress and
// grants the rewards; after each press of a button the whole list is fetched again.

#include "client/Api/Home/MissionApi.h"
#include "client/Frame/SceneBase.h"
#include "client/Scenes/Missions/MissionBer.h"
#include "core/Wire/ServerClock.h"
#include "engine/Controls/ScrollView.h"
#include "engine/Controls/Toggle.h"

namespace Vorn {

class MissionController : public SceneBase {
public:
  using Category = VORN::MissionCategory;
  using Missions = VORN::List<VORN::Ref<VORN::MissionInfo>>;

  engine::Handle<MissionBer> barPrefab;
  // In the order of the categories.
  std::vector<engine::Handle<engine::Toggle>> toggles;
  engine::Handle<engine::Label> titleText, timeLimitText;
  engine::Handle<engine::Object> popupParent, emptyText, timeLimitObject;
  engine::Handle<engine::ScrollView> scrollView;
  engine::Handle<engine::Button> allGetButton;
  FIELDS(barPrefab, toggles, titleText, timeLimitText, popupParent, emptyText, timeLimitObject, scrollView,
         allGetButton)

  void ListupPrefetchAsset(const Vorn::BridgeData& bridgeData) override;
  void OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) override;
  void OnStart() override;
  void OnSeenAgain() override { Start(Reload(currentMissionCategory_)); }
  void OnFrame() override;
  void OnDestroyed() override;

  void SetBegunnerMission() { SelectCategoryList(Category::Beginner); }
  void SetDailyMission() { SelectCategoryList(Category::Daily); }
  void SetMonthlyMission() { SelectCategoryList(Category::Monthly); }
  void SetSeasonMission() { SelectCategoryList(Category::Season); }
  void SetEventMission() { SelectCategoryList(Category::Event); }
  void ChacgeToggles();
  void GetMissionItemAll();
  OPERATIONS(SetBegunnerMission, SetDailyMission, SetMonthlyMission, SetSeasonMission, SetEventMission,
             ChacgeToggles, GetMissionItemAll)

  void SelectCategoryList(Category category);
  void GetMissionItem(const VORN::MissionInfo& mission);

private:
  void SetToggleButton();
  void SetMissionList(const Missions& missions);
  engine::Routine<> Receive(int64_t id, Category category);
  engine::Routine<> ReceiveAll();
  engine::Routine<> Reload(Category category);
  engine::Routine<> FetchNewDay();
  void Show(const VORN::MissionListInfo& lists, int64_t fetchedOn, Category category);

  void PreLoadVoice();
  void PlayTransitionVoice();
  void PlayCompletedVoice();

  VORN::MissionListInfo missionInfoLists_;
  // The day of the lists.
  int64_t fetchedOn_ = ServerClock::Today();
  engine::Started<> fetchingNewDay_;
  Category currentMissionCategory_ = Category::Beginner;
  Missions selectMissionList_;
  // Set once the first mission of a shown category is cleared. The guide's greeting depends on it.
  bool isCompleted_ = false;
};

}
