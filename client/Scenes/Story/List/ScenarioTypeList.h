#pragma once

// The story menu's first list: the parts of the main story, and the two hidden entries for the stories of
// characters and of skins.

#include "client/Scenes/Story/ScenarioDatum.h"
#include "engine/Controls/ScrollView.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Vorn::ScenarioList {

using GroupClickEvent = std::function<void(const GroupRef&)>;
// The id of the banner and of the background for groups without their own.
inline constexpr int64_t nullPatternId = 10;
inline constexpr const char *CharacterStoriesTitle = "死の記憶", *MemoriesSubTitle = "Memory of Death";

class ScenarioTypeListItem : public engine::Component {
public:
  void OnClick() { onClickEvent_(datum_); }
  OPERATIONS(OnClick)

  void Setup(GroupRef datum);
  void SetTitle(const std::string& title) { _title->SetText(title); }
  void SetSubTitle(const std::string& subTitle) { _subTitle->SetText(subTitle); }
  void SetClickEvent(GroupClickEvent action) { onClickEvent_ = std::move(action); }

  engine::Handle<engine::Image> _bg;
  engine::Handle<engine::Label> _title, _subTitle;
  FIELDS(_bg, _title, _subTitle)

private:
  GroupRef datum_;
  GroupClickEvent onClickEvent_ = [](auto&) {};
};

class ScenarioTypeListContent : public engine::Component {
public:
  void OnClickItem(const GroupRef& datum) { onClickEvent_(datum); }

  void SetupMainScenarioGroups(const Groups& scenarioGroups);
  // Both need at least one group.
  void SetupCharacterScenaro(const Groups& scenarioGroups);
  void SetupSkinScenario(const Groups& scenarioGroups);
  void SetClickEvent(GroupClickEvent action) { onClickEvent_ = std::move(action); }
  const std::vector<engine::Handle<ScenarioTypeListItem>>& scrollItemInstances() const {
    return scrollItemInstances_;
  }

  // Its content begins with the characters' entry and `_scrollItem`, which is copied.
  engine::Handle<engine::ScrollView> _scroll;
  engine::Handle<ScenarioTypeListItem> _scrollItem;
  FIELDS(_scroll, _scrollItem)

private:
  engine::Object& NewEntry() { return _scrollItem->Owner().Copy(_scroll->content.Get()); }
  ScenarioTypeListItem& Manage(engine::Object& entry, const GroupRef& group, bool isShown);

  std::vector<engine::Handle<ScenarioTypeListItem>> scrollItemInstances_;
  GroupClickEvent onClickEvent_ = [](auto&) {};
};

}
