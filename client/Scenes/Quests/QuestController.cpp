#include "client/Scenes/Quests/QuestController.h"

#include "client/Scenes/Quests/QuestDialogs.h"
#include "client/Scenes/Quests/QuestSelectController.h"
#include "client/Ui/AddCopy.h"

namespace Vorn {

using engine::Object;

namespace {

// From the chapters to the stories in the scene's template.
constexpr float SlideWay = 1113;

std::vector<QuestListData> SampleLists() {
  return {{1, "MainQuest"}, {2, "EventQuest"}, {3, "MaterialQuest1"}, {4, "MaterialQuest2"}};
}

std::vector<QuestChapterData> SampleChapters() {
  return {{1, "1章：はじまりのなんたら", Repeated("あらすじ", 13)},
          {2, "2章：終わる世界", Repeated("あらすじ", 11)}};
}

std::vector<QuestStoryData> SampleStories() {
  return {{1, 1, "1話", 10, true, true, true},
          {1, 1, "2話", 10, false, true, true},
          {1, 1, "3話", 10},
          {1, 2, "1話", 12},
          {1, 2, "2話", 12},
          {1, 2, "3話", 12}};
}

}

void ChapterButton::SetData(const QuestChapterData& chapter, std::function<void()> onClick) {
  titleText->SetText(chapter.title);
  chapterButton->clicked.Add(Life(), std::move(onClick));
  arasujiButton->clicked.Add(Life(), [text = chapter.arasuji] {
    DialogManager::Instance()->OpenMessage("これまでのあらすじ", text);
  });
}

void StoryButton::SetData(const QuestStoryData& story) {
  auto star = [](bool isCleared) { return isCleared ? "★" : "☆"; };
  titleText->SetText(story.title);
  staminaText->SetText("消費スタミナ " + std::to_string(story.stamina));
  subMission1Text->SetText(star(story.subMission1));
  subMission2Text->SetText(star(story.subMission2));
  subMission3Text->SetText(star(story.subMission3));
  skipButton->Owner().SetActive(story.subMission1 && story.subMission2 && story.subMission3);
  skipButton->clicked.Add(Life(), [this] { OnClickSkip(); });
}

void StoryButton::OnClickSkip() {
  QuestSkipLayout::OpenDialog("Prefab/Quest/QuestDetail/QuestSkipLayout", nullptr);
}

void QuestListCreate::OnStarted() {
  for (auto& entry : SampleLists()) {
    Object& button = AddCopy(*buttonTemplate, *content);
    button.GetBelow<engine::Label>(true)->SetText(entry.title);
    button.Get<engine::Button>()->clicked.Add(
        Life(), [this] { Owner().Get<QuestController>()->OnClickQuestListButton(); });
  }
}

void QuestDetail::OnStarted() {
  for (auto& chapter : SampleChapters()) {
    Object& button = AddCopy(*chapterTemplate, *chapterContent);
    button.Get<ChapterButton>()->SetData(chapter, [this, id = chapter.id] { OnClickChapter(id); });
    chapterButtons_.emplace_back(button);
  }
}

void QuestDetail::OnClickChapter(int32_t id) {
  for (auto& button : std::exchange(storyButtons_, {})) button->Destroy();
  Owner().Get<QuestController>()->SetStep(QuestController::Step::QuestStory);
  for (auto& story : SampleStories()) {
    if (story.chapter_id != id) continue;
    Object& button = AddCopy(*storyTemplate, *storyContent);
    button.Get<StoryButton>()->SetData(story);
    storyButtons_.emplace_back(button);
  }
  Slide(-SlideWay);
}

void QuestDetail::OnClickBack() { Slide(SlideWay); }

void QuestDetail::Slide(float way) {
  auto place = moveObject->LocalPosition();
  moveObject->SetLocalPosition({place.x + way, place.y, 0});
}

void QuestController::OnClickQuestListButton() {
  ShowDetail(true);
  SetStep(Step::QuestChapter);
}

void QuestController::OnClickBack() {
  if (currentStep == Step::QuestStory) {
    detail_->OnClickBack();
    SetStep(Step::QuestChapter);
  } else if (currentStep == Step::QuestChapter) {
    ShowDetail(false);
    SetStep(Step::QuestList);
  }
}

void QuestController::ShowDetail(bool isShown) {
  listObject->SetActive(!isShown);
  detailObject->SetActive(isShown);
}

}
