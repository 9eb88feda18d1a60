// What a player wants to be notified of: in general, by one partner, by one circle. Everything is on until
// the player says otherwise.

#include "core/Shared/Services/NortificationSettingService.h"
#include "server/Circles/Circles.h"
#include "server/Transport/Refusal.h"
#include "server/World.h"

namespace server {

using namespace VORN;

namespace {

// Keeps one number per player and subject under a key such as "12 all" or "12 circle 7". All three
// kinds of flags share the shelf and the number doesn't say which kind it is, so the subject alone
// has to keep them apart.
class NotificationSettings {
public:
  explicit NotificationSettings(World& world) : settings_(world.Get<Database>(), "notification setting") {}

  // Nothing has to be stored for a new player, partner or circle, since a missing entry reads as
  // All.
  template <class Flags> Flags Get(int64_t userId, std::string_view subject) const {
    return Flags(settings_.Find(fmt::format("{} {}", userId, subject)).value_or(int32_t(Flags::All)));
  }
  template <class Flags> Flags Set(int64_t userId, std::string_view subject, Flags flags) {
    if (!Has(Flags::All, flags)) throw Refusal(InvalidArgument, "通知設定が正しくありません。");
    settings_.Put(fmt::format("{} {}", userId, subject), int32_t(flags));
    return flags;
  }

  void Forget(int64_t userId, std::string_view subject) {
    settings_.Remove(fmt::format("{} {}", userId, subject));
  }

private:
  Shelf<Text, int32_t> settings_;
};

}

void RegisterNotifications(World& world) {
  using Service = INortificationSettingService;
  auto& services = world.Get<Services>();
  auto& settings = world.Get<NotificationSettings>();
  // Both refuse a subject that isn't there, or isn't the caller's.
  auto partner = [&players = world.Get<Players>()](int64_t id) {
    return "partner " + players.Get(id).Info->Id;
  };
  auto& circles = world.Get<Circles>();
  auto circle = [&](const Caller& caller, int64_t id) {
    return fmt::format("circle {}", circles.GetAsMember(id, caller.userId).Info->Id);
  };
  // The key has to match the one that circle builds, or the entry would stay behind. A player who
  // joins the circle again then starts with everything on.
  circles.left.push_back(
      [&](int64_t circleId, int64_t userId) { settings.Forget(userId, fmt::format("circle {}", circleId)); });

  services.On(Service::GetUserNortificationSettingAsync, [&](const Caller& caller) {
    return settings.Get<UserNortificationSetting>(caller.userId, "all");
  });
  services.On(Service::SetUserNortificationSettingAsync,
              [&](const Caller& caller, UserNortificationSetting flags) {
                return settings.Set(caller.userId, "all", flags);
              });
  // Copies partner because that local ends with this function, while the handler is called later.
  // The name settings refers to an object of the world, so capturing it by reference is enough.
  services.On(Service::GetDMNortificationSettingAsync, [&, partner](const Caller& caller, int64_t id) {
    return settings.Get<DMNortificationSetting>(caller.userId, partner(id));
  });
  services.On(Service::SetDMNortificationSettingAsync,
              [&, partner](const Caller& caller, int64_t id, DMNortificationSetting flags) {
                return settings.Set(caller.userId, partner(id), flags);
              });
  services.On(Service::GetCircleNortificationSettingAsync, [&, circle](const Caller& caller, int64_t id) {
    return settings.Get<CircleNortificationSetting>(caller.userId, circle(caller, id));
  });
  // The subject is worked out before Set runs, so a caller who isn't a member is refused before
  // anything is stored.
  services.On(Service::SetCircleNortificationSettingAsync,
              [&, circle](const Caller& caller, int64_t id, CircleNortificationSetting flags) {
                return settings.Set(caller.userId, circle(caller, id), flags);
              });
}

}
