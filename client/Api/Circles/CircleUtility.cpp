#include "client/Api/Circles/CircleUtility.h"

#include "base/Format.h"
#include "base/ParseNumber.h"
#include "base/Utf.h"
#include "client/Api/People/ReadMark.h"
#include "core/Master/MasterDataCollection.h"
#include "core/State/Account.h"
#include "core/State/SaveDataUtility.h"
#include "engine/Draw/Clusters.h"

namespace Vorn {

std::string CircleUtility::ConvertRequirementText(VORN::CircleRequirement requirement,
                                                  int64_t requirementValue) {
  auto strength = requirementValue >= 1 ? base::Format("総戦力 {0:N0}以上", requirementValue) : "";
  if (requirement == VORN::CircleRequirement::Approval) {
    return strength.empty() ? "承認が必要" : "承認が必要, " + strength;
  }
  return requirement == VORN::CircleRequirement::None ? strength + "自動承認" : strength;
}

std::string CircleUtility::ConvertActivityTimeText(std::optional<base::DateTime> startAt,
                                                   std::optional<base::DateTime> endAt) {
  if (!startAt && !endAt) return "設定されていません";
  auto clock = [](auto& time) { return time ? base::ToText(*time, "HH:mm") : ""; };
  return clock(startAt) + "～" + clock(endAt);
}

std::string CircleUtility::ConvertRewardNameText(const VORN::RewardInfo& info) {
  using enum VORN::RewardContentType;
  auto nameOf = [](auto* row) { return row ? std::string(row->name) : std::string(); };
  switch (info.ContentType) {
  case Item: return nameOf(MasterDataCollection::FindItem(info.ContentId));
  case Skin: return nameOf(MasterDataCollection::FindSkin(info.ContentId));
  case CharacterCard: return nameOf(MasterDataCollection::FindCharacterCard(info.ContentId));
  case TacticsCard: return nameOf(MasterDataCollection::FindTacticsCard(info.ContentId));
  case Gem: return "煌貨";
  case Gold: return "ゴールド";
  case GachaGem: return "蒼環石";
  default: return "";
  }
}

std::string CircleUtility::Shortened(const std::string& text, std::size_t letters) {
  // Some begin with empty lines.
  auto line = base::ToUtf32(base::Trim(text));
  line.resize(std::min(line.find(U'\n'), line.size()));
  std::size_t end = 0;
  while (end < line.size() && letters-- > 0) {
    do ++end;
    while (engine::IsAttached(line, end));
  }
  return base::ToUtf8(line.substr(0, end)) + (end < line.size() ? "…" : "");
}

std::optional<int64_t> CircleUtility::ParseId(const base::Text& id) { return base::ParseNumber<int64_t>(id); }

VORN::ReadTimes CircleUtility::ReadTimes() {
  auto times = VORN::ReadTimes::Empty();
  for (auto& circle : Delivery::Circle::SubscribedCircles()) {
    times.Add(circle->Id, ReadMark(SaveDataUtility::GetTimeToReadCircleChat(circle->Id)));
  }
  return times;
}

CircleMemberRef CircleUtility::FindMaster(const CircleMemberRefs& members) {
  for (auto& member : members) {
    if (member->Hierarchy == VORN::MemberHierarchy::Master) return member;
  }
  return nullptr;
}

bool CircleUtility::IsPlayer(const CircleMemberRef& member) {
  return member && member->UserInfo && member->UserInfo->Id == Account::headerInfo->UserInfo->Id;
}

}
