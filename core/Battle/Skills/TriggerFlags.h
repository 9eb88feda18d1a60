#pragma once

#include <cstdint>
#include <vector>

#include "base/Enum.h"

namespace Battle {

// What has happened to each piece in the running tick, for the triggers of passive skills. (Trigger管理:
// keeper of triggers)
class Trigger管理 {
public:
  MEMBER_ENUM(TriggerFlag, None = 0, Enter = 1, Damaged = 16, Blocked = 32, Defeated = 64, WalkAttacked = 128,
              FlyAttacked = 256, TimeInterval = 512, Destruct = 1024)

  void SetFlag(int32_t id, TriggerFlag flag);
  bool IsFlag(int32_t id, TriggerFlag flag) const;
  // The tick is over.
  void Reset();

private:
  // By piece, whose ids count from 0.
  std::vector<int32_t> FlagData;
};

}
