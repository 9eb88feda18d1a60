// Builds every template of the game once, with the components of all rooms.

#include <filesystem>

#include <gtest/gtest.h>

#include "client/App/Register.h"
#include "engine/Core/Loop.h"
#include "engine/Draw/Window.h"
#include "engine/Files/Template.h"
#include "tools/look/Content.h"

using namespace engine;

TEST(Templates, NameOnlyWhatThereIs) {
  Window window({.headless = true});
  Bundle::SetBuiltIn(look::OpenContent());
  Vorn::RegisterRooms();
  Template::TakeErrors();
  // What sleeps is built whole, but does nothing yet.
  Object& shelf = Object::Prepare("Shelf");
  const std::filesystem::path folder = "content/templates";
  int count = 0;
  for (auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    if (entry.path().extension() != ".txt") continue;
    auto name = entry.path().lexically_relative(folder).replace_extension().string();
    auto found = Bundle::BuiltIn().FindTemplate(name);
    ASSERT_TRUE(found) << name;
    found->Build(&shelf);
    ++count;
  }
  EXPECT_GT(count, 0);
  for (auto& error : Template::TakeErrors()) ADD_FAILURE() << error.Text();
  shelf.Destroy();
  Loop::Reset();
}
