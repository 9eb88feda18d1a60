#include <filesystem>

#include <glm/ext/matrix_transform.hpp>
#include <gmock/gmock.h>

#include "base/Home.h"
#include "base/Log.h"
#include "engine/Draw/Device.h"
#include "engine/Draw/Shapes.h"
#include "engine/Draw/TextLayout.h"
#include "tests/engine/TestWindow.h"

using namespace engine;

namespace {

constexpr Colour Red{1, 0, 0}, Green{0, 1, 0}, Blue{0, 0, 1}, Ink = Colour::FromHex(0x17122B);

class DrawTest : public testing::Test {
protected:
  static void SetUpTestSuite() { TestWindow(); }

  // A picture of the window, 400 by 300.
  Pixels Draw() {
    Graphics::Draw(PixelView(), list);
    return Graphics::Read();
  }
  Mesh Plain(Rect place) {
    Mesh mesh;
    mesh.AddQuad(place, {{0, 0}, {1, 1}});
    return mesh;
  }
  // At a place counted from the lower left.
  static uint32_t At(const Pixels& pixels, int x, int y) { return pixels.At(x, pixels.height - 1 - y); }

  DrawList list;
};

// Four colours: red and green above, blue and half-clear white below.
Pixels FourCorners() {
  Pixels pixels{2, 2, {255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 255, 255, 255, 128}};
  return pixels;
}

std::shared_ptr<Sprite> Plate() {
  Pixels pixels = Pixels::Plain(16, 16, 0xFFD23AFF);
  for (int y = 0; y < 16; ++y) {
    for (int x = 0; x < 16; ++x) {
      bool isEdge = x < 4 || y < 4 || x >= 12 || y >= 12;
      for (int c = 0; isEdge && c < 3; ++c)
        pixels.data[std::size_t(y * 16 + x) * 4 + c] = uint8_t(0x17122B >> (16 - c * 8));
    }
  }
  auto plate = Sprite::Whole("plate", std::make_shared<Texture>(pixels));
  plate->border = {5, 5, 5, 5};
  return plate;
}

TEST_F(DrawTest, PicturesStandUprightAndSurviveTheirFile) {
  Pixels copy = Pixels::FromPng(FourCorners().ToPng(), "corners");
  EXPECT_EQ(copy.data, FourCorners().data);
  auto texture = std::make_shared<Texture>(copy, TextureFilter::Point);
  Mesh mesh = Plain({{0, 0}, {100, 100}});
  Mesh part;
  Sprite lowerRight{.texture = texture, .x = 1, .y = 1, .width = 1, .height = 1};
  AddSprite(part, lowerRight, {{200, 0}, {300, 100}});
  list.Add({.mesh = &mesh, .texture = texture});
  list.Add({.mesh = &part, .texture = texture});
  Pixels seen = Draw();
  EXPECT_EQ(At(seen, 25, 75), 0xFF0000FF);
  EXPECT_EQ(At(seen, 75, 75), 0x00FF00FF);
  EXPECT_EQ(At(seen, 25, 25), 0x0000FFFF);
  EXPECT_EQ(At(seen, 75, 25), 0x808080FF);
  EXPECT_EQ(At(seen, 250, 50), 0x808080FF);
}

TEST(PixelsTest, ABrokenPictureIsNamed) {
  auto png = FourCorners().ToPng();
  png.resize(png.size() / 2);
  EXPECT_THAT([&] { Pixels::FromPng(png, "icons/home.png"); },
              testing::ThrowsMessage<std::runtime_error>(testing::StartsWith("icons/home.png: ")));
}

TEST_F(DrawTest, RowsOfAlikeElementsGoOutTogether) {
  auto plate = Plate();
  auto icon = std::make_shared<Texture>(FourCorners());
  std::vector<Mesh> meshes(30);
  for (int row = 0; row < 10; ++row) {
    Vec2 low(10, row * 30);
    AddSliced(meshes[row * 3], *plate, {low, low + Vec2(300, 26)});
    meshes[row * 3 + 1].AddQuad({low + 4.0f, low + 20.0f}, {{0, 0}, {1, 1}});
    auto page = TextLayout("体力 12", {.size = 16, .colour = Ink})
                    .Fill(meshes[row * 3 + 2], {low, low + Vec2(300, 26)});
    list.Add({.mesh = &meshes[row * 3], .texture = plate->texture});
    list.Add({.mesh = &meshes[row * 3 + 1], .texture = icon});
    list.Add({.mesh = &meshes[row * 3 + 2], .texture = page});
  }
  Draw();
  EXPECT_EQ(list.Calls(), 3);
}

TEST_F(DrawTest, ACrowdOfTexturesSharesItsCalls) {
  constexpr int Count = 60;
  auto colourOf = [](int i) { return uint32_t(i + 1) << 26 | 0x80FF; };
  std::vector<Mesh> meshes;
  for (int i = 0; i < Count; ++i) meshes.push_back(Plain({{i * 5, 0}, {i * 5 + 20, 20}}));
  for (int i = 0; i < Count; ++i)
    list.Add({.mesh = &meshes[i], .texture = std::make_shared<Texture>(Pixels::Plain(1, 1, colourOf(i)))});
  int before = Graphics::Calls();
  Pixels seen = Draw();
  EXPECT_EQ(Graphics::Calls() - before, 8);
  for (int i = 0; i < Count; ++i) EXPECT_EQ(At(seen, i * 5 + 2, 10), colourOf(i)) << i;
}

TEST_F(DrawTest, WhatLiesAboveStaysAbove) {
  auto texture = std::make_shared<Texture>(Pixels::Plain(1, 1, 0xFFFFFFFF));
  Mesh low = Plain({{0, 0}, {100, 100}}), middle = Plain({{50, 50}, {150, 150}}),
       high = Plain({{80, 80}, {200, 200}});
  list.Add({.mesh = &low, .colour = Red});
  list.Add({.mesh = &middle, .texture = texture, .colour = Green});
  // Looks like the first, but must not sink below the second.
  list.Add({.mesh = &high, .colour = Blue});
  Pixels seen = Draw();
  EXPECT_EQ(At(seen, 60, 60), 0x00FF00FF);
  EXPECT_EQ(At(seen, 90, 90), 0x0000FFFF);

  list.Clear();
  list.Add({.mesh = &low, .colour = Red, .order = 2});
  list.Add({.mesh = &middle, .colour = Green, .order = 1, .distance = 5});
  list.Add({.mesh = &high, .colour = Blue, .order = 1, .distance = 9});
  seen = Draw();
  EXPECT_EQ(At(seen, 60, 60), 0xFF0000FF);
  EXPECT_EQ(At(seen, 120, 120), 0x00FF00FF);
}

TEST_F(DrawTest, AnUnchangedListIsNotBuiltAgain) {
  Mesh mesh = Plain({{0, 0}, {100, 100}});
  auto frame = [&](Colour colour) {
    list.Clear();
    list.Add({.mesh = &mesh, .colour = colour});
    return At(Draw(), 10, 10);
  };
  frame(Red);
  EXPECT_EQ(frame(Red), 0xFF0000FF);
  EXPECT_EQ(list.Builds(), 1);
  EXPECT_EQ(frame(Green), 0x00FF00FF);
  for (Vertex& vertex : mesh.Edit()) vertex.position.x += 50;
  EXPECT_EQ(frame(Green), 0x000000FF);
  EXPECT_EQ(list.Builds(), 3);
}

TEST_F(DrawTest, ClipsCutAndCostNothingInside) {
  Mesh inside = Plain({{20, 20}, {40, 40}}), across = Plain({{60, 20}, {140, 40}}),
       outside = Plain({{200, 20}, {220, 40}});
  Rect clip{{10, 10}, {100, 100}};
  Mesh free = Plain({{20, 200}, {40, 220}});
  list.Add({.mesh = &free, .colour = Red});
  for (Mesh* mesh : {&inside, &across, &outside}) list.Add({.mesh = mesh, .colour = Red, .clip = clip});
  Pixels seen = Draw();
  EXPECT_EQ(At(seen, 99, 30), 0xFF0000FF);
  EXPECT_EQ(At(seen, 100, 30), 0x000000FF);
  EXPECT_EQ(At(seen, 210, 30), 0x000000FF);
  EXPECT_EQ(list.Calls(), 2);
}

TEST_F(DrawTest, MasksCutByTheirShape) {
  // Clear on its right half.
  auto shape =
      std::make_shared<Texture>(Pixels{2, 1, {255, 255, 255, 255, 255, 255, 255, 0}}, TextureFilter::Point);
  Mesh outer = Plain({{0, 0}, {200, 200}}), inner = Plain({{0, 0}, {400, 100}}),
       content = Plain({{0, 0}, {400, 300}});
  list.Add({.mesh = &outer, .texture = shape, .masks = 0, .maskStep = MaskStep::Open});
  list.Add({.mesh = &content, .colour = Red, .masks = 1});
  list.Add({.mesh = &inner, .masks = 1, .maskStep = MaskStep::Open});
  list.Add({.mesh = &content, .colour = Green, .masks = 2});
  list.Add({.mesh = &inner, .masks = 1, .maskStep = MaskStep::Close});
  list.Add({.mesh = &outer, .texture = shape, .masks = 0, .maskStep = MaskStep::Close});
  Mesh after = Plain({{300, 0}, {400, 300}});
  list.Add({.mesh = &after, .colour = Blue});
  Pixels seen = Draw();
  EXPECT_EQ(At(seen, 50, 50), 0x00FF00FF);
  EXPECT_EQ(At(seen, 50, 150), 0xFF0000FF);
  EXPECT_EQ(At(seen, 150, 50), 0x000000FF);
  EXPECT_EQ(At(seen, 350, 50), 0x0000FFFF);
  // The next frame finds no masks left.
  EXPECT_EQ(Draw().data, seen.data);
}

TEST_F(DrawTest, LightAddsAndFlatnessKeepsOnlyTheShape) {
  Mesh ground = Plain({{0, 0}, {400, 300}}), piece = Plain({{0, 0}, {100, 100}});
  auto texture = std::make_shared<Texture>(Pixels::Plain(1, 1, 0x0000FFFF));
  list.Add({.mesh = &ground, .colour = Red});
  list.Add(
      {.mesh = &piece, .matrix = glm::translate(Mat4(1), Vec3(0, 0, 0)), .texture = texture, .light = 1});
  list.Add({.mesh = &piece,
            .matrix = glm::translate(Mat4(1), Vec3(200, 0, 0)),
            .texture = texture,
            .colour = Green,
            .flat = 1});
  Pixels seen = Draw();
  EXPECT_EQ(At(seen, 50, 50), 0xFF00FFFF);
  EXPECT_EQ(At(seen, 250, 50), 0x00FF00FF);
}

TEST_F(DrawTest, MaterialsCarryValuesAndShareThem) {
  Material::AddShader("Test", R"(
    uniform float _Level = 0.2; uniform vec4 _Rows[2]; uniform float _Everywhere; uniform sampler2D _Second;
    vec4 Paint() {
    #ifdef _WHITE_ON
      return vec4(1.0);
    #endif
      return vec4(_Level, _Rows[1].y, _Everywhere * texture(_Second, vec2(0.5)).r, 1.0);
    })");
  auto shared = std::make_shared<Material>("Test");
  Mesh mesh = Plain({{0, 0}, {100, 100}});
  list.Add({.mesh = &mesh, .material = shared});
  EXPECT_EQ(At(Draw(), 10, 10), 0x330000FF);
  shared->Set("_Rows", std::vector<Vec4>{Vec4(0), Vec4(0, 0.4f, 0, 0)});
  shared->Set("_Second", std::make_shared<Texture>(Pixels::Plain(1, 1, 0x80000000 | 0xFF)));
  Material::SetGlobal("_Everywhere", 1.0f);
  auto own = shared->Copy();
  own->Set("_Level", 1.0f);
  own->SetKeyword("_WHITE_ON", true);
  EXPECT_EQ(At(Draw(), 10, 10), 0x336680FF);
  // Values reach the picture without building anything anew.
  EXPECT_EQ(list.Builds(), 1);
  list.Clear();
  list.Add({.mesh = &mesh, .material = own});
  EXPECT_EQ(At(Draw(), 10, 10), 0xFFFFFFFF);
  own->SetKeyword("_WHITE_ON", false);
  EXPECT_EQ(At(Draw(), 10, 10), 0xFF6680FF);
}

TEST_F(DrawTest, BuiltInShadersRunWithAllTheirKeywords) {
  std::vector<std::string> errors;
  base::Log::SetListener([&](base::LogLevel, std::string_view line) { errors.emplace_back(line); });
  Mesh mesh = Plain({{0, 0}, {50, 50}}), text;
  auto page = TextLayout("字", {}).Fill(text, {{100, 0}, {150, 50}});
  for (const char* name : {"Sprite", "Unified", "Hologram", "Blur", "Blurred", "Zelk/ZelkVideo"}) {
    auto material = std::make_shared<Material>(name);
    for (int pass = 0; pass < 2; ++pass) {
      list.Clear();
      list.Add({.mesh = &mesh, .material = material});
      list.Add({.mesh = &text, .texture = page, .material = material});
      Draw();
      for (const char* keyword : {"_DISTORTION_ON", "_RGBSHIFT_ON", "_PIXELATION_ON", "_DISSOLVE_ON",
                                  "_MASK_ON", "_HOLOGRAMIZE_ON"}) {
        material->SetKeyword(keyword, true);
      }
    }
  }
  EXPECT_THAT(errors, testing::IsEmpty());
  auto missing = std::make_shared<Material>("Nobody wrote this");
  list.Clear();
  list.Add({.mesh = &mesh, .material = missing, .colour = Red});
  EXPECT_EQ(At(Draw(), 10, 10), 0xFF0000FF);
  EXPECT_EQ(errors.size(), 1);
  base::Log::SetListener({});
}

TEST_F(DrawTest, PassesFollowACamerasPicture) {
  Mesh mesh = Plain({{100, 100}, {200, 200}});
  list.Add({.mesh = &mesh, .colour = Red});
  Draw();
  auto picture = std::make_shared<RenderTarget>(1, 1), blurred = std::make_shared<RenderTarget>(200, 150);
  Graphics::Copy(nullptr, *picture);
  EXPECT_EQ(Graphics::Read(picture).data, Graphics::Read().data);
  auto blur = std::make_shared<Material>("Blur");
  blur->Set("_offset", 6.0f);
  Graphics::Blit(picture, blurred, blur);
  Pixels seen = Graphics::Read(blurred);
  EXPECT_EQ(At(seen, 75, 75), 0xFF0000FF);
  EXPECT_EQ(At(seen, 20, 75), 0x000000FF);
  uint32_t edge = At(seen, 50, 75) >> 24;
  EXPECT_GT(edge, 60);
  EXPECT_LT(edge, 200);
}

TEST_F(DrawTest, PlacesLeadFromTheWorldToTheScreenAndBack) {
  View view{.part = {{0.5f, 0}, {1, 1}}};
  Mat4 projection = glm::perspectiveLH(1.0f, 200.0f / 300, 0.1f, 100.0f);
  view.matrix = projection * glm::lookAtLH(Vec3(1, 2, -8), Vec3(0, 1, 0), Vec3(0, 1, 0));
  Vec3 middle = view.ToScreen({0, 1, 0});
  EXPECT_NEAR(middle.x, 300, 0.01);
  EXPECT_NEAR(middle.y, 150, 0.01);
  Vec3 world(0.7f, 1.9f, 3), back = view.ToWorld(view.ToScreen(world));
  EXPECT_LT(glm::distance(world, back), 1e-3);
  EXPECT_LT(view.ToScreen({0, 1, -30}).z, 0);
  View flat = PixelView();
  EXPECT_LT(glm::distance(flat.ToWorld(flat.ToScreen({30, 40, 5})), Vec3(30, 40, 5)), 1e-2);
}

TEST_F(DrawTest, FillsGoRound) {
  auto white = Sprite::Whole("white", Texture::White());
  Mesh mesh;
  // Clockwise from below: the left half, then up to the upper right.
  AddFilled(mesh, *white, {{0, 0}, {100, 100}}, 0.6f, FillMethod::Radial360);
  AddFilled(mesh, *white, {{200, 0}, {300, 100}}, 0.3f, FillMethod::Horizontal, 1);
  AddFilled(mesh, *white, {{200, 200}, {300, 300}}, 0.5f, FillMethod::Radial90, 0, false);
  list.Add({.mesh = &mesh, .matrix = glm::scale(Mat4(1), Vec3(1, 1, 0))});
  Pixels seen = Draw();
  std::vector<std::pair<Vec2, bool>> places{{{10, 10}, true},  {{10, 90}, true},   {{55, 95}, true},
                                            {{90, 60}, false}, {{60, 5}, false},   {{260, 50}, false},
                                            {{280, 50}, true}, {{280, 210}, true}, {{220, 290}, false}};
  for (auto [place, isFilled] : places) {
    EXPECT_EQ(At(seen, int(place.x), int(place.y)), isFilled ? 0xFFFFFFFF : 0x000000FF)
        << place.x << " " << place.y;
  }
  // Squeezed to nothing, it is left out and harms nobody.
  list.Add({.mesh = &mesh, .matrix = glm::scale(Mat4(1), Vec3(0, 1, 1)), .colour = Red});
  EXPECT_EQ(Draw().data, seen.data);
}

// A small screen, to be looked at: the path is printed.
TEST_F(DrawTest, AScene) {
  auto plate = Plate();
  Mesh ground, title, text, cut;
  AddSliced(ground, *plate, {{20, 40}, {380, 280}});
  auto page = TextLayout("出撃する", {.size = 60, .weight = 900, .outline = 0.2f})
                  .Fill(title, {{20, 190}, {380, 270}});
  TextLayout("あと<color=#FF3D5E>3日</color>で<b>終了</b>します。\r\n「もう一度」お試しください。",
             {.size = 24, .colour = Ink, .anchor = TextAnchor::UpperLeft}, 330)
      .Fill(text, {{35, 50}, {365, 180}});
  TextLayout("切り取られた文字", {.size = 40}).Fill(cut, {{0, 0}, {400, 40}});
  list.Add({.mesh = &ground, .texture = plate->texture});
  list.Add({.mesh = &title, .texture = page, .outline = Ink});
  list.Add({.mesh = &text, .texture = page});
  list.Add({.mesh = &cut, .texture = page, .clip = Rect{{0, 0}, {400, 20}}});
  Pixels seen = Draw();
  auto file = std::filesystem::path(testing::TempDir()) / "vorn-draw.png";
  base::ReplaceFile(file, seen.ToPng());
  RecordProperty("picture", file.string());

  auto count = [&](uint32_t colour, Rect part) {
    int found = 0;
    for (int y = int(part.low.y); y < int(part.high.y); ++y) {
      for (int x = int(part.low.x); x < int(part.high.x); ++x) found += At(seen, x, y) == colour;
    }
    return found;
  };
  // White letters within ink, red words on the yellow plate, half of the white letters below.
  EXPECT_GT(count(0xFFFFFFFF, {{80, 190}, {320, 270}}), 3000);
  EXPECT_GT(count(0x17122BFF, {{80, 190}, {320, 270}}), 3000);
  EXPECT_GT(count(0xFF3D5EFF, {{35, 50}, {365, 180}}), 100);
  EXPECT_GT(count(0xFFFFFFFF, {{0, 0}, {400, 20}}), 500);
  EXPECT_EQ(count(0xFFFFFFFF, {{0, 20}, {400, 40}}), 0);
}

TEST(DeviceTest, OnlyWebAddressesOpen) {
  TestWindow();
  EXPECT_TRUE(Device::OpenAddress("https://example.com/a?b=1"));
  for (const char* address :
       {"file:///etc/passwd", "javascript:alert(1)", "https://", "http://a b", "http://a\"b", "--help"}) {
    EXPECT_FALSE(Device::OpenAddress(address)) << address;
  }
  EXPECT_EQ(Device::LastAddress(), "https://example.com/a?b=1");
}

}
