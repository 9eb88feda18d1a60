/*
 * Exercises push messages, local notices, the permission request and attribution events without a
 * real device service. Messages are judged by the toasts on screen, while notices and events are
 * judged by the log lines that the fixture gathers. Registration, permission token and log
 * listener are static, so setup and teardown, or the test itself, put them back.
 */
#include "base/Clock.h"
#include "base/Format.h"
#include "base/Log.h"
#include "client/Common/Platform/AttributionManager.h"
#include "client/Common/Platform/PushMessagingManager.h"
#include "client/Common/Platform/PushNotificationManager.h"
#include "client/Common/Platform/PushNotificationRequestAuthorization.h"
#include "client/Common/Platform/PushService.h"
#include "client/Ui/Overlays/CommonCanvasManager.h"
#include "client/Ui/Overlays/ToasterItem.h"
#include "engine/Core/Scenes.h"
#include "tests/client/Ui/UiScreen.h"

using namespace Vorn;
using testing::Contains;
using testing::HasSubstr;

namespace {

struct PlatformTest : UiScreen {
  std::vector<std::string> log;

  void SetUp() override {
    UiScreen::SetUp();
    base::Log::SetListener([this](auto, std::string_view line) { log.emplace_back(line); });
    // A registration left from an earlier test would let the first notice through, which must be
    // refused with an empty id.
    PushNotificationManager::IsRegisteredLocalNotification = false;
  }
  void TearDown() override {
    // The listener writes into this fixture, so it has to go before the fixture does.
    base::Log::SetListener(nullptr);
    UiScreen::TearDown();
  }
};

TEST_F(PlatformTest, AMessageIsOneToastButNoneInABattle) {
  CommonCanvasManager::Initialize();
  auto toasts = [] { return engine::Loop::FindAll<ToasterItem>(true); };
  PushMessagingManager::Initialize();
  RunUntil(PushMessagingManager::IsInitialized);
  // Each login of a run registers.
  for (int login = 0; login < 2; ++login) PushNotificationManager::NotificationRegister([] {});
  PushService::MessageReceived()("レイドが始まりました");
  ASSERT_EQ(toasts().size(), 1u);
  EXPECT_EQ(toasts()[0]->content->GetText(), "レイドが始まりました");

  RunUntil([load = engine::Scenes::Load("Battle")] { return load->IsDone(); });
  PushService::MessageReceived()("もうひとつ");
  // The texts are compared and not the count, since the earlier toast may still be there.
  for (auto* toast : toasts()) EXPECT_NE(toast->content->GetText(), "もうひとつ");
}

TEST_F(PlatformTest, ANoticeIsScheduledOnlyAfterTheRegistration) {
  LocalNotificationDatum notice{"スタミナ", "回復しました", 60};
  EXPECT_EQ(PushNotificationManager::SendLocalNotification(notice), "");
  PushNotificationManager::NotificationRegister([] {});

  // With the clock standing still, the due time worked out after the call equals the one worked
  // out within it.
  base::Clock::SetSpeed(0);
  auto id = PushNotificationManager::SendLocalNotification(notice);
  auto due = base::ToText(base::Clock::Now() + base::TimeSpan::FromSeconds(60));
  base::Clock::SetSpeed(1);
  EXPECT_THAT(log.back(), HasSubstr(id.Str() + " at " + std::string(due) + ": スタミナ / 回復しました"));
  PushNotificationManager::LocalNotificationClearFromIdentifeir(id);
  EXPECT_THAT(log.back(), HasSubstr(id.Str() + " is cancelled"));
}

TEST_F(PlatformTest, AWaitingRequestForPermissionCanBeGivenUp) {
  using Request = PushNotificationRequestAuthorization;
  Request::OnApplication_IE();
  // A token set by hand plays the waiting request, which the next call has to cancel. The exchange
  // below then empties the static again.
  Request::token_IE.emplace();
  Request::OnApplication_IE();
  EXPECT_TRUE(std::exchange(Request::token_IE, std::nullopt)->IsCancelled());
}

TEST_F(PlatformTest, EventsGoOutWithTheirValues) {
  AttributionManager::CreateAttributionObject();
  AttributionManager::SendEvent(AttributionEventString::RunGacha, {{"run_count", "10"}});
  AttributionManager::SendPurchaseEvent(Product{.localizedPrice = 4.99, .isoCurrencyCode = "USD"});
  // Looks through the whole log, as the events need not be its last lines.
  EXPECT_THAT(log, Contains(HasSubstr("run_gacha run_count=10")));
  EXPECT_THAT(log, Contains(HasSubstr("revenue=4.99 currency=USD")));
}

}
