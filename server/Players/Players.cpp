#include "server/Players/Players.h"

#include "base/Clock.h"
#include "base/Utf.h"
#include "core/Shared/Services/UserService.h"
#include "server/Players/JapaneseTime.h"
#include "server/Players/Names.h"
#include "server/Players/SearchForm.h"

namespace server {

using namespace VORN;

namespace {

constexpr size_t MaxIntroductionLength = 200;
// Far more than any push service hands out. The token lies in a record that every look at the player reads.
constexpr size_t MaxPushTokenLength = 4096;

void CheckGender(UserGender gender) {
  if (base::EnumName(gender).empty()) throw Refusal(InvalidArgument, "性別が正しくありません。");
}

}

void Players::Create(int64_t userId, uint64_t code, const Text& name, UserGender gender) {
  CheckGender(gender);
  Player player;
  player.Info = UserInfo{.Id = std::to_string(userId), .Name = name, .Gender = gender, .Code = code};
  player.Info->UserPropertyInfo = UserPropertyInfo{};
  player.Info->ActiveTime = List<DateTime>::Empty();
  player.Info->Circles = List<Ref<UserCircleInfo>>::Empty();
  player.Info->Honors = List<Ref<UserHonorInfo>>::Empty();
  player.Gems = GemInfo{};
  players_.Put(userId, player);
  names_.Put(name, userId);
  searched_.Put(SearchForm(name), userId);
  for (auto& listener : created) listener(userId);
}

void Players::Rename(int64_t userId, const Text& name) {
  Change(userId, [&](Player& player) {
    auto old = std::exchange(player.Info->Name, name);
    names_.Remove(old);
    if (searched_.Find(SearchForm(old)) == userId) searched_.Remove(SearchForm(old));
    names_.Put(name, userId);
    searched_.Put(SearchForm(name), userId);
  });
}

std::optional<int64_t> Players::Search(const Text& name) const {
  auto exact = FindByName(base::Trim(name));
  return exact ? exact : searched_.Find(SearchForm(name));
}

void Players::NoteLogin(int64_t userId) {
  auto info = Change(userId, [](Player& player) { player.LastLoginAt = base::Clock::UtcNow(); });
  // Players from before this shelf are not on it.
  auto form = SearchForm(info->Name);
  if (!searched_.Contains(form)) searched_.Put(form, userId);
}

Player Players::Find(int64_t userId) const {
  auto player = players_.Find(userId);
  if (!player) throw Refusal(NotFound, "プレイヤーが見つかりません。");
  return *player;
}

Player Players::Get(int64_t userId) const {
  auto player = Find(userId);
  HideUnknown(*player.Info);
  return player;
}

void Players::Put(int64_t userId, Player& player, UnknownContent<UserInfo>& unknown) {
  unknown.PutBack(*player.Info);
  players_.Put(userId, player);
  // The caller answers with it.
  HideUnknown(*player.Info);
}

void RegisterPlayers(Services& services, Players& players) {
  services.On(IUserService::UpdateProfileGenderAsync, [&](const Caller& caller, UserGender gender) {
    CheckGender(gender);
    return players.Change(caller.userId, [&](Player& player) { player.Info->Gender = gender; });
  });
  services.On(
      IUserService::UpdateProfileIntroductionAsync, [&](const Caller& caller, const Text& introduction) {
        auto checked = CheckPage(introduction, "自己紹介", MaxIntroductionLength);
        return players.Change(caller.userId, [&](Player& player) { player.Info->Introduction = checked; });
      });
  services.On(
      IUserService::UpdateProfileActiveTimeAsync,
      [&](const Caller& caller, int32_t startHour, int32_t startMinute, int32_t endHour, int32_t endMinute) {
        List<DateTime> times{TimeOfDay(startHour, startMinute), TimeOfDay(endHour, endMinute)};
        return players.Change(caller.userId, [&](Player& player) { player.Info->ActiveTime = times; });
      });
  services.On(IUserService::SetRegistrationTokenAsync, [&](const Caller& caller, const Text& token) {
    if (token.size() > MaxPushTokenLength) throw Refusal(InvalidArgument, "端末の情報が正しくありません。");
    return players.Change(caller.userId, [&](Player& player) { player.PushToken = token; });
  });

  services.On(IUserService::GetUserByIdAsync,
              [&](const Caller&, int64_t id) { return players.Get(id).Info; });
  services.On(IUserService::GetUserByNameAsync, [&](const Caller&, const Text& name) {
    return players.Get(players.Search(name).value_or(0)).Info;
  });
}

}
