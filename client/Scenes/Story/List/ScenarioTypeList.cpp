#include "client/Scenes/Story/List/ScenarioTypeList.h"

#include "client/Loader/ResourcesLoader.h"

namespace Vorn::ScenarioList {

void ScenarioTypeListItem::Setup(GroupRef datum) {
  datum_ = std::move(datum);
  SetTitle(datum_->Title);
  SetSubTitle(datum_->SubTitle);
  auto banner = ResourcesLoader::LoadAdvBanner(std::to_string(datum_->Id));
  _bg->SetSprite(banner ? banner : ResourcesLoader::LoadAdvBanner(std::to_string(nullPatternId)));
}

ScenarioTypeListItem& ScenarioTypeListContent::Manage(engine::Object& entry, const GroupRef& group,
                                                      bool isShown) {
  auto& item = *entry.Get<ScenarioTypeListItem>();
  item.SetClickEvent([this](auto& datum) { OnClickItem(datum); });
  item.Setup(group);
  entry.SetActive(isShown);
  scrollItemInstances_.emplace_back(&item);
  return item;
}

void ScenarioTypeListContent::SetupMainScenarioGroups(const Groups& scenarioGroups) {
  for (auto& group : scenarioGroups) Manage(NewEntry(), group, true);
}

void ScenarioTypeListContent::SetupCharacterScenaro(const Groups& scenarioGroups) {
  auto& item = Manage(*_scroll->content->Children().at(0), scenarioGroups.at(0), false);
  item.SetTitle(CharacterStoriesTitle);
  item.SetSubTitle(MemoriesSubTitle);
}

void ScenarioTypeListContent::SetupSkinScenario(const Groups& scenarioGroups) {
  auto& item = Manage(NewEntry(), scenarioGroups.at(0), false);
  item.SetTitle("スキンの記憶");
  item.SetSubTitle(MemoriesSubTitle);
}

}
