#pragma once

// The scene "ScenarioList", the story menu. It has three levels: the list of types, a type's panel with its
// chapters, and a chapter's stories. A story comes back to it under a held fade, which ends when the story's
// chapter is open again.

#include <set>

#include "client/Frame/SceneBase.h"
#include "client/Scenes/Story/List/ScenarioListContent.h"
#include "client/Scenes/Story/List/ScenarioTypeList.h"
#include "engine/Controls/Button.h"

namespace Vorn {

class Header;
class Footer;

class ScenarioListSceneController : public SceneBase {
public:
  using ScenarioType = ScenarioList::ScenarioType;

  void ListupPrefetchAsset(const Vorn::BridgeData& bridgeData) override;
  void OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) override;
  void OnStart() override;
  void OnGained() override;
  void WebApiFailedDialogCloseAction() override;
  void OnDestroyed() override;

  void OnClickType(const ScenarioList::GroupRef& datum);
  void OnClickBack();
  OPERATIONS(OnClickBack)

  bool IsInnerItemActive() const;
  // The groups of a type, and the chapters of a group, in the order of the tables.
  static ScenarioList::Groups ConvertScenarioData(ScenarioType type);
  static ScenarioList::Groups
  ConvertScenarioSubGroupData(const ScenarioList::ScenarioGroupDatum& scenarioGroup);

  engine::Handle<Header> _header;
  engine::Handle<Footer> _footer;
  engine::Handle<ScenarioList::ScenarioTypeListContent> _scenarioTypeListContent;
  // For Main, Character and SkinStory.
  std::vector<engine::Handle<ScenarioList::ScenarioListContent>> _scenarioListContents;
  engine::Handle<engine::Object> _backButton;
  engine::Handle<engine::Button> switchActivateButton, backScenarioTypeButton;
  // Of the list of types.
  engine::Handle<engine::Label> heading;
  FIELDS(_header, _footer, _scenarioTypeListContent, _scenarioListContents, _backButton, switchActivateButton,
         backScenarioTypeButton, heading)

private:
  void SetupType(ScenarioType type, ScenarioList::ScenarioListContent& content);
  void OpenScenarioType(ScenarioType type, const ScenarioList::ScenarioGroupDatum& datum);
  void OpenGroupSetting();
  // Between the main story's entries and the two memories.
  void SwitchEntries(bool toMemories);
  // False when there is nothing to reopen.
  bool Reopen(const ScenarioList::ScenarioDatum& scenario);
  void PlaySeVoice();

  std::optional<ScenarioList::ScenarioDatum> readScenario_;
  ScenarioType currentScenarioType_ = ScenarioType::Main;
  std::map<ScenarioType, engine::Handle<ScenarioList::ScenarioListContent>> scenarioListContentDic_;
  // The types whose panel has its background.
  std::set<ScenarioType> isConfiguredSpritesTable_;
  VoiceLines voices_;
};

}
