#pragma once

// What players get for coming back and for reaching goals. The server gives it; the rows say what.

#include "core/Master/Table.h"

// The bonus that every login brings, presented by a fighter.
struct LoginBonusObzekt {
  struct Obzekt {
    int32_t id = 0;
    base::Text title, bannerAsset, titleAsset, comment;
    int64_t characterId = 0;
    base::Text voiceName;
    int64_t rewardGroupId = 0;
    base::DateTime startAt, endAt;
    FIELDS(id, title, bannerAsset, titleAsset, comment, characterId, voiceName, rewardGroupId, startAt, endAt)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "LoginBonusObzekt";
};

// A login bonus that lasts for a time, and has nobody to present it.
struct LimitedLoginBonus {
  int32_t id = 0;
  base::Text title, bannerAsset, titleAsset;
  int64_t rewardGroupId = 0;
  base::DateTime startAt, endAt;
  FIELDS(id, title, bannerAsset, titleAsset, rewardGroupId, startAt, endAt)
  BEITABLE(.AllowMissing = true)
};

// A bonus for new players.
struct BeginnerLoginBonusObzekt {
  using Obzekt = LimitedLoginBonus;
  static constexpr std::string_view Name = "BeginnerLoginBonusObzekt";
};

// A bonus for the days of an event.
struct EventLoginBonusObzekt {
  using Obzekt = LimitedLoginBonus;
  static constexpr std::string_view Name = "EventLoginBonusObzekt";
};

// A bonus for a special day.
struct SpecialLoginBonusObzekt {
  using Obzekt = LimitedLoginBonus;
  static constexpr std::string_view Name = "SpecialLoginBonusObzekt";
};

// The gifts of one day.
struct LoginBonusRewardObzekt {
  struct Obzekt {
    int64_t id = 0;
    int64_t rewardGroupId = 0;
    int32_t dayCount = 0;
    base::Text content1Type;
    int64_t content1Id = 0, content1Quantity = 0;
    base::Text content2Type;
    int64_t content2Id = 0, content2Quantity = 0;
    base::Text content3Type;
    int64_t content3Id = 0, content3Quantity = 0;
    FIELDS(id, rewardGroupId, dayCount, content1Type, content1Id, content1Quantity, content2Type, content2Id,
           content2Quantity, content3Type, content3Id, content3Quantity)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "LoginBonusRewardObzekt";
};

// A goal and its reward.
struct MissionObzekt {
  struct Obzekt {
    int64_t id = 0;
    int64_t groupId = 0;
    base::Text text, condition, conditionGroupKind;
    int64_t conditionValue = 0;
    base::Text contentType;
    int64_t contentId = 0, contentQuantity = 0;
    int64_t honorId = 0;
    FIELDS(id, groupId, text, condition, conditionGroupKind, conditionValue, contentType, contentId,
           contentQuantity, honorId)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "MissionObzekt";
};

// Missions that run together.
struct MissionGroupObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text missionGroupKind;
    bool isVisible = false;
    base::DateTime startAt, endAt, testStartAt, testEndAt;
    FIELDS(id, missionGroupKind, isVisible, startAt, endAt, testStartAt, testEndAt)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "MissionGroupObzekt";
};

namespace Vorn {

class LoginBonusMaster : public MasterTable<LoginBonusObzekt> {};
class BeginnerLoginBonusMaster : public MasterTable<BeginnerLoginBonusObzekt> {};
class EventLoginBonusMaster : public MasterTable<EventLoginBonusObzekt> {};
class SpecialLoginBonusMaster : public MasterTable<SpecialLoginBonusObzekt> {};
class LoginBonusRewardMaster : public MasterTable<LoginBonusRewardObzekt> {};
class MissionMaster : public MasterTable<MissionObzekt> {};
class MissionGroupMaster : public MasterTable<MissionGroupObzekt> {};

}
