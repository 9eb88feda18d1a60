// The sheet of all parts, with the game's own pictures, theme and templates.

#include <algorithm>
#include <filesystem>

#include <gtest/gtest.h>

#include "client/App/Register.h"
#include "engine/Core/Loop.h"
#include "engine/Files/Assets.h"
#include "engine/Files/Template.h"
#include "engine/View/ScreenMap.h"
#include "engine/View/Stage.h"
#include "tools/look/Content.h"

using namespace engine;

namespace {

// Each file of content/templates by the name that code and other templates use.
std::vector<std::string> Templates() {
  std::vector<std::string> names;
  const std::filesystem::path folder = "content/templates";
  for (auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    if (entry.path().extension() != ".txt" || entry.path().parent_path().filename() == "materials") continue;
    names.push_back(entry.path().lexically_relative(folder).replace_extension().generic_string());
  }
  std::ranges::sort(names);
  return names;
}

}

TEST(Gallery, EveryTemplateCanBeBuilt) {
  Window window({.headless = true});
  Bundle::SetBuiltIn(look::OpenContent());
  Vorn::RegisterGame();
  Template::TakeErrors();
  for (auto& name : Templates()) {
    auto screen = Bundle::BuiltIn().FindTemplate(name);
    if (!screen) {
      ADD_FAILURE() << name << " is not among the packed files";
      continue;
    }
    // Asleep: what the components do when they wake is tried elsewhere.
    Object& parent = Object::Create("parent");
    parent.SetActive(false);
    screen->Build(&parent);
    parent.Destroy();
  }
  for (auto& error : Template::TakeErrors()) ADD_FAILURE() << error.Text();
  Loop::Reset();
}

TEST(Gallery, ShowsAllParts) {
  Window window({.headless = true});
  Bundle::SetBuiltIn(look::OpenContent());
  Vorn::RegisterGame();
  Stage::Open(window);
  Object& screen = Bundle::BuiltIn().FindTemplate("scenes/Gallery")->Build();
  for (auto& error : Template::TakeErrors()) ADD_FAILURE() << error.Text();
  Loop::RunFrame();
  Pixels picture = Stage::Shoot();
  EXPECT_LE(Stage::Calls(), 40);

  // The yellow of the main plate reaches to its edge, and ink surrounds it.
  Rect main = *ScreenMap::Seen(*screen.Child("LowBar/All"));
  auto at = [&](Vec2 place) { return picture.At(int(place.x), picture.height - 1 - int(place.y)) >> 8; };
  EXPECT_GT(at({main.low.x + 60, main.low.y + 12}) >> 16, 0xF0);
  EXPECT_EQ(at({main.low.x + 60, main.low.y - 6}), 0x17122B);
  // The last row of the list ends where the lower bar begins.
  EXPECT_NEAR(ScreenMap::Seen(*screen.FindBelow("Fifth"))->low.y, 196, 0.01);
  Loop::Reset();
}
