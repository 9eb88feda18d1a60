#pragma once

// Texts and small questions that several circle screens share.

#include "client/Api/Circles/Delivery.h"
#include "core/Shared/Services/ReadTimes.h"
#include "core/Shared/Services/RewardInfo.h"

namespace Vorn {

class CircleUtility {
public:
  static std::string ConvertRequirementText(VORN::CircleRequirement requirement, int64_t requirementValue);
  static std::string ConvertActivityTimeText(std::optional<base::DateTime> startAt,
                                             std::optional<base::DateTime> endAt);
  // Empty for a reward without a name, and for one that the tables don't have.
  static std::string ConvertRewardNameText(const VORN::RewardInfo& info);
  // A player's text for one line of a row: its first line with words, and of that at most so many letters. An
  // emoji of several characters is one.
  static std::string Shortened(const std::string& text, std::size_t letters);

  // A user's or a tag's id, which records carry as decimal digits. None for what is no number.
  static std::optional<int64_t> ParseId(const base::Text& id);
  // When the player last read the chat of each subscribed circle.
  static VORN::ReadTimes ReadTimes();
  // Absent when nobody is.
  static CircleMemberRef FindMaster(const CircleMemberRefs& members);
  // The member is this device's player. False for an absent one.
  static bool IsPlayer(const CircleMemberRef& member);
};

}
