/*
 * Walks through the quest scenes by tapping captions and checks what each one lists, and what is
 * sent when a quest is skipped. The fixture fills the static quest cache before a scene is entered
 * and counts the skips that reach the service. Some tests go from one scene to the next, waiting
 * for each to become current.
 */
#include "client/Api/Quests/Quest.h"
#include "client/Scenes/Quests/QuestController.h"
#include "client/Scenes/Quests/QuestReadyController.h"
#include "tests/client/Screen.h"

namespace Vorn {

using namespace VORN;

struct QuestScreen : Screen {
  void SetUp() override {
    Screen::SetUp();
    local.services.On(IQuestService::SkipQuestAsync, [this](auto&, int64_t id, int32_t count) {
      skippedQuest = id, skippedCount += count, ++skips;
      return Ref<UserPropertyInfo>(UserPropertyInfo{});
    });
    Quest::SetQuestInfos({UserQuestInfo{4, 2}, UserQuestInfo{1, 1}, UserQuestInfo{5, 2}});
  }
  // These scenes have no SceneBase that would tell of their start.
  void Enter(const std::string& sceneName) {
    Login();
    engine::Scenes::Load(sceneName);
    Await(sceneName);
  }
  void Await(const std::string& sceneName) {
    RunUntil([&] { return engine::Scenes::Current() == sceneName; });
    Run(0.2);
    Settle();
  }

  std::atomic<int64_t> skippedQuest = 0, skippedCount = 0, skips = 0;
};

TEST_F(QuestScreen, ListsEachGroupOnceAndSkipsTheChosenQuest) {
  Enter("QuestGroup");
  // The three cached quests make two groups, so there is no third button to tap.
  EXPECT_THROW(TapCaption("選択", 3), std::exception);
  TapCaption("選択", 1);
  Await("QuestSelect");
  EXPECT_TRUE(Says("自販機の笑い声"));
  EXPECT_FALSE(Says("はじめての見回り"));
  Shoot("quests");
  for (bool counts : {false, true}) {
    TapCaption("詳細", 2);
    Shoot("quest-detail");
    TapCaption("クリアする");
    // Takes the count down to 0. The first round confirms that and must send nothing. The second
    // goes on with three up and one down, which makes 2, the count that the service has to
    // receive.
    TapObject("Minus");
    if (counts) {
      for (auto* button : {"Plus", "Plus", "Plus", "Minus"}) TapObject(button);
      EXPECT_TRUE(Says("6")) << "what the server charges for two clears";
      Shoot("skip");
    }
    TapCaption("クリアする");
  }
  RunUntil([] { return Says("クエストクリア"); });
  Settle();
  Shoot("skipped");
  EXPECT_EQ(skips, 1) << "a count of 0 sends nothing";
  EXPECT_EQ(skippedQuest, 5);
  EXPECT_EQ(skippedCount, 2);
}

TEST_F(QuestScreen, AnEmptyCacheListsNoGroup) {
  Quest::SetQuestInfos(nullptr);
  Enter("QuestGroup");
  EXPECT_TRUE(Says("クエストがありません"));
}

TEST_F(QuestScreen, TheArrowsMoveByOneDeck) {
  // Set before entering, since the scene gets no other word of which quest was chosen.
  Quest::selectQuestID = 1;
  Enter("QuestReady");
  auto& decks = *engine::Loop::FindFirst<QuestReadyController>()->scrollRect;
  // Left on the first deck stays at 0 and doesn't wrap round. After that each tap moves by 0.25.
  for (auto [arrow, place] : {std::pair{"Left", 0.0}, {"Right", 0.25}, {"Right", 0.5}, {"Left", 0.25}}) {
    TapObject(arrow);
    EXPECT_NEAR(decks.Position().x, place, 0.001);
  }
}

TEST_F(QuestScreen, StoriesSlideInAndOnlyAFullyClearedOneCanBeSkipped) {
  Enter("Quest");
  Shoot("kinds");
  TapCaption("EventQuest");
  Shoot("chapters");
  TapCaption("あらすじ", 2);
  EXPECT_EQ(Title(), "これまでのあらすじ");
  TapCaption("OK");
  auto& slide = *engine::Loop::FindFirst<QuestDetail>()->moveObject;
  // Where the panel rests before it slides. The way back has to end exactly here.
  float atRest = slide.LocalPosition().x;
  TapCaption("1章：はじまりのなんたら");
  EXPECT_FLOAT_EQ(slide.LocalPosition().x, atRest - 1113);
  Shoot("stories");
  // One story has the button, so asking for a second must throw.
  EXPECT_THROW(TapCaption("スキップ", 2), std::exception);
  TapCaption("スキップ");
  TapObject("Plus");
  TapCaption("クリアする");
  EXPECT_EQ(skips, 0);
  TapCaption("戻る");
  EXPECT_FLOAT_EQ(slide.LocalPosition().x, atRest);
  TapCaption("2章：終わる世界");
  EXPECT_TRUE(Says("消費スタミナ 12"));
  EXPECT_FALSE(Says("消費スタミナ 10"));
  EXPECT_FALSE(Says("スキップ"));
  // The first step back closes the stories, the second returns to the kinds of quests.
  TapCaption("戻る");
  TapCaption("戻る");
  EXPECT_TRUE(Says("MainQuest"));
}

}
