#include <gmock/gmock.h>

#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"
#include "engine/Ui/MeshEffect.h"
#include "tests/engine/UiFixture.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct Counter : MeshEffect {
  std::size_t vertices = 0;
  int runs = 0;
  Colour32 colour;
  void ModifyMesh(Mesh& mesh) override {
    vertices = mesh.Vertices().size();
    colour = mesh.Vertices().back().colour;
    ++runs;
  }
};

struct GraphicTest : UiFixture {};

TEST_F(GraphicTest, EffectsSeeEveryLetterInItsColour) {
  Object& screen = Build(R"(
Screen
  + Canvas scaling=Pixels
  Words box=440,860,200,100
    + Label text="<b>A</b> <color=#0000FF>B</color>C" colour=#FF0000
)");
  auto& label = *screen.Child("Words")->Get<Label>();
  auto& counter = label.Owner().Add<Counter>();
  Loop::RunFrame();
  // 7 characters for the bold tags, 23 for the colour's, 3 letters; the blank has none.
  EXPECT_EQ(counter.vertices, (7 + 23 + 3) * 6);
  EXPECT_EQ(counter.colour, Colour32(255, 0, 0, 255));
  label.SetColour({0, 1, 0});
  Loop::RunFrame();
  EXPECT_EQ(counter.colour, Colour32(0, 255, 0, 255));
  label.Owner().SetOffset({3, 3});
  Loop::RunFrame();
  EXPECT_EQ(counter.runs, 2);
  counter.SetEnabled(false);
  label.SetText("");
  Loop::RunFrame();
  EXPECT_EQ(counter.runs, 2);
}

TEST_F(GraphicTest, AShadowLiesBelow) {
  Build(R"(
Screen
  + Canvas scaling=Pixels
  Plate box=440,860,40,40
    + Image colour=#FFFFFF80
    + Shadow effectColour=#FF0000 effectDistance=20,0
)");
  Loop::RunFrame();
  EXPECT_EQ(At(105, 230), 0x808080FF);
  EXPECT_EQ(At(130, 230), 0xC08080FF);
  EXPECT_EQ(At(150, 230), 0x800000FF);
}

TEST_F(GraphicTest, PicturesFillTheirFrameByKind) {
  // Red, green, blue and white pixels in a row, with a margin that lies outside of frames.
  Pixels row{4, 1, {255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 255, 255, 255, 255}};
  auto sprite = Sprite::Whole("row", std::make_shared<Texture>(row, TextureFilter::Point));
  Object& screen = Build(R"(
Screen
  + Canvas scaling=Pixels
  Picture box=440,860,80,80
    + Image
)");
  auto& image = *screen.Child("Picture")->Get<Image>();
  image.SetSprite(sprite);
  // What is seen at the frame's left edge, in its middle and beside it.
  auto look = [&](ImageKind kind) {
    image.kind = kind;
    image.Changed();
    Loop::RunFrame();
    return fmt::format("{:06X} {:06X} {:06X}", At(102, 210) >> 8, At(142, 210) >> 8, At(182, 210) >> 8);
  };
  EXPECT_EQ(look(ImageKind::Stretched), "FF0000 0000FF 000000");
  EXPECT_EQ(look(ImageKind::Covering), "00FF00 0000FF 000000");
  image.SetFill(0.5f);
  EXPECT_EQ(look(ImageKind::Filled), "FF0000 000000 000000");
  image.keepsProportions = true;
  EXPECT_EQ(look(ImageKind::Whole), "FF0000 0000FF 000000");
  EXPECT_EQ(At(102, 230), 0x000000FF);
  image.keepsProportions = false;
  sprite->margin = {0, 0, 2, 0};
  EXPECT_EQ(look(ImageKind::Whole), "FF0000 00FF00 0000FF");
}

// While a dialog opens its letters are stretched; they are made anew when it stands.
TEST_F(GraphicTest, LettersAreMadeForTheSizeAtWhichTheyStand) {
  Object& screen = Build(R"(
Screen
  + Canvas scaling=Pixels
  Words box=440,860,200,100
    + Label text=夜
)");
  auto& counter = screen.Child("Words")->Add<Counter>();
  for (float scale : {0.8f, 0.85f, 0.9f, 0.95f, 1.0f}) {
    screen.Child("Words")->SetLocalScale(Vec3(scale));
    Loop::RunFrame();
  }
  EXPECT_EQ(counter.runs, 1);
  Loop::RunFrame();
  EXPECT_EQ(counter.runs, 2);
  Loop::RunFrame();
  EXPECT_EQ(counter.runs, 2);
}

TEST_F(GraphicTest, MaterialsAreSharedTexts) {
  source->Put("fire.txt", "# Burns away\nshader = Unified\nblend = Add\n_DissolveThreshold = 0.25\n"
                          "_PixelationSteps = 8 4\non = _DISSOLVE_ON\n");
  Object& screen = Build(R"(
Screen
  A
    + Image material=fire
  B
    + Image material=Fire
)");
  auto material = screen.Child("A")->Get<Image>()->GetMaterial();
  EXPECT_EQ(material, screen.Child("B")->Get<Image>()->GetMaterial());
  EXPECT_EQ(material->blend, Blend::Add);
  EXPECT_EQ(material->GetFloat("_DissolveThreshold"), 0.25f);
  EXPECT_EQ(material->GetVector("_PixelationSteps"), Vec4(8, 4, 0, 0));
  EXPECT_TRUE(material->HasKeyword("_DISSOLVE_ON"));
  for (auto& [text, error] : {std::pair{"shader = Sprite\n_Level = much", "ice:2: one to four numbers"},
                              std::pair{"_Level = 1", "ice:1: the shader comes first"},
                              std::pair{"# nothing", "ice: the shader is missing"}}) {
    EXPECT_THAT([&] { ReadMaterial(text, "ice", *bundle); },
                testing::ThrowsMessage<std::invalid_argument>(HasSubstr(error)));
  }
}

}
