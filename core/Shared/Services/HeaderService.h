#pragma once

// The header: who the player is, what there is to pay with, and the stamina in each circle.

#include "core/Shared/Service.h"
#include "core/Shared/Services/GachaService.h"
#include "core/Shared/Services/ItemInfo.h"
#include "core/Shared/Services/UserInfo.h"

namespace VORN {

struct CircleStaminaInfo {
  int64_t CircleId = 0;
  int32_t Stamina = 0;
  DateTimeOffset FullRecoverAt;
  std::optional<DateTimeOffset> LastUseStaminaAt;
  List<Ref<ShareGachaInfo>> ShareGachaInfoList;
  FIELDS(CircleId, Stamina, FullRecoverAt, LastUseStaminaAt, ShareGachaInfoList)
};

struct HeaderInfo {
  Ref<::VORN::UserInfo> UserInfo;
  Ref<::VORN::GemInfo> GemInfo;
  // One for each circle that the player has joined.
  List<Ref<CircleStaminaInfo>> CircleStaminaInfoList;
  FIELDS(UserInfo, GemInfo, CircleStaminaInfoList)
};

CONTRACT(IHeaderService, HeaderServiceClient,
  (GetHeaderInfoAsync, Header | Reads, Ref<HeaderInfo>()))

}
