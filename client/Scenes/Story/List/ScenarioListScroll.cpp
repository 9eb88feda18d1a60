#include "client/Scenes/Story/List/ScenarioListScroll.h"

#include "base/Log.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Ui/ShownEntry.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn::ScenarioList {

void ScenarioListItem::SetDatum(DatumRef datum) {
  datum_ = std::move(datum);
  id = datum_->Id;
  SetTitle(datum_->Title);
  _lock->SetActive(!datum_->IsOpen);
}

void ScenarioListItem::ShowReadImage(bool Isactive) {
  if (ReadImage) ReadImage->Owner().SetActive(Isactive);
}

void ScenarioListGroupItem::SetupSubImage() {
  auto* group = dynamic_cast<ScenarioGroupDatum*>(datum_.get());
  bool hasCard = group && group->Type == ScenarioType::Character && !group->Scenarios.empty();
  _subImage->Owner().SetActive(hasCard);
  if (!hasCard) return;
  _subImage->SetSprite(
      ResourcesLoader::LoadCardIcon(fmt::format("10{}", group->Scenarios[0]->subGroupBanner)));
}

void ScenarioListScroll::Setup(std::vector<DatumRef> itemData) {
  itemData_ = std::move(itemData);
  auto& content = *_scrollRect->content;
  while (content.Children().size() < itemData_.size()) {
    _scrollItem->Copy(&content).Get<ScenarioListItem>()->SetClickEvent(
        [this](auto& datum) { OnClick(datum); });
  }
  for (std::size_t i = 0; i < content.Children().size(); ++i) {
    auto& entry = *content.Child(i);
    entry.SetActive(i < itemData_.size());
    if (i >= itemData_.size()) continue;
    ShownEntry::Set(entry, itemData_[i]);
    auto& item = *entry.Get<ScenarioListItem>();
    item.SetDatum(itemData_[i]);
    item.ShowReadImage(itemData_[i]->IsRead);
    OptionalSettings(item, *itemData_[i]);
  }
}

void ScenarioListGroupScroll::Setup(const Groups& scenarioGroups) {
  ScenarioListScroll::Setup({scenarioGroups.begin(), scenarioGroups.end()});
}

void ScenarioListGroupScroll::OptionalSettings(ScenarioListItem& item, const ScenarioDatumBase& datum) {
  auto* entry = dynamic_cast<ScenarioListGroupItem*>(&item);
  if (!entry) return;
  entry->SetupSubImage();
  auto* group = dynamic_cast<const ScenarioGroupDatum*>(&datum);
  if (!group || group->Type != ScenarioType::Main || group->Scenarios.empty()) return;
  auto& first = *group->Scenarios[0];
  entry->SetTitle(fmt::format("{0}章", first.SubGroup));
  entry->SetOptionText(fmt::format("Chapter {0}", first.SubGroup));
  // A chapter's copies of the stories have no banner.
  if (auto* row = MasterDataCollection::FindScenario(first.Id))
    entry->SetBackground(ResourcesLoader::LoadAdvBanner(std::to_string(row->subGroupBanner)));
}

void ScenarioListGroupInnerScroll::Setup(const ScenarioGroupDatum& datum) {
  if (datum.Scenarios.empty())
    return base::Log::Error(fmt::format("シナリオデータが存在しません => groupId: {0}", datum.Id));
  Setup(datum.Scenarios);
}

void ScenarioListGroupInnerScroll::Setup(const Scenarios& scenarios) {
  if (scenarios.empty()) return base::Log::Error("シナリオデータが存在しません");
  groupedScenarios_.clear();
  for (auto& scenario : scenarios) groupedScenarios_[scenario->SubGroup].push_back(scenario);
  OnClickSubGroup(scenarios[0]->SubGroup);
}

void ScenarioListGroupInnerScroll::OnClickSubGroup(int64_t subGroup) {
  if (auto chapter = groupedScenarios_.find(subGroup); chapter != groupedScenarios_.end())
    ScenarioListScroll::Setup(chapter->second);
}

void ScenarioListGroupInnerScroll::OptionalSettings(ScenarioListItem& item, const ScenarioDatumBase& datum) {
  if (auto* scenario = dynamic_cast<const ScenarioDatum*>(&datum)) item.SetOptionText(scenario->Outline);
}

}
