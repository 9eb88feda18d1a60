// The sheet of all parts, with the game's own pictures, theme and templates.

#include <algorithm>
#include <filesystem>
#include <regex>
#include <set>

#include <gtest/gtest.h>

#include "base/TextLines.h"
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

// The operations that a template's controls call.
std::set<std::string> Called(const std::string& text) {
  static const std::regex call(R"re([cC]alls="?([^\s"]+))re");
  std::set<std::string> names;
  for (auto& line : base::ReadLines(text)) {
    const char* start = line.text.data();
    for (std::cregex_iterator found(start, start + line.text.size(), call), end; found != end; ++found)
      names.insert((*found)[1]);
  }
  return names;
}

}

TEST(Gallery, EveryTemplateCanBeBuilt) {
  Window window({.headless = true});
  Bundle::SetBuiltIn(look::OpenContent());
  Vorn::RegisterGame();
  Template::TakeErrors();
  std::set<std::string_view> operations;
  for (auto* type : ComponentType::All()) {
    for (auto& operation : type->operations) operations.insert(operation.name);
  }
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
    // By any component: the one that a control calls may stand in the template that includes this one.
    for (auto& called : Called(*Bundle::BuiltIn().ReadFile(name + ".txt")))
      EXPECT_TRUE(operations.contains(called)) << name << " calls " << called << ", which no component has";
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
