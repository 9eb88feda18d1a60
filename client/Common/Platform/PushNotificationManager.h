#pragma once

// Notices from outside: messages that the server pushes become toasts, except in the middle of a battle, and
// the game schedules notices of its own on the device. Both begin with NotificationRegister, which the login
// calls.

#include <functional>

#include "base/Text.h"
#include "engine/Core/Routine.h"

namespace Vorn {

struct LocalNotificationDatum {
  base::Text Title = "", Body = "";
  int32_t AfterSecond = 0;
};

class PushNotificationManager {
public:
  // Asks for the permission first; the callback runs whatever the player answers.
  static void NotificationRegister(const std::function<void()>& callback);
  static engine::Routine<base::Text> GetTokenAsync();

  // The notice's id as text; empty before the registration.
  static base::Text SendLocalNotification(const LocalNotificationDatum& datum);
  static void LocalNotificationClearFromIdentifeir(const base::Text& identifier);
  static void LocalNotificationAllClear();

  static inline bool IsRegisteredLocalNotification = false;

private:
  static void RemoteNotificationRegister();
  static void LocalNotificationRegister();
  // The login asks for the token itself and sends it on, so there is nothing to do here.
  static void OnTokenReceived([[maybe_unused]] const base::Text& token) {}
  static void OnMessageReceived(const base::Text& body);
};

}
