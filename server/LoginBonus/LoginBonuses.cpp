/*
 * Shows a player the running login bonus sheets, moves each one on by at most one step per
 * Japanese day and hands over that day's rewards. The public Open passes each running row of the
 * four bonus tables to the template Open, which updates the stored progress and builds the answer
 * from it. ComeHome clears the unseen flags that the template sets. Both entry points load the
 * player's Sheets, change them and put them back within one database_.Change, and both count the
 * login.
 */
#include "server/LoginBonus/LoginBonuses.h"

#include "base/Clock.h"
#include "server/Content/ServerTables.h"
#include "server/Players/JapaneseTime.h"

namespace server {

using namespace VORN;

namespace {

using RewardRow = LoginBonusRewardObzekt::Obzekt;

// A day is a place in the sorted result, not its dayCount: rows with dayCount 1, 2 and 4 become
// days 1, 2 and 3 of the sheet.
std::vector<const RewardRow*> DaysOf(int64_t rewardGroupId) {
  std::vector<const RewardRow*> days;
  for (auto& row : ServerTables::loginBonusReward.All()) {
    if (row.rewardGroupId == rewardGroupId) days.push_back(&row);
  }
  std::ranges::sort(days, {}, &RewardRow::dayCount);
  return days;
}

List<Ref<LoginBonusRewardInfo>> RewardsOf(const RewardRow& day) {
  auto rewards = List<Ref<LoginBonusRewardInfo>>::Empty();
  auto add = [&](const Text& type, int64_t id, int64_t quantity) {
    if (quantity > 0) rewards.push_back(LoginBonusRewardInfo{id, type, quantity});
  };
  add(day.content1Type, day.content1Id, day.content1Quantity);
  add(day.content2Type, day.content2Id, day.content2Quantity);
  add(day.content3Type, day.content3Id, day.content3Quantity);
  return rewards;
}

std::vector<Gift> GiftsOf(const List<Ref<LoginBonusRewardInfo>>& rewards) {
  std::vector<Gift> gifts;
  for (auto& reward : rewards) {
    if (auto kind = base::ParseEnum<RewardContentType>(reward->ContentType))
      gifts.push_back({*kind, reward->ContentId, reward->ContentQuantity});
  }
  return gifts;
}

}

List<Ref<LoginBonusInfo>> LoginBonuses::Open(int64_t userId) {
  return database_.Change([&] {
    auto sheets = sheets_.Find(userId).value_or(Sheets{});
    auto opened = List<Ref<LoginBonusInfo>>::Empty();
    auto open = [&](LoginBonusKind kind, std::string_view name, const auto& table) {
      for (auto& row : table.All()) {
        if (auto term = calendar_.Running(name, row)) Open(kind, row, *term, userId, sheets, opened);
      }
    };
    open(LoginBonusKind::Normal, "LoginBonus", ServerTables::loginBonus);
    open(LoginBonusKind::Beginner, "BeginnerLoginBonus", ServerTables::beginnerLoginBonus);
    open(LoginBonusKind::Event, "EventLoginBonus", ServerTables::eventLoginBonus);
    open(LoginBonusKind::Special, "SpecialLoginBonus", ServerTables::specialLoginBonus);
    // The result doesn't matter here, because the sheets are stored in either case.
    CountLogin(userId, sheets);
    sheets_.Put(userId, sheets);
    return opened;
  });
}

void LoginBonuses::ComeHome(int64_t userId) {
  database_.Change([&] {
    auto sheets = sheets_.Find(userId).value_or(Sheets{});
    // Counts the login of a player who comes home without having opened the sheets that day.
    // LoginDay keeps the two paths from counting one day twice.
    bool isChanged = CountLogin(userId, sheets);
    // The |= doesn't short-circuit, so the flag of each sheet is cleared even after one was found
    // set.
    for (auto& sheet : sheets.List) isChanged |= std::exchange(sheet->IsUnseen, false);
    if (isChanged) sheets_.Put(userId, sheets);
  });
}

bool LoginBonuses::CountLogin(int64_t userId, Sheets& sheets) {
  // A clock that was ahead may have left a later day.
  auto today = JapaneseDay(base::Clock::UtcNow());
  if (std::exchange(sheets.LoginDay, today) == today) return false;
  if (deeds_) deeds_->Report(userId, Deed::Login);
  return true;
}

template <class Row>
void LoginBonuses::Open(LoginBonusKind kind, const Row& row, const Calendar::Term& term, int64_t userId,
                        Sheets& sheets, List<Ref<LoginBonusInfo>>& opened) {
  auto days = DaysOf(row.rewardGroupId);
  if (days.empty()) return;

  auto found = std::ranges::find_if(
      sheets.List, [&](auto& sheet) { return sheet->Kind == kind && sheet->BonusId == row.id; });
  if (found == sheets.List.end()) {
    sheets.List.push_back(Progress{.Kind = kind, .BonusId = row.id});
    found = sheets.List.end() - 1;
  }
  auto& progress = *found;
  auto today = JapaneseDay(base::Clock::UtcNow()), termDay = JapaneseDay(term.start);
  // Takes over a sheet stored without a term if its last day lies in this term. With termDay 100,
  // a LastDay of 103 keeps its Days, while 95 fails here and is reset by the next line.
  if (progress->TermDay == 0 && progress->LastDay >= termDay) progress->TermDay = termDay;
  if (progress->TermDay != termDay) *progress = {.Kind = kind, .BonusId = row.id, .TermDay = termDay};
  bool isNew = progress->LastDay != today;
  if (isNew) {
    // With 7 days, the next new day after the seventh starts a Normal sheet again at 1. Other
    // kinds return before they are added to opened, so they are still shown on the day of their
    // last reward but not afterwards.
    if (progress->Days >= int32_t(days.size())) {
      if (kind != LoginBonusKind::Normal) return;
      progress->Days = 0;
    }
    ++progress->Days;
    progress->LastDay = today;
    progress->IsUnseen = true;
  }

  LoginBonusInfo info{.Kind = kind,
                      .Id = row.id,
                      .RewardGroups = List<Ref<LoginBonusRewardGroupInfo>>::Empty(),
                      .TitleAsset = row.titleAsset,
                      .BannerAsset = row.bannerAsset};
  if (!term.IsEndless()) {
    info.StartAt = InJapan(term.start);
    info.EndAt = InJapan(term.end);
  }
  if constexpr (requires { row.voiceName; }) {
    info.Comment = row.comment;
    info.CharacterId = row.characterId;
    info.VoiceName = row.voiceName;
  }
  for (int32_t day = 1; auto* rewards : days) {
    bool isToday = day == progress->Days;
    // With Days at 3 and IsUnseen set, days 1 and 2 are Received, 3 is NowReceived and 4 onwards
    // NotReceived.
    auto status = day > progress->Days            ? LoginBonusRewardStatus::NotReceived
                  : isToday && progress->IsUnseen ? LoginBonusRewardStatus::NowReceived
                                                  : LoginBonusRewardStatus::Received;
    info.RewardGroups.push_back(LoginBonusRewardGroupInfo{RewardsOf(*rewards), status});
    // A repeated request on the same day gives the same answer but no second gift, since isNew is
    // then false.
    if (isToday && isNew) possessions_.Give(userId, GiftsOf(info.RewardGroups.back()->Rewards));
    ++day;
  }
  opened.push_back(info);
}

}
