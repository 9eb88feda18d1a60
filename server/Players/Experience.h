#pragma once

#include "core/Master/MasterDataCollection.h"
#include "core/Shared/Services/UserInfo.h"

namespace server {

// Raises the player's rank when the experience is there; tells what the new rank brings.
inline base::Text AddExp(VORN::UserPropertyInfo& counters, int64_t exp) {
  counters.Exp += exp;
  base::Text description;
  for (auto& row : Vorn::MasterDataCollection::GetAllUserExpTables()) {
    if (row.expMin > counters.Exp || row.rank <= counters.Rank) continue;
    counters.Rank = row.rank;
    description = row.description1;
  }
  return description;
}

}
