#include <gmock/gmock.h>

#include "base/Home.h"
#include "client/Frame/SceneManager.h"
#include "client/Scenes/Story/Developer/CharacterArtwork.h"
#include "client/Scenes/Story/Developer/SampleStoryController.h"
#include "client/Scenes/Story/Player/AdvSceneController.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Instantiate.h"
#include "core/Shared/Services/ScenarioService.h"
#include "tests/client/Screen.h"

namespace Vorn::Adv {
namespace {

using engine::Colour;

struct Story : Screen {
  engine::Handle<AdvSceneController> scene;

  void Play(const std::string& name, Vorn::BridgeData record = {}) {
    AdvSceneController::TargetAdvName = name;
    Load("Adv", std::move(record));
    scene = engine::Loop::FindFirst<AdvSceneController>();
  }
  std::size_t Boxes() const { return scene->textBoxParent->Children().size(); }
  TextBoxBase& Box() const { return *scene->CurrentTextBox(); }
  static void TapStage() { TapObject("Stage"); }
  // Taps, without a finger, until so many messages have come.
  void ReadUpTo(std::size_t count) {
    RunUntil([&] { return Boxes() >= count || (scene->OnClick(), false); });
  }
  static void WaitForList() {
    RunUntil([] { return engine::Scenes::Current() == "ScenarioList" && !SceneManager::IsCovered(); });
  }
};

TEST_F(Story, ATapFinishesTheTypingAndTheNextAdvances) {
  Play("main-01-01");
  ASSERT_EQ(Boxes(), 1u);
  EXPECT_FALSE(Box().isAlreadyRead());
  TapStage();
  EXPECT_EQ(Boxes(), 1u);
  EXPECT_TRUE(Says("幸運です！") && Box().tapObject->IsActive());
  auto& first = Box();
  TapStage();
  EXPECT_EQ(Boxes(), 2u);
  EXPECT_FALSE(first.tapObject->IsActive());

  // The skip dialog holds the typing.
  TapObject("Skip");
  auto typed = Box().content->GetText();
  Run(1);
  EXPECT_EQ(Box().content->GetText(), typed);
  TapCaption("キャンセル");
  RunUntil([&] { return Box().tapObject->IsActive(); });
  EXPECT_TRUE(Says("本日から第三夜警隊の"));
}

TEST_F(Story, AMessageHoldsTheAutomaticMode) {
  Play("main-01-01");
  TapObject("Auto");
  DialogManager::Instance()->OpenMessage("情報", "回線が切れました。");
  Run(8);
  EXPECT_EQ(Boxes(), 1u);
  DialogManager::Instance()->AllClose();
  RunUntil([this] { return Boxes() == 2; });
}

TEST_F(Story, ADragAndATapWhileScrolledBackOnlyScroll) {
  Play("main-01-01");
  ReadUpTo(5);
  TapStage();
  auto& log = *scene->textBoxScrollRect;
  // A finger that drags is no tap.
  Swipe(engine::Sight::Place(log.Owner())->Centre(), 100);
  log.SetHeight(0.3f);
  Run(0.2);
  ASSERT_LT(log.Position().y, 0.9f);
  TapStage();
  Run(0.3);
  EXPECT_NEAR(log.Position().y, 1, 0.01);
  EXPECT_EQ(Boxes(), 5u);
  TapStage();
  EXPECT_EQ(Boxes(), 6u);
}

TEST_F(Story, AWaitIgnoresTapsAndTheAutomaticModeLingersASecond) {
  Play("main-01-01");
  TapStage();
  scene->SetWaitFromCommand(2);
  TapStage(), TapStage();
  EXPECT_EQ(Boxes(), 1u);
  // The skip dialog holds the wait.
  TapObject("Skip");
  Run(3);
  TapCaption("キャンセル");
  EXPECT_EQ(Boxes(), 1u);
  Run(2);
  EXPECT_EQ(Boxes(), 2u);

  TapObject("Auto");
  RunUntil([&] { return Box().isAlreadyRead(); });
  Run(0.9);
  EXPECT_EQ(Boxes(), 2u);
  Run(0.3);
  EXPECT_EQ(Boxes(), 3u);
}

TEST_F(Story, EveryStoryRunsToItsEndAndIsReportedOnce) {
  std::vector<int64_t> reported, all;
  local.services.On(VORN::IScenarioService::ReadScenario, [&](auto&, int64_t id) { reported.push_back(id); });
  for (auto& row : MasterDataCollection::scenarioMaster.All()) {
    // As a skin's story, after which the list opens no chapter.
    Play(row.scenarioAsset, ScenarioList::ScenarioDatum(row, ScenarioList::ScenarioType::SkinStory));
    all.push_back(row.id);
    for (std::size_t count : {12, 25, 40}) {
      ReadUpTo(count);
      Box().OnFinishedReading(true);
      Settle();
      Shoot(fmt::format("{}-{}", row.scenarioAsset, count));
    }
    RunUntil([&] { return !scene.Lives() || (scene->OnClick(), false); });
    WaitForList();
  }
  EXPECT_EQ(reported, all);
}

TEST_F(Story, WithoutScriptAndRecordSkipStillLeadsToTheList) {
  Play("no-such-story");
  TapStage();
  TapObject("Auto");
  EXPECT_EQ(Boxes(), 0u);
  TapObject("Skip");
  Settle();
  TapCaption("スキップ");
  WaitForList();
  EXPECT_TRUE(Says("第一部"));
}

TEST_F(Story, CharactersTakeSeatsAndTintsAndMove) {
  Play("main-01-01");
  auto colourOf = [&](const char* id) { return scene->FindCharacter(id)->images[3]->GetColour(); };
  scene->AddCharacter("ren", "card", "", 0);
  EXPECT_THROW(scene->AddCharacter("ren", "card", "01", 1), std::invalid_argument);
  EXPECT_TRUE(scene->FindCharacter("guide"));
  scene->SpeakerSet("ren");
  Run(0.3);
  EXPECT_EQ(colourOf("ren"), Colour());
  EXPECT_EQ(colourOf("guide"), (Colour{0.5f, 0.5f, 0.5f, 1}));
  // Ren stays behind his neighbour, whose face his scarf would hide.
  EXPECT_EQ(scene->characterPosition[0]->SiblingIndex(), 0u);

  // A removal frees seat and shake: Ren isn't taken from his new place, and can shake again.
  scene->SwitchShakeCharacter("ren", true, 20);
  scene->RemoveCharacter("ren");
  scene->AddCharacter("ren", "card", "joy", 2);
  scene->AddCharacter("shion", "cane", "01", 5);
  ASSERT_TRUE(scene->FindCharacter("ren"));
  auto& ren = scene->FindCharacter("ren")->Owner();
  scene->MoveCharacter("ren", 100, 0, 1, "InQuad");
  Run(0.5);
  EXPECT_NEAR(ren.LocalPosition().x, 25, 5);
  EXPECT_EQ(scene->characterPosition[0]->Children().size(), 1u);
  Run(0.6);
  scene->SwitchShakeCharacter("ren", true, 20);
  Run(0.25);
  scene->SwitchShakeCharacter("ren", true, 20);
  EXPECT_NE(ren.LocalPosition(), engine::Vec3(100, 0, 0));
  scene->SwitchShakeCharacter("ren", false, 0);
  Run(0.25);
  EXPECT_EQ(ren.LocalPosition(), engine::Vec3(100, 0, 0));

  scene->FadeIn(0.2f, "red");
  Run(0.3);
  EXPECT_EQ(scene->fadeImage->GetColour(), (Colour{1, 0, 0, 1}));
  scene->FadeOut(0.2f, IStage::NoColor);
  Run(0.3);
  EXPECT_EQ(scene->fadeImage->GetColour(), (Colour{1, 0, 0, 0}));
}

TEST_F(Story, TheSampleRunsOnlyAssignments) {
  auto start = [] {
    auto& sample = Instantiate<SampleStoryController>("scenes/SampleStory");
    Run(0.1);
    return sample.Runner();
  };
  EXPECT_FALSE(start());
  base::ReplaceFile(base::Home::Path("ADV/Samples/text.txt"), "Message\ta\tb");
  EXPECT_FALSE(start());
  base::ReplaceFile(base::Home::Path("ADV/Samples/text.txt"), "%a\t1\r\n%b\t2");
  auto* runner = start();
  ASSERT_TRUE(runner);
  EXPECT_EQ(runner->State, Y4::RunnerState::Complete);
  EXPECT_EQ(runner->Variables().Get("b"), "2");
}

TEST_F(Story, AMeshShowsTheChosenSprite) {
  auto& object = engine::Object::Create("Speaker");
  auto& mesh = object.Add<engine::WorldMesh>();
  mesh.Edit().AddQuad({{0, 0}, {1, 1}}, {});
  auto& character = object.Add<ScenarioCharacterMesh>();
  for (auto name : {"icon-skip", "icon-lock"})
    character.AddSprite(engine::Bundle::BuiltIn().FindSprite(name));
  auto shows = [&](std::size_t index) {
    Run(0.1);
    return mesh.GetMesh().Bounds().uv.Centre() == character._sprites[index]->Uv().Centre();
  };
  EXPECT_TRUE(shows(0));
  character.SetSpriteIndex(1), character.SetSpriteIndex(1);
  EXPECT_TRUE(shows(0));
  character.ForceUpdate = true;
  EXPECT_TRUE(shows(1));
}

TEST(CharacterCutting, WritesItsSettings) {
  ScenarioCharacterAssetGenerator settings{.BaseTexture = "ren", .DiffRect = {1, 2, 3, 4}};
  auto text = settings.ToJson();
  EXPECT_EQ(std::ranges::count(text, '\n'), 15);
  for (auto* part :
       {"{\n    \"BaseTexture\":\"ren\",\n    \"DefaultScale\":{\"x\":100,\"y\":100,\"z\":1\n    },\n",
        "\"DiffRect\": [1, 2, 3, 4],", "\"CustomPivot\": [0.5 ,0.5],"})
    EXPECT_THAT(text, testing::HasSubstr(part));
}

}
}
