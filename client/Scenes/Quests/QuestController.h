#pragma once

// The scene "Quest", a prototype of the story quests on built-in sample data: a list of kinds, then the
// chapters, then a chapter's stories, which slide in from the right. Its three components stand on one
// object. No control of the game leads here.

#include "engine/Controls/Button.h"
#include "engine/Ui/Label.h"

namespace Vorn {

struct QuestListData {
  int32_t id = 0;
  std::string title;
};

struct QuestChapterData {
  int32_t id = 0;
  std::string title;
  // The synopsis.
  std::string arasuji;
};

struct QuestStoryData {
  int32_t id = 0, chapter_id = 0;
  std::string title;
  int32_t stamina = 0;
  // Whether each is cleared.
  bool subMission1 = false, subMission2 = false, subMission3 = false;
};

class ChapterButton : public engine::Component {
public:
  engine::Handle<engine::Button> chapterButton, arasujiButton;
  engine::Handle<engine::Label> titleText;
  FIELDS(chapterButton, arasujiButton, titleText)

  void SetData(const QuestChapterData& chapter, std::function<void()> onClick);
};

class StoryButton : public engine::Component {
public:
  engine::Handle<engine::Label> titleText, staminaText, subMission1Text, subMission2Text, subMission3Text;
  engine::Handle<engine::Button> skipButton;
  FIELDS(titleText, staminaText, subMission1Text, subMission2Text, subMission3Text, skipButton)

  void SetData(const QuestStoryData& story);
  void OnClickSkip();
};

class QuestListCreate : public engine::Component {
public:
  engine::Handle<engine::Object> buttonTemplate, content;
  FIELDS(buttonTemplate, content)

  void OnStarted() override;
};

class QuestDetail : public engine::Component {
public:
  // Holds the chapters and, one slide to their right, the stories.
  engine::Handle<engine::Object> moveObject;
  engine::Handle<engine::Object> chapterTemplate, chapterContent, storyTemplate, storyContent;
  FIELDS(moveObject, chapterTemplate, chapterContent, storyTemplate, storyContent)

  void OnClickChapter(int32_t id);
  void OnClickBack();

  void OnStarted() override;

private:
  void Slide(float way);

  std::vector<engine::Handle<engine::Object>> chapterButtons_, storyButtons_;
};

class QuestController : public engine::Component {
public:
  enum class Step { QuestList, QuestChapter, QuestStory };

  engine::Handle<engine::Object> listObject, detailObject;
  FIELDS(listObject, detailObject)

  void OnClickQuestListButton();
  void OnClickBack();
  OPERATIONS(OnClickBack)
  void SetStep(Step step) { currentStep = step; }

  void OnStarted() override { detail_ = Owner().Get<QuestDetail>(); }

private:
  void ShowDetail(bool isShown);

  Step currentStep = Step::QuestList;
  engine::Handle<QuestDetail> detail_;
};

}
