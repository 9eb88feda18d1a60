/*
 * Declares the rows of four gacha tables and a table class for each. A `GachaObzekt` row names up
 * to five lineups by id; a lineup row gives the group whose items it offers, so a draw leads from
 * gacha to lineup to the items with that `groupId`. Exchange items point back to their gacha
 * through `gachaId`. Nothing here checks that these ids lead anywhere.
 */
#pragma once

// Draws: what they cost, and which lineups they draw from.

#include "core/Master/Table.h"

// A draw that is on offer for a time.
struct GachaObzekt {
  // The generic code reaches the row type as `Container::Obzekt`, as `Fill` does, so each
  // container needs a nested type of this name. Designated initializers must follow the order in
  // which the members are declared.
  struct Obzekt {
    int64_t id = 0;
    base::Text name, rewardType;
    int32_t order = 0;
    base::Text homeBannerAsset, gachaBannerAsset, gachaBgAsset;
    // Three payment slots of type, id and count; a slot that a row made in memory doesn't name
    // keeps id 0 and count 0.
    base::Text payResource1Type;
    int64_t payResource1Id = 0, payResource1Count = 0;
    base::Text payResource2Type;
    int64_t payResource2Id = 0, payResource2Count = 0;
    base::Text payResource3Type;
    int64_t payResource3Id = 0, payResource3Count = 0;
    int64_t gachaPartLineup1Id = 0, gachaPartLineup2Id = 0, gachaPartLineup3Id = 0, gachaPartLineup4Id = 0,
            gachaPartLineup5Id = 0;
    // The rates go with the lineups by number: `gachaPartLineup2NormalRate` and
    // `gachaPartLineup2SpecialRate` both belong to `gachaPartLineup2Id`.
    int64_t gachaPartLineup1NormalRate = 0, gachaPartLineup2NormalRate = 0, gachaPartLineup3NormalRate = 0,
            gachaPartLineup4NormalRate = 0, gachaPartLineup5NormalRate = 0;
    int64_t gachaPartLineup1SpecialRate = 0, gachaPartLineup2SpecialRate = 0, gachaPartLineup3SpecialRate = 0,
            gachaPartLineup4SpecialRate = 0, gachaPartLineup5SpecialRate = 0;
    bool displays1Button = false, displays10Button = false;
    base::DateTime startAt, endAt, testStartAt, testEndAt;
    FIELDS(id, name, rewardType, order, homeBannerAsset, gachaBannerAsset, gachaBgAsset, payResource1Type,
           payResource1Id, payResource1Count, payResource2Type, payResource2Id, payResource2Count,
           payResource3Type, payResource3Id, payResource3Count, gachaPartLineup1Id, gachaPartLineup2Id,
           gachaPartLineup3Id, gachaPartLineup4Id, gachaPartLineup5Id, gachaPartLineup1NormalRate,
           gachaPartLineup2NormalRate, gachaPartLineup3NormalRate, gachaPartLineup4NormalRate,
           gachaPartLineup5NormalRate, gachaPartLineup1SpecialRate, gachaPartLineup2SpecialRate,
           gachaPartLineup3SpecialRate, gachaPartLineup4SpecialRate, gachaPartLineup5SpecialRate,
           displays1Button, displays10Button, startAt, endAt, testStartAt, testEndAt)
    BEITABLE(.AllowMissing = true)
  };
  // Loading asks the archive for the record of this name, so it must match the name that the
  // record was written under.
  static constexpr std::string_view Name = "GachaObzekt";
};

// What the points of a gacha can be changed into.
struct GachaExchangeItemObzekt {
  struct Obzekt {
    int64_t id = 0;
    int64_t gachaId = 0;
    base::Text contentType;
    int64_t contentId = 0;
    int64_t exchangePoint = 0;
    FIELDS(id, gachaId, contentType, contentId, exchangePoint)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "GachaExchangeItemObzekt";
};

// A named lineup that gachas share.
struct GachaPartLineupObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text name;
    // Matched against `groupId` of the items, not their `id`, so one lineup can have many items.
    int64_t gachaLineupItemGroupId = 0;
    FIELDS(id, name, gachaLineupItemGroupId)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "GachaPartLineupObzekt";
};

// One thing of a lineup with its weight.
struct GachaPartLineupItemObzekt {
  struct Obzekt {
    int64_t id = 0;
    int64_t groupId = 0;
    base::Text contentType;
    int64_t contentId = 0;
    int64_t weight = 0;
    int32_t pickUpCheck = 0;
    FIELDS(id, groupId, contentType, contentId, weight, pickUpCheck)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "GachaPartLineupItemObzekt";
};

namespace Vorn {

// Classes of their own rather than aliases, so finders can be added to one table without touching
// the others.
class GachaMaster : public MasterTable<GachaObzekt> {};
class GachaExchangeItemMaster : public MasterTable<GachaExchangeItemObzekt> {};
class GachaPartLineupMaster : public MasterTable<GachaPartLineupObzekt> {};
class GachaPartLineupItemMaster : public MasterTable<GachaPartLineupItemObzekt> {};

}
