#include "client/Common/Platform/PushNotificationManager.h"

#include "base/Clock.h"
#include "base/Enum.h"
#include "base/Log.h"
#include "base/ParseNumber.h"
#include "client/Common/Platform/LocalNotifications.h"
#include "client/Common/Platform/PushMessagingManager.h"
#include "client/Common/Platform/PushNotificationRequestAuthorization.h"
#include "client/Common/Platform/PushService.h"
#include "client/Ui/Overlays/ToasterManager.h"
#include "engine/Core/Scenes.h"

namespace Vorn {

namespace {
constexpr const char* ApplicationId = "vorn";
}

void PushNotificationManager::NotificationRegister(const std::function<void()>& callback) {
  PushNotificationRequestAuthorization::RequestAuthorization([&](bool isGranted) {
    if (isGranted) {
      RemoteNotificationRegister();
      LocalNotificationRegister();
    }
    callback();
  });
}

void PushNotificationManager::RemoteNotificationRegister() {
  if (!PushMessagingManager::IsInitialized()) return;
  // A second login in the same run must not show each message twice.
  static const auto program = std::make_shared<int>();
  PushService::TokenReceived().AddOnce(program.get(), program, OnTokenReceived);
  PushService::MessageReceived().AddOnce(program.get(), program, OnMessageReceived);
}

void PushNotificationManager::OnMessageReceived(const base::Text& body) {
  auto toasts = ToasterManager::Instance();
  if (!toasts || base::SameLetters(engine::Scenes::Current(), "Battle")) return;
  auto& toast = ToasterItem::Create();
  toast.SetText(body);
  toasts->AddToaster(toast, false);
}

engine::Routine<base::Text> PushNotificationManager::GetTokenAsync() {
  co_return co_await PushService::GetTokenAsync();
}

void PushNotificationManager::LocalNotificationRegister() {
  LocalNotifications::Register({.Id = ApplicationId, .Name = "通知", .Description = "ゲーム内情報の通知"});
  IsRegisteredLocalNotification = true;
  LocalNotificationAllClear();
}

void PushNotificationManager::LocalNotificationAllClear() { LocalNotifications::CancelAll(); }

void PushNotificationManager::LocalNotificationClearFromIdentifeir(const base::Text& identifier) {
  if (auto id = base::ParseNumber<int32_t>(identifier)) LocalNotifications::Cancel(*id);
}

base::Text PushNotificationManager::SendLocalNotification(const LocalNotificationDatum& datum) {
  if (!IsRegisteredLocalNotification) {
    base::Log::Warn("[LocalNotification] 登録が完了していません");
    return "";
  }
  auto at = base::Clock::Now() + base::TimeSpan::FromSeconds(datum.AfterSecond);
  return std::to_string(LocalNotifications::Schedule(datum.Title, datum.Body, "icon_0", at));
}

}
