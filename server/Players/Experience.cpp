#include "server/Players/Experience.h"

#include <algorithm>

#include "core/Master/MasterDataCollection.h"

namespace server {

using Vorn::MasterDataCollection;

namespace {

// 0 for what is open to all; none for what takes something else than a rank.
template <class Row> std::optional<int64_t> RankFor(const Row& row) {
  if (row.conditionsType == "Level") return row.conditionsValue;
  return row.conditionsType.empty() ? std::optional<int64_t>(0) : std::nullopt;
}

// "「終電のあとで」「環状線ホーム」"; empty when none opens.
std::string StoriesBetween(int32_t before, int32_t now) {
  std::string titles;
  for (auto& story : MasterDataCollection::scenarioMaster.All()) {
    auto* group = MasterDataCollection::scenarioGroupMaster.FindById(story.groupId);
    auto own = RankFor(story), shared = group ? RankFor(*group) : std::nullopt;
    if (!own || !shared) continue;
    if (auto rank = std::max(*own, *shared); before < rank && rank <= now)
      titles += "「" + story.title + "」";
  }
  return titles;
}

}

base::Text AddExp(VORN::UserPropertyInfo& counters, int64_t exp) {
  counters.Exp += exp;
  auto before = counters.Rank;
  std::string description;
  for (auto& row : MasterDataCollection::GetAllUserExpTables()) {
    if (row.expMin > counters.Exp || row.rank <= counters.Rank) continue;
    counters.Rank = row.rank;
    description = row.description1.Str();
  }
  if (auto stories = StoriesBetween(before, counters.Rank); !stories.empty())
    description += (description.empty() ? "物語" : "、物語") + stories + "が読めます";
  return description;
}

}
