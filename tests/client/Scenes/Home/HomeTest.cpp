#include "tests/client/Scenes/Home/HomeScreen.h"

namespace Vorn {

TEST_F(HomeScreen, ShowsWhoThePlayerIs) {
  auto& scene = Enter();
  auto& figure = scene.homeCharacterContent->modelRoot;
  ASSERT_TRUE(Until([&] { return figure->Child(0) != nullptr; }));
  Until([] { return DialogManager::Instance()->IsOpen(); });
  Run(1);
  DialogManager::Instance()->AllClose();
  Run(1);
  Shoot("home");
  for (int i = 0; i < 8; ++i) Run(0.7), Shoot("home-" + std::to_string(i));
  EXPECT_EQ(scene.header->userName->GetText(), "ミナト");
  EXPECT_EQ(scene.header->userCurrency->GetText(), "384,900");
}

}
