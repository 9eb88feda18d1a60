#pragma once

// What a player meets from day to day who pays nothing, comes once a day, fights four battles alone and puts
// all coins into levels. Missions, bonuses, rewards, stages, seasons and stories are those of the game's
// tables; chances count with their average, so the same tables always bring the same days. What evolution
// costs is left out.

#include <filesystem>
#include <map>
#include <set>
#include <string>

#include "base/Time.h"
#include "tools/battle/Content.h"

namespace battle {

class Month {
public:
  // How often each battle is won is found out by so many tries.
  Month(const std::filesystem::path& content, int tries);

  // A line for each day that brings something new, then the goals that were never reached.
  std::string Play(int days);

private:
  struct Goal {
    int64_t period = 0;
    double value = 0, best = 0;
    bool isReached = false;
  };

  void Receive(const std::string& kind, int64_t id, double quantity);
  void ReceiveFile(const std::string& name);
  // What one draw from the group brings on the average.
  template <class Container> void ReceiveFrom(int64_t groupId, double times);
  void ReceiveLogin(int64_t rewardGroupId, int32_t day);
  void ReceiveSeason();
  void Fight();
  void Count(const std::string& deed, double count);
  double CountReached(const std::string& kind) const;
  void Grow();
  void Draw();
  void ReadStories();
  double WinRate(int64_t battleId);
  void Tell(const std::string& news) { news_ += (news_.empty() ? "" : ", ") + news; }
  const StageObzekt::Obzekt* StageAfter(int32_t order) const;

  const std::filesystem::path content_;
  const int tries_;
  const pack::World world_;
  base::DateTime today_;
  int day_ = 0;
  double stones_ = 0, coins_ = 0, tickets_ = 0, experience_ = 0, rankExperience_ = 0;
  int draws_ = 0, rank_ = 1;
  int32_t level_ = 1;
  const SeasonObzekt::Obzekt* season_ = nullptr;
  const StageObzekt::Obzekt* stage_ = nullptr;
  double progress_ = 0, bossFights_ = 0, contribution_ = 0;
  bool isBossFight_ = false;
  std::set<int64_t> stories_;
  std::map<int64_t, Goal> goals_;
  std::map<std::pair<int64_t, int32_t>, double> winRates_;
  std::string news_;
};

}
