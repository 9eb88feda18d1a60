/*
 * Simulates how one player gets on, day by day, with averages instead of luck: a win rate of .6
 * brings .6 of a win and .6 of its rewards. Play leads each day from gifts through growth, fights
 * and draws to stories. Gifts pass through Receive, which adds them to the stores that Grow and
 * Draw spend, while Count moves missions on and may hand out gifts in turn. What is worth telling
 * collects in the news until Play writes the day's line.
 */
#include "tools/battle/Month.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <sstream>

#include <fmt/format.h>

#include "base/Clock.h"
#include "base/Home.h"
#include "core/Cards/CardServiceHelper.h"
#include "core/Master/AllTables.h"
#include "tools/pack/ServerFiles.h"

namespace battle {

namespace {

// Fight divides the stamina in whole numbers, 10 / 4 = 2 for a battle.
constexpr int BattlesADay = 4, CardsInDeck = 8, StaminaADay = 10, EventDays = 28;
constexpr double StonesForTen = 3000;
// The shop's price of experience, in coins.
constexpr double CoinsForExperience = 1.2;
// The levels of a card of four stars stand for all.
constexpr int64_t LevelGroup = 4;

}

Month::Month(const std::filesystem::path& content, int tries)
    : content_(content), tries_(tries), world_(Content::Load(content)) {
  // Starts at noon on the first of the current month, whatever day it is run.
  auto now = base::Clock::UtcNow();
  today_ = base::DateTime(now.Year(), now.Month(), 1, 12);
}

std::string Month::Play(int days) {
  std::string report = "day  rank  deck  draws  stones  stage           new\n";
  ReceiveFile("NewPlayer.txt");
  ReceiveFile("WelcomePresents.txt");
  draws_ = 10; // the first draw
  for (day_ = 1; day_ <= days; ++day_, today_ = today_ + base::TimeSpan::FromDays(1)) {
    auto& seasons = world_.RowsOf<SeasonObzekt>();
    // Takes the first season that hasn't ended, so the rows must be sorted by their end.
    auto season = std::ranges::find_if(seasons, [&](auto& row) { return today_ < row.endAt; });
    if (season_ != &*season) {
      // The old season is paid before the pointer moves on, because its reward group is read
      // through it. On the first day there is none to pay.
      if (season_) ReceiveSeason();
      season_ = &*season;
      // The lowest possible order makes StageAfter return the season's first stage.
      stage_ = StageAfter(std::numeric_limits<int32_t>::min());
      progress_ = bossFights_ = 0;
      isBossFight_ = false;
      Tell("season");
    }
    // The weekly row starts again on day 8, as 7 % 7 + 1 = 1, and the event's on day 29. The
    // beginner's days just count on, and where no row has that day nothing is given.
    ReceiveLogin(world_.RowsOf<LoginBonusObzekt>()[0].rewardGroupId, (day_ - 1) % 7 + 1);
    ReceiveLogin(world_.RowsOf<BeginnerLoginBonusObzekt>()[0].rewardGroupId, day_);
    ReceiveLogin(world_.RowsOf<EventLoginBonusObzekt>()[0].rewardGroupId, (day_ - 1) % EventDays + 1);
    // Whatever can be done alone and at will is done once a day.
    for (auto* deed :
         {"Login", "EnhanceCard", "EnhanceSkill", "EvolveCard", "AwakeCard", "ChangeSkin", "SaveDeck", "Buy",
          "OpenChest", "JoinCircle", "SendChat", "SendStamp", "Like", "ReadStory"})
      Count(deed, 1);
    if (day_ % 5 == 0) Count("RecoverStamina", 1);
    // Growing before the fights lets the morning's gifts raise the win rate; the second call
    // spends what fights and missions brought.
    Grow();
    for (int battle = 0; battle < BattlesADay; ++battle) Fight();
    // The number is ignored for this deed, as Count works out the total anew. It comes after the
    // fights so that missions cleared by them are included.
    Count("MissionClear", 0);
    Grow();
    Draw();
    ReadStories();
    if (news_.empty()) continue;
    report += fmt::format("{:3} {:5} {:5} {:6} {:7.0f}  {} {}\n", day_, rank_, level_, draws_, stones_,
                          stage_->name, isBossFight_ ? "(boss): " + news_ : ": " + news_);
    news_.clear();
  }
  for (auto& mission : world_.RowsOf<MissionObzekt>()) {
    // A mission that was never counted gets an empty goal here and so appears in the list too.
    auto& goal = goals_[mission.id];
    if (!goal.isReached)
      report += fmt::format("never: {} ({:.0f} of {})\n", mission.text, goal.best, mission.conditionValue);
  }
  return report;
}

void Month::Receive(const std::string& kind, int64_t id, double quantity) {
  if (kind == "GachaGem") stones_ += quantity;
  if (kind == "Gold") coins_ += quantity;
  if (kind != "Item") return;
  auto* item = world_.Find<ItemObzekt>(id);
  if (!item) return;
  if (item->type == "Enhancement") experience_ += double(item->effectValue1) * quantity;
  if (item->type == "Ticket") tickets_ += quantity;
  auto* chest = item->type == "Chest" ? world_.Find<ChestItemObzekt>(id) : nullptr;
  // Chests are opened at once, and what they hold comes back through Receive, so a chest inside a
  // chest is opened as well.
  if (chest) ReceiveFrom<ChestLineupItemObzekt>(chest->lineupGroupId, quantity);
}

void Month::ReceiveFile(const std::string& name) {
  pack::Problems problems;
  std::istringstream lines(
      pack::ReadServerFile(name, base::ReadFile(content_ / "server" / name), world_, {}, problems));
  for (std::string line, kind; std::getline(lines, line);) {
    int64_t id = 0;
    double quantity = 0;
    if (std::istringstream(line) >> kind >> id >> quantity) Receive(kind, id, quantity);
  }
}

// Gives every row of the group its average share instead of drawing one. With weights 30 and 10,
// two times and a quantity of 100, the first row yields 100 * 2 * 30 / 40 = 150. A group without
// rows gives nothing and never reaches the division.
template <class Container> void Month::ReceiveFrom(int64_t groupId, double times) {
  double all = 0;
  auto& rows = world_.RowsOf<Container>();
  for (auto& row : rows) all += row.groupId == groupId ? row.weight : 0;
  for (auto& row : rows) {
    if (row.groupId == groupId)
      Receive(row.contentType, row.contentId, row.contentQuantity * times * row.weight / all);
  }
}

void Month::ReceiveLogin(int64_t rewardGroupId, int32_t day) {
  for (auto& row : world_.RowsOf<LoginBonusRewardObzekt>()) {
    if (row.rewardGroupId != rewardGroupId || row.dayCount != day) continue;
    Receive(row.content1Type, row.content1Id, double(row.content1Quantity));
    Receive(row.content2Type, row.content2Id, double(row.content2Quantity));
    Receive(row.content3Type, row.content3Id, double(row.content3Quantity));
  }
}

void Month::ReceiveSeason() {
  for (auto& row : world_.RowsOf<SeasonRewardObzekt>()) {
    // The contribution has fractions while the brackets are whole numbers. The added 1 closes the
    // gap: a bracket up to 99 also takes 99.5.
    if (row.groupId != season_->seasonRewardGroupId || contribution_ < double(row.contributionStart) ||
        contribution_ >= double(row.contributionEnd) + 1)
      continue;
    Receive(row.content1Type, row.content1Id, row.content1Quantity);
    Receive(row.content2Type, row.content2Id, row.content2Quantity);
    Receive(row.content3Type, row.content3Id, row.content3Quantity);
  }
  contribution_ = 0;
}

// The battle that wears the stage down most, as far as the day's stamina lasts.
void Month::Fight() {
  const BattleObzekt::Obzekt* best = nullptr;
  auto groupId = isBossFight_ ? stage_->bossBattleGroupId : stage_->normalBattleGroupId;
  for (auto& group : world_.RowsOf<BattleGroupObzekt>()) {
    if (group.groupId != groupId) continue;
    for (auto id : {group.battle1Id, group.battle2Id, group.battle3Id, group.battle4Id}) {
      auto* battle = world_.Find<BattleObzekt>(id);
      // The first battle found is accepted whatever its stamina, so that there is something to
      // fight. Later ones must cost no more than 2, and against a boss they aren't considered.
      if (!battle || (best && (isBossFight_ || battle->stamina > StaminaADay / BattlesADay))) continue;
      // Compares the average progress: a rate of .5 with 30 gives 15 and beats .9 with 10, which
      // gives 9.
      if (!best || WinRate(id) * battle->progress > WinRate(best->id) * best->progress) best = battle;
    }
  }
  double wins = WinRate(best->id);
  ReceiveFrom<BattleRewardObzekt>(best->winRewardGroupId, wins * best->winRewardCount);
  rankExperience_ += wins * best->winExp;
  contribution_ += wins * best->baseContribution;
  Count("FightBattle", 1);
  Count("WinBattle", wins);
  if (!isBossFight_) {
    progress_ += wins * best->progress;
    // The boss waits for the next call, which then chooses from the boss's group.
    if (progress_ < stage_->durability) return;
    isBossFight_ = true;
    bossFights_ = 0;
    return;
  }
  // Win chances add up until half a win is reached, when the boss counts as beaten. At a rate of
  // .2 that takes three fights.
  if ((bossFights_ += wins) < 0.5) return;
  Count("DefeatBoss", 1);
  auto* next = StageAfter(stage_->order);
  Tell("boss beaten");
  // After the last stage there is no next, and the same one begins again with its progress at
  // zero.
  if (next) stage_ = next;
  progress_ = 0;
  isBossFight_ = false;
}

// The missions of that kind that are cleared today, but for those that count missions.
double Month::CountReached(const std::string& kind) const {
  return double(std::ranges::count_if(world_.RowsOf<MissionObzekt>(), [&](auto& mission) {
    // Missions without a goal haven't been counted yet and are left out; find doesn't add one, as
    // this method is const.
    auto goal = goals_.find(mission.id);
    return mission.condition != "MissionClear" && goal != goals_.end() &&
           world_.Find<MissionGroupObzekt>(mission.groupId)->missionGroupKind == kind &&
           goal->second.value >= double(mission.conditionValue);
  }));
}

void Month::Count(const std::string& deed, double count) {
  for (auto& mission : world_.RowsOf<MissionObzekt>()) {
    if (mission.condition != deed) continue;
    auto kind = world_.Find<MissionGroupObzekt>(mission.groupId)->missionGroupKind;
    // Names the stretch of time in which the mission counts. For events, days 1 to 28 give 0 and
    // day 29 gives 1. Other kinds stay at 0 and never start over.
    int64_t period = kind == "Daily"     ? day_
                     : kind == "Monthly" ? today_.Month()
                     : kind == "Season"  ? season_->id
                     : kind == "Event"   ? (day_ - 1) / EventDays
                                         : 0;
    auto& goal = goals_[mission.id];
    // A new period restarts the value but keeps the best result and the mark, which the closing
    // report needs.
    if (goal.period != period) goal = {.period = period, .best = goal.best, .isReached = goal.isReached};
    double before = goal.value;
    goal.value = deed == "MissionClear" ? CountReached(mission.conditionGroupKind) : goal.value + count;
    goal.best = std::max(goal.best, goal.value);
    // Pays just when the goal is crossed. With a goal of 3, going from 2 to 3 pays and from 3 to 4
    // doesn't, until a new period restarts the value.
    if (before >= double(mission.conditionValue) || goal.value < double(mission.conditionValue)) continue;
    goal.isReached = true;
    Receive(mission.contentType, mission.contentId, double(mission.contentQuantity));
  }
}

// All cards of the deck grow together.
void Month::Grow() {
  auto& levels = world_.RowsOf<LevelTableObzekt>();
  while (true) {
    auto row = std::ranges::find_if(
        levels, [&](auto& each) { return each.groupId == LevelGroup && each.level == level_; });
    if (row == levels.end()) return;
    // Coins buy only the experience that is lacking. If a card needs 100, the deck needs 800; with
    // 500 at hand, 300 are bought for 360 coins, and the cost of enhancing comes on top.
    double need = double(row->exp) * CardsInDeck, bought = std::max(need - experience_, 0.0);
    double price =
        bought * CoinsForExperience + Vorn::CardServiceHelper::CalcCostToEnhance(level_, int64_t(need));
    if (price > coins_) return;
    coins_ -= price;
    // What exceeds the need stays for the next level: 1000 at hand and 800 needed leave 200.
    experience_ += bought - need;
    ++level_;
  }
}

void Month::Draw() {
  int before = draws_;
  // 7000 stones make twenty draws and leave 1000.
  for (; stones_ >= StonesForTen; stones_ -= StonesForTen) {
    draws_ += 10;
    if (day_ > 1) Tell("ten draws");
  }
  draws_ += int(tickets_);
  // Average gifts leave parts of tickets. Of 2.6 two are drawn, and .6 waits for more.
  tickets_ -= std::floor(tickets_);
  Count("Draw", draws_ - before);
}

void Month::ReadStories() {
  for (auto& row : world_.RowsOf<UserExpTableObzekt>()) {
    // Takes the highest rank within reach, in whatever order the rows stand. It must precede the
    // stories, which ask for the rank.
    if (double(row.expMin) <= rankExperience_) rank_ = std::max(rank_, row.rank);
  }
  for (auto& story : world_.RowsOf<ScenarioObzekt>()) {
    // The insertion stands last, so a story is marked as read only once its rank is reached, and
    // is told once.
    if (story.conditionsType == "Level" && story.conditionsValue <= rank_ && stories_.insert(story.id).second)
      Tell("story " + story.title);
  }
}

double Month::WinRate(int64_t battleId) {
  // Every third level is near enough.
  int32_t level = std::max(level_ / 3 * 3, 1);
  // Simulating is slow, so each pair of battle and level is played once and remembered. Level 11
  // uses the result for 9, and levels 1 and 2 share that for 1.
  auto [found, isNew] = winRates_.try_emplace({battleId, level}, 0);
  if (isNew) found->second = double(Content::CountWins(battleId, {1, level}, tries_)) / tries_;
  return found->second;
}

// Finds the lowest order above the given one, so the rows needn't be sorted. Returns null after
// the last stage; the season must be set before.
const StageObzekt::Obzekt* Month::StageAfter(int32_t order) const {
  const StageObzekt::Obzekt* next = nullptr;
  for (auto& stage : world_.RowsOf<StageObzekt>()) {
    if (stage.groupId == season_->stageGroupId && stage.order > order && (!next || stage.order < next->order))
      next = &stage;
  }
  return next;
}

}
