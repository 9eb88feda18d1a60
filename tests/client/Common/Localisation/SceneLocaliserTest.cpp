/*
 * Checks which labels get a caption from the language and under which name it is looked up: that
 * of the scene, or that of a single tree. Speak writes a small language file to a temporary data
 * folder and loads it, then a localiser runs over trees built from one template. The language and
 * the data folder are shared state, and TearDown resets both.
 */
#include "client/Common/Localisation/SceneLocaliser.h"

#include "base/Home.h"
#include "client/Common/Localisation/LocaleCustomiser.h"
#include "client/Common/Localisation/ZelkText.h"
#include "client/Frame/Modules.h"
#include "core/Tools/Assets/DataFolder.h"
#include "core/Tools/Localisation/LocaleManager.h"
#include "engine/Core/Scenes.h"
#include "engine/Files/Template.h"
#include "tests/base/TestFolder.h"
#include "tests/client/Ui/UiScreen.h"

namespace Vorn {
namespace {

using testing::ElementsAre;
using ﾛｹﾞーﾙ::L;

// Plain and Target are to be translated. Other has an entry as well, but its ZelkText lacks the
// mark that Target has, and Unnamed has no entry, so both keep 元. The second customiser, in
// Hidden, is there to show that it makes no call of its own when a tree is done from the top.
constexpr std::string_view Screen = R"(
Shop
  + ロゲールカスタマイザー calls=Fit
  + Fitter
  Plain
    + Label text=元
  Hidden off
    + ロゲールカスタマイザー calls=Fit
    Target
      + ZelkText text=元 ローカライズ対象=true
  Other
    + ZelkText text=元
  Unnamed
    + Label text=元
)";

// In the order of the tree, hidden labels included, so Target comes second.
std::vector<std::string> Texts(const engine::Object& tree) {
  std::vector<std::string> texts;
  for (auto* label : tree.GetAllBelow<engine::Label>(true)) texts.push_back(label->GetText());
  return texts;
}

struct Fitter : engine::Component {
  // Keeps the caption as it is at the moment of the call, which tells whether Fit ran before or
  // after the translation.
  void Fit() { seen.push_back(Texts(Owner()).front()); }
  OPERATIONS(Fit)
  std::vector<std::string> seen;
};

struct Localising : UiScreen {
  void SetUp() override {
    UiScreen::SetUp();
    RegisterModules();
    // The template names Fitter, so it must be known before Build.
    engine::RegisterComponent<Fitter>("Fitter");
    DataFolder::Set(folder / "data");
  }
  void TearDown() override {
    L::Terminate();
    DataFolder::Set(dataFolder);
    UiScreen::TearDown();
  }

  // A language with captions for three of the labels, under that name of a scene or tree.
  void Speak(const std::string& name) {
    std::string entries;
    // For the name Shop and the label Plain, the tag is Shop#Text#Plain and the caption Plain!.
    for (std::string object : {"Plain", "Target", "Other"}) {
      entries += "<ThirdEnergy Tag='" + name + "#Text#" + object + "'><Initializer/><Stabilizer>" + object +
                 "!</Stabilizer></ThirdEnergy>";
    }
    base::ReplaceFile(L::LocaleFolder() / "trans.localized/ui.xml",
                      "<Locale><Group Name='System.UI'>" + entries + "</Group></Locale>");
    // Each call replaces the file and loads again, so only the name given last is known.
    L::Initialize(true);
  }
  static engine::Object& Build() {
    return engine::Template(Screen, "Screen", engine::Bundle::BuiltIn()).Build();
  }

  TestFolder folder;
  // Read when the fixture is made, before SetUp points the folder elsewhere.
  std::filesystem::path dataFolder = DataFolder::Path();
};

TEST_F(Localising, ASceneGetsItsCaptionsTreeByTree) {
  auto load = engine::Scenes::Load("Market");
  while (!load->IsDone()) engine::Loop::RunFrame();
  auto &first = Build(), &second = Build(), &lasting = Build();
  // This tree no longer belongs to the scene, so the scene's captions must pass it by.
  lasting.KeepOverScenes();
  int told = 0;
  second.Get<ロゲールカスタマイザー>()->OnChangeLocale.Add([&] { ++told; });

  SceneLocaliser::このシーンをローカライズせよ();
  Speak("Shop");
  SceneLocaliser::このシーンをローカライズせよ();
  EXPECT_EQ(Texts(first).front(), "元") << "without a language, and with one that doesn't know the scene";
  EXPECT_EQ(told, 0);

  Speak("Market");
  SceneLocaliser::このシーンをローカライズせよ();
  EXPECT_THAT(Texts(first), ElementsAre("Plain!", "Target!", "元", "元"));
  EXPECT_EQ(Texts(second), Texts(first));
  EXPECT_EQ(Texts(lasting).front(), "元");
  EXPECT_EQ(told, 1);
  EXPECT_THAT(first.Get<Fitter>()->seen, ElementsAre("Plain!")) << "the topmost one only, and afterwards";
}

TEST_F(Localising, ATreeIsFoundByItsName) {
  struct Case {
    std::string known, name;
    bool strip, isFound;
  };
  // Only a "(Clone)" right behind the name is taken off, and only if strip is set. With a blank
  // before it, the name doesn't become Shop, and other brackets, as in (a)(b), must stay.
  for (auto& [known, name, strip, isFound] : std::vector<Case>{{"Shop", "Shop", false, true},
                                                               {"Shop", "Shop(Clone)", true, true},
                                                               {"Shop", "Shop(Clone)", false, false},
                                                               {"Shop", "Shop (Clone)", true, false},
                                                               {"(a)(b)", "(a)(b)", true, true}}) {
    Speak(known);
    auto& tree = Build().Copy();
    tree.SetName(name);
    SceneLocaliser::ｵﾌﾞｾﾞｸﾄをﾛーｶﾗｲｽﾞするﾏﾝ(tree, strip);
    // Target lies in a hidden branch, so the search must include hidden objects; otherwise it
    // would find Other.
    EXPECT_EQ(tree.GetBelow<ZelkText>(true)->Caption(), isFound ? "Target!" : "元") << name;
  }
}

}
}
