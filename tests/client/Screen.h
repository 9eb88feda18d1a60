#pragma once

// The fixture of all screens: the real content on a content server of its own, the records that a login
// leaves, and a game server whose answers the test decides. The modules that the test links are registered.
//
//   struct GachaScreen : Screen {};
//   TEST_F(GachaScreen, ShowsItsBanner) {
//     local.services.On(VORN::IGachaService::…, [](auto& caller) { return …; });   // before the first Load
//     Load("Gacha", datum);
//     TapCaption("提供割合");
//     EXPECT_EQ(Title(), "提供割合");
//     Shoot("rates");
//   }
//
// What needs the real server's rules is tried by a play.

#include "client/Api/Circles/Delivery.h"
#include "client/Frame/LoadingManager.h"
#include "client/Frame/SceneBase.h"
#include "core/Master/MasterDataCollection.h"
#include "core/State/UserData.h"
#include "engine/Core/Scenes.h"
#include "engine/Drive/DriveLine.h"
#include "engine/Drive/Sight.h"
#include "tests/client/Net/NetScreen.h"

namespace Vorn {

struct Screen : NetScreen {
  static void SetUpTestSuite();
  static void TearDownTestSuite();
  void SetUp() override;
  void TearDown() override;

  // Somebody with some money, three circles and a deck of two. SetUp calls it.
  static void FillCaches();
  // Logs in if need be, and returns when the scene has started. Its preloads aren't run.
  void Load(const std::string& sceneName, BridgeData bridgeData = {});

  // Until no call is under way and no dialog moves. A text that is cut off then is a mistake.
  static void Settle();
  // Of the dialog that is seen; empty without one.
  static std::string Title();
  static bool Says(std::string_view text);

  // Where a finger reaches a control. What has just come up is waited for.
  static engine::Vec2 Reach(std::string_view text, bool isCaption = true, int number = 1);
  // A finger on the control with that caption, or in the object of that name. Throws when none answers.
  static void TapCaption(std::string_view caption, int number = 1);
  static void TapObject(std::string_view name, int number = 1);
  static void Touch(engine::Vec2 pixel);
  void Swipe(engine::Vec2 from, float way);

  // A picture of the screen, for whoever asks for them with VORN_SHOTS=DIR.
  static void Shoot(const std::string& name);
};

}
