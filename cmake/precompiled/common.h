#pragma once

#include <algorithm>
#include <cmath>
#include <deque>
#include <map>
#include <ranges>
#include <set>
#include <sstream>
#include <thread>
#include <unordered_set>

#include <fmt/format.h>

#include "base/Clock.h"
#include "base/Format.h"
#include "base/Log.h"
#include "base/Random.h"
#include "base/Task.h"
#include "core/Master/MasterDataCollection.h"
#include "core/Shared/Services/BadgeService.h"
#include "core/Shared/Services/CardInfo.h"
#include "core/Shared/Services/CardService.h"
#include "core/Shared/Services/CircleInfo.h"
#include "core/Shared/Services/CircleService.h"
#include "core/Shared/Services/DirectMessageSettingService.h"
#include "core/Shared/Services/GachaService.h"
#include "core/Shared/Services/GiftService.h"
#include "core/Shared/Services/HeaderService.h"
#include "core/Shared/Services/ItemBoxService.h"
#include "core/Shared/Services/ItemInfo.h"
#include "core/Shared/Services/LoginServices.h"
#include "core/Shared/Services/ReadTimes.h"
#include "core/Shared/Services/RewardInfo.h"
#include "core/Shared/Services/ShopService.h"
#include "core/Shared/Services/UserInfo.h"
