#pragma once

// The two lists of a type's panel, chapters or characters and the stories of one, and their entries.

#include "client/Scenes/Story/ScenarioDatum.h"
#include "engine/Controls/ScrollView.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Vorn::ScenarioList {

using ClickEvent = std::function<void(const DatumRef&)>;

class ScenarioListItem : public engine::Component {
public:
  void OnClick() { onClickEvent_(DatumRef(datum_)); }
  OPERATIONS(OnClick)

  void SetDatum(DatumRef datum);
  void ShowReadImage(bool Isactive);
  void SetTitle(const std::string& title) { _title->SetText(title); }
  void SetOptionText(const std::string& text) { _optionText->SetText(text); }
  void SetClickEvent(ClickEvent action) { onClickEvent_ = std::move(action); }
  bool IsLock() const { return _lock->ActiveSelf(); }

  int64_t id = 0;
  engine::Handle<engine::Label> _title, _optionText;
  engine::Handle<engine::Object> _lock;
  // May be absent.
  engine::Handle<engine::Image> ReadImage;
  FIELDS(_title, _optionText, _lock, ReadImage)

protected:
  DatumRef datum_;

private:
  ClickEvent onClickEvent_ = [](auto&) {};
};

class ScenarioListGroupItem : public ScenarioListItem {
public:
  // A character's group shows a card.
  void SetupSubImage();
  void SetBackground(std::shared_ptr<engine::Sprite> sprite) { _bg->SetSprite(std::move(sprite)); }

  engine::Handle<engine::Image> _bg, _subImage;
  BASE(ScenarioListItem)
  FIELDS(_bg, _subImage)
};

class ScenarioListScroll : public engine::Component {
public:
  // Entries that are left over are hidden, and kept for later.
  void Setup(std::vector<DatumRef> itemData);
  void OnClick(const DatumRef& datum) { onClickEvent_(datum); }
  void SetClickEvent(ClickEvent action, int32_t /*index*/ = 0) { onClickEvent_ = std::move(action); }
  engine::ScrollView& ScenarioScrollRect() const { return *_scrollRect; }

  engine::Handle<engine::ScrollView> _scrollRect;
  // A hidden entry outside of the scroll's content, which is copied.
  engine::Handle<engine::Object> _scrollItem;
  FIELDS(_scrollRect, _scrollItem)

protected:
  virtual void OptionalSettings(ScenarioListItem&, const ScenarioDatumBase&) {}

private:
  std::vector<DatumRef> itemData_;
  ClickEvent onClickEvent_ = [](auto&) {};
};

class ScenarioListGroupScroll : public ScenarioListScroll {
public:
  void Setup(const Groups& scenarioGroups);
  BASE(ScenarioListScroll)

protected:
  void OptionalSettings(ScenarioListItem& item, const ScenarioDatumBase& datum) override;
};

class ScenarioListGroupInnerScroll : public ScenarioListScroll {
public:
  using Scenarios = std::vector<std::shared_ptr<ScenarioDatum>>;

  void Initialize() {}
  // Both show the first chapter.
  void Setup(const ScenarioGroupDatum& datum);
  void Setup(const Scenarios& scenarios);
  void OnClickSubGroup(int64_t subGroup);
  BASE(ScenarioListScroll)

protected:
  void OptionalSettings(ScenarioListItem& item, const ScenarioDatumBase& datum) override;

private:
  // By chapter.
  std::map<int64_t, std::vector<DatumRef>> groupedScenarios_;
};

}
