/*
 * Exercises the effect components on small trees built from template text: tweens, emitters,
 * shader controls, outlines, letter spacing and the blur. Most tests build an element, let time
 * pass or hand it a mesh, and compare the result with numbers worked out by hand. What a component
 * changes on its element must be given back when it is switched off or destroyed, and several
 * tests check just that.
 */
#include <gmock/gmock.h>

#include "client/Common/Effects/CameraPasses.h"
#include "client/Common/Effects/EffectUtil.h"
#include "client/Common/Effects/ManualReleasePool.h"
#include "client/Common/Effects/ParticlePrefab.h"
#include "client/Common/Effects/TextEffects.h"
#include "client/Common/Effects/UIImageTween.h"
#include "client/Common/Effects/UnifiedShader.h"
#include "client/Common/Localisation/ZelkText.h"
#include "client/Ui/Instantiate.h"
#include "engine/View/Stage.h"
#include "tests/client/Screen.h"

namespace Vorn {
namespace {

using namespace engine;
using CommonEffectScripts::ParticlePrefab;
using CommonEffectScripts::UIImageTween;
using testing::ElementsAre;

struct Effects : Screen {
  // The lines of one element, on a canvas.
  static Object& Element(const std::string& lines) {
    // The text is pasted in as it is: any line after the first needs an indent of four spaces to
    // belong to Element.
    Template source("Sheet\n  + Canvas\n  Element " + lines + "\n", "test", Bundle::BuiltIn());
    return *source.Build().Child("Element");
  }
};

TEST_F(Effects, ATweenPlaysItsPassesAndGivesEverythingBack) {
  auto& element = Element(R"(box=0,0,1080,100 hold=width,top
    + Image
    + UIImageTween duration=0.5 loops=2 transformEnabled=true sizeWEnabled=true sizeW=0/50 sizeHEnabled=true \
        sizeH=100/200 offsetRightEnabled=true offsetRight=0/80 localScaleEnabled=true localScaleX=1/2 \
        fillAmountEnabled=true fillAmount=0)");
  // Two passes of 0.5 s each: at 0.6 s the second is a fifth done, so the height is still near its
  // start of 100. At 1.6 s both are over.
  Run(0.6);
  EXPECT_LT(element.Size().y, 150) << "the second pass begins anew";
  Run(1);
  // The width is held at both sides, so the right offset of 80 gives 1080 - 80 = 1000 and sizeW is
  // passed over. The height isn't stretched and reaches its 200.
  EXPECT_EQ(element.Size(), Vec2(1000, 200)) << "a stretched axis follows its offsets, not its size";
  EXPECT_EQ(element.LocalScale(), Vec3(2));
  EXPECT_EQ(element.Get<Image>()->GetFill(), 1);
  // Hiding the element restores the size and scale it had before the tween.
  element.SetActive(false);
  EXPECT_EQ(element.Size(), Vec2(1080, 100));
  EXPECT_EQ(element.LocalScale(), Vec3(1));

  auto& tween = *element.Get<UIImageTween>();
  // Values out of range are brought to the nearest sensible ones: a duration above zero, -1 for
  // the loops and no negative offset.
  tween.SetDuration(0), tween.SetLoops(-5), tween.SetOffset(-1);
  EXPECT_EQ(std::tuple(tween.Duration(), tween.Loops(), tween.Offset()), std::tuple(0.0001f, -1, 0.0f));
  // The keys lie outside 0 to 1 and are brought to its ends, which gives 5 in the middle. A
  // straight line from -0.5 to 2 would give 4.
  tween.SetCurve(&UIImageTween::sizeH, Curve({{-0.5f, 0.0f}, {2, 10.0f}}));
  EXPECT_EQ(tween.sizeH.At(0.5f), 5);
}

TEST_F(Effects, ChunksEndWithTheRest) {
  std::vector<int> seven(7);
  std::vector<std::size_t> sizes;
  for (auto group : CommonEffectScripts::Extensions::Chunk(seven, 3)) sizes.push_back(group.size());
  EXPECT_THAT(sizes, ElementsAre(3, 3, 1));
  // Refused by the call itself, before a group is asked for.
  EXPECT_THROW(CommonEffectScripts::Extensions::Chunk(seven, 0), std::invalid_argument);
}

TEST_F(Effects, AnEmitterKeepsToItsCapRateAndDelay) {
  struct Case {
    const char* settings;
    double seconds;
    std::size_t alive;
  };
  // Without maxPrefabs nothing is emitted. A cap of 3 cuts a burst of 5, and a rate of 10 gives 10
  // whole copies in 1.06 s. A delay shifts the bursts as well: at 1.2 s the two at 0 have given 2
  // + 1, whatever their order, while the one at 9 is still to come. A lifetime of 0.3 s is over at
  // 0.5 s.
  for (auto [settings, seconds, alive] : std::vector<Case>{
           {"bursts=0:5", 0.5, 0},
           {"maxPrefabs=3 rateOverTime=0 bursts=0:5", 0.5, 3},
           {"maxPrefabs=99 rateOverTime=10", 1.06, 10},
           {"maxPrefabs=99 rateOverTime=0 startDelay=1 bursts=0:2", 0.9, 0},
           {"maxPrefabs=99 rateOverTime=0 startDelay=1 bursts=9:1,0:2,0:1", 1.2, 3},
           {"maxPrefabs=99 rateOverTime=0 bursts=0:4 startLifetime=0.3", 0.5, 0},
       }) {
    auto& emitter = Element(std::string("box=100,100,200,200\n    + ParticlePrefab sourcePrefab=Spark ") +
                            settings + "\n    Spark box=0,0,10,10 off\n      + Image");
    Run(seconds);
    // The source is off and so isn't counted here; the images found are copies.
    EXPECT_EQ(emitter.GetAllBelow<Image>().size(), alive) << settings;
    for (auto* copy : emitter.GetAllBelow<Image>())
      EXPECT_TRUE(emitter.LocalRect().Contains(Vec2(copy->Owner().LocalPosition()))) << settings;
    emitter.SetActive(false);
    // The one child left is the source, so hiding the emitter removes its copies.
    EXPECT_EQ(emitter.Children().size(), 1) << settings;
  }
}

TEST_F(Effects, AShaderControlReadsItsMaterialOnceAndThenRulesItsOwnCopy) {
  auto& element = Element("box=0,0,9,9\n    + Image material=materials/dissolve");
  auto shared = element.Get<Image>()->GetMaterial();
  auto& control = element.Add<UnifiedShader::UnifiedShaderUIImage>();
  control.enablePixelationSteps = control.enableDissolveTolerance = true;
  Run(0.1);
  engine::Material& own = control.material();
  // The test never sets dissolve: the control took it from the material.
  EXPECT_TRUE(control.dissolve && own.HasKeyword("_DISSOLVE_ON"));
  EXPECT_TRUE(own.Find("_DissolveTolerance"));
  // A value is written only if its own switch and its effect are both on. The threshold lacks the
  // first, the pixelation steps still lack the second.
  EXPECT_FALSE(own.Find("_DissolveThreshold") || own.Find("_PixelationSteps"));
  control.dissolve = false, control.pixelation = true;
  Run(0.1);
  EXPECT_FALSE(own.HasKeyword("_DISSOLVE_ON"));
  EXPECT_EQ(own.GetVector("_PixelationSteps"), Vec4(16, 16, 0, 0));
  // The shared material keeps its value, though dissolve was switched off in the copy.
  EXPECT_EQ(shared->GetFloat("_Dissolve"), 1);
  control.Destroy();
  Run(0.1);
  EXPECT_EQ(element.Get<Image>()->GetMaterial(), shared);
}

TEST_F(Effects, OutlinesPutTheirCopiesBelowTheGraphic) {
  // Returns the vertices after the effect, six for each quad, so sizes divided by 6 count the
  // copies and the graphic itself.
  auto quadAfter = [](const std::string& effect) {
    Mesh mesh;
    mesh.AddQuad({{0, 0}, {1, 1}}, {});
    Element("box=0,0,9,9\n    + Image\n    + " + effect).Get<MeshEffect>()->ModifyMesh(mesh);
    return mesh.Vertices();
  };
  EXPECT_EQ(quadAfter("ZelkOutline").size(), 25 * 6);
  EXPECT_EQ(quadAfter("ZelkOutline 円弧の数=0 ｻﾝﾌﾟﾘﾝｸﾞ数=1").size(), 3 * 6);
  EXPECT_EQ(quadAfter("ZelkLightOutline 重ね合わせ数=2").size(), 25 * 6);
  // One arc makes four copies. Vertex 6 begins the second, moved 10 along a diagonal: 10 / √2 =
  // 7.07 on each axis. Vertex 24 begins the fifth quad, the graphic itself, which comes last to be
  // drawn on top.
  auto ring = quadAfter("ZelkOutline 円弧の数=1 effectDistance=10,10");
  EXPECT_NEAR(ring[6].position.x, -7.07, 0.01);
  EXPECT_NEAR(ring[6].position.y, 7.07, 0.01);
  EXPECT_EQ(ring[24].position, Vec3(0));
  EXPECT_EQ(ring[24].colour, Colour32());
  EXPECT_EQ(ﾎﾞｽﾊﾞーﾃｯｸｽ::pool.ActiveObzekts(), 0);
}

TEST_F(Effects, SpacingFollowsAlignmentAndSkipsTags) {
  struct Case {
    const char* label;
    std::vector<float> moves;
  };
  // Each letter moves 2 further than the one before. A space has no quad but takes its step, hence
  // 0, 2, 6, 8. Centred text is shifted back by half of the whole 8, right-aligned text by all of
  // it, and a new line starts again at 0. The letters of tags have quads, but neither move nor
  // count.
  for (auto& [label, moves] : std::vector<Case>{
           {R"(text="AB CD" align=UpperLeft)", {0, 2, 6, 8}},
           {R"(text="AB CD" align=MiddleCenter)", {-4, -2, 2, 4}},
           {R"(text="AB CD" align=LowerRight)", {-8, -6, -2, 0}},
           {R"(text="あい \nうえ" align=UpperLeft)", {0, 2, 0, 2}},
           {"text=<b>AB</b> align=UpperLeft", {0, 0, 0, 0, 2, 0, 0, 0, 0}},
       }) {
    auto& element = Element(std::string("box=0,0,900,200\n    + ZelkText size=20 ") + label +
                            "\n    + ZelkSpacer ｿーｼｬﾙﾃﾞｨｽﾀﾝｽ=10");
    Mesh mesh;
    element.Get<ZelkText>()->Layout().Fill(mesh, element.LocalRect());
    auto before = mesh.Vertices();
    element.Get<ZelkSpacer>()->ModifyMesh(mesh);
    std::vector<float> moved;
    for (std::size_t i = 0; i < before.size(); i += 6)
      moved.push_back(mesh.Vertices()[i].position.x - before[i].position.x);
    EXPECT_EQ(moved, moves) << label;
  }
}

TEST_F(Effects, TheGalleryBlursWhileItsGlassIsShown) {
  auto& gallery = Instantiate<Object>("scenes/EffectGallery");
  Run(0.6);
  Stage::Shoot();
  Shoot("effects");
  auto blurred = [] {
    return std::get<std::shared_ptr<Texture>>(*engine::Material::FindGlobal("_blurTexture"));
  };
  auto first = blurred();
  EXPECT_EQ(first->Width(), Graphics::ScreenSize().x);
  // Another shot must reuse the texture, not make a new one.
  Stage::Shoot();
  EXPECT_EQ(blurred(), first);
  gallery.FindBelow("Glass")->SetActive(false);
  EXPECT_FALSE(BlurRenderFeature::isRendering);

  auto& video = *gallery.GetBelow<ZelkVideo>();
  video.ﾌｫーｶｽ = 0.5f;
  EXPECT_EQ(video.MaterialFor(1080)->GetFloat("_BleedTaps"), 9);
  video.ﾌｫーｶｽ = 0;
  EXPECT_EQ(video.MaterialFor(1080)->GetFloat("_BleedDelta"), 0);
}

}
}
