/*
 * Describes the enemy side of a battle as tables that refer to each other by id. A wave group
 * lists waves, a wave lists squads with their starting times, and a squad lists enemies and names
 * the track they walk. Callers take each step themselves with FindById on the next table's master;
 * nothing here follows an id or checks that its row exists. Numbered columns are read as arrays
 * through Slots, built anew at each call with the empty entries still in place.
 */
#pragma once

// What comes at the players: waves of squads, the tracks that squads walk, and the enemies in them.

#include "core/Master/Table.h"

// The waves that may be played at one stage of an operation; the server picks.
struct WaveGroupObzekt {
  struct Obzekt {
    int64_t id = 0;
    // 0 or less: empty
    int32_t waveId1 = 0, waveId2 = 0, waveId3 = 0, waveId4 = 0, waveId5 = 0, waveId6 = 0, waveId7 = 0,
            waveId8 = 0, waveId9 = 0, waveId10 = 0;
    // Slots takes columns by their place in this list, not by name. waveId1 is at place 1,
    // counting from 0, so the ten are places 1 to 10. Another int32_t column put after waveId2
    // would be taken as the third wave and push waveId10 out without an error; a column of another
    // type there stops the compiler.
    FIELDS(id, waveId1, waveId2, waveId3, waveId4, waveId5, waveId6, waveId7, waveId8, waveId9, waveId10)
    BEITABLE(.AllowMissing = true)

    auto WaveIds() const { return Vorn::Slots<int32_t, 10, &Obzekt::waveId1>(*this); }
  };
  static constexpr std::string_view Name = "WaveGroupObzekt";
};

// A grid, perhaps a boss that stands on it, and the squads that walk in.
struct WaveObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text mapChipName, backGround;
    int32_t combatZoneId = 0;
    int32_t fixedBossId = 0; // 0 or less: none
    int32_t timeLimit = 0;   // seconds
    // A squad below 1 leaves its pair empty; it starts after waitTime seconds.
    int32_t enemySquadId1 = 0, waitTime1 = 0, enemySquadId2 = 0, waitTime2 = 0, enemySquadId3 = 0,
            waitTime3 = 0, enemySquadId4 = 0, waitTime4 = 0, enemySquadId5 = 0, waitTime5 = 0,
            enemySquadId6 = 0, waitTime6 = 0, enemySquadId7 = 0, waitTime7 = 0, enemySquadId8 = 0,
            waitTime8 = 0, enemySquadId9 = 0, waitTime9 = 0, enemySquadId10 = 0, waitTime10 = 0,
            enemySquadId11 = 0, waitTime11 = 0, enemySquadId12 = 0, waitTime12 = 0, enemySquadId13 = 0,
            waitTime13 = 0, enemySquadId14 = 0, waitTime14 = 0, enemySquadId15 = 0, waitTime15 = 0,
            enemySquadId16 = 0, waitTime16 = 0, enemySquadId17 = 0, waitTime17 = 0, enemySquadId18 = 0,
            waitTime18 = 0, enemySquadId19 = 0, waitTime19 = 0, enemySquadId20 = 0, waitTime20 = 0,
            enemySquadId21 = 0, waitTime21 = 0, enemySquadId22 = 0, waitTime22 = 0, enemySquadId23 = 0,
            waitTime23 = 0, enemySquadId24 = 0, waitTime24 = 0, enemySquadId25 = 0, waitTime25 = 0,
            enemySquadId26 = 0, waitTime26 = 0, enemySquadId27 = 0, waitTime27 = 0, enemySquadId28 = 0,
            waitTime28 = 0, enemySquadId29 = 0, waitTime29 = 0, enemySquadId30 = 0, waitTime30 = 0;
    // Squad and wait must alternate without a gap: enemySquadId1 is at place 6 and waitTime1 at 7,
    // and Slots steps by 2, the number of columns it is given. Squad 30 is thus read from places
    // 64 and 65.
    FIELDS(id, mapChipName, backGround, combatZoneId, fixedBossId, timeLimit, enemySquadId1, waitTime1,
           enemySquadId2, waitTime2, enemySquadId3, waitTime3, enemySquadId4, waitTime4, enemySquadId5,
           waitTime5, enemySquadId6, waitTime6, enemySquadId7, waitTime7, enemySquadId8, waitTime8,
           enemySquadId9, waitTime9, enemySquadId10, waitTime10, enemySquadId11, waitTime11, enemySquadId12,
           waitTime12, enemySquadId13, waitTime13, enemySquadId14, waitTime14, enemySquadId15, waitTime15,
           enemySquadId16, waitTime16, enemySquadId17, waitTime17, enemySquadId18, waitTime18, enemySquadId19,
           waitTime19, enemySquadId20, waitTime20, enemySquadId21, waitTime21, enemySquadId22, waitTime22,
           enemySquadId23, waitTime23, enemySquadId24, waitTime24, enemySquadId25, waitTime25, enemySquadId26,
           waitTime26, enemySquadId27, waitTime27, enemySquadId28, waitTime28, enemySquadId29, waitTime29,
           enemySquadId30, waitTime30)
    BEITABLE(.AllowMissing = true)

    struct Squad {
      // Slots fills this in the order of its column arguments. Both are int32_t, so swapping the
      // two here but not in Squads() would still compile and exchange ids with seconds.
      int32_t enemySquadId, waitTime;
    };
    // Entry i is pair i + 1: Squads()[2] holds enemySquadId3 and waitTime3, from places 10 and 11.
    // Thirty entries come back even if the wave uses two, so test each id first.
    auto Squads() const { return Vorn::Slots<Squad, 30, &Obzekt::enemySquadId1, &Obzekt::waitTime1>(*this); }
  };
  static constexpr std::string_view Name = "WaveObzekt";
};

// Enemies that follow each other along one track.
struct EnemySquadObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text name;
    int32_t trackId = 0;
    // The wait is in milliseconds; a pair without at least one battle tick of it is empty.
    int32_t enemyId1 = 0, enemyWait1 = 0, enemyId2 = 0, enemyWait2 = 0, enemyId3 = 0, enemyWait3 = 0,
            enemyId4 = 0, enemyWait4 = 0, enemyId5 = 0, enemyWait5 = 0, enemyId6 = 0, enemyWait6 = 0,
            enemyId7 = 0, enemyWait7 = 0, enemyId8 = 0, enemyWait8 = 0, enemyId9 = 0, enemyWait9 = 0,
            enemyId10 = 0, enemyWait10 = 0, enemyId11 = 0, enemyWait11 = 0, enemyId12 = 0, enemyWait12 = 0,
            enemyId13 = 0, enemyWait13 = 0, enemyId14 = 0, enemyWait14 = 0, enemyId15 = 0, enemyWait15 = 0,
            enemyId16 = 0, enemyWait16 = 0, enemyId17 = 0, enemyWait17 = 0, enemyId18 = 0, enemyWait18 = 0,
            enemyId19 = 0, enemyWait19 = 0, enemyId20 = 0, enemyWait20 = 0, enemyId21 = 0, enemyWait21 = 0,
            enemyId22 = 0, enemyWait22 = 0, enemyId23 = 0, enemyWait23 = 0, enemyId24 = 0, enemyWait24 = 0,
            enemyId25 = 0, enemyWait25 = 0, enemyId26 = 0, enemyWait26 = 0, enemyId27 = 0, enemyWait27 = 0,
            enemyId28 = 0, enemyWait28 = 0, enemyId29 = 0, enemyWait29 = 0, enemyId30 = 0, enemyWait30 = 0;
    // The pairs run from place 3 to place 62. A new column belongs before enemyId1 or after
    // enemyWait30, where it leaves the distance of 2 alone.
    FIELDS(id, name, trackId, enemyId1, enemyWait1, enemyId2, enemyWait2, enemyId3, enemyWait3, enemyId4,
           enemyWait4, enemyId5, enemyWait5, enemyId6, enemyWait6, enemyId7, enemyWait7, enemyId8, enemyWait8,
           enemyId9, enemyWait9, enemyId10, enemyWait10, enemyId11, enemyWait11, enemyId12, enemyWait12,
           enemyId13, enemyWait13, enemyId14, enemyWait14, enemyId15, enemyWait15, enemyId16, enemyWait16,
           enemyId17, enemyWait17, enemyId18, enemyWait18, enemyId19, enemyWait19, enemyId20, enemyWait20,
           enemyId21, enemyWait21, enemyId22, enemyWait22, enemyId23, enemyWait23, enemyId24, enemyWait24,
           enemyId25, enemyWait25, enemyId26, enemyWait26, enemyId27, enemyWait27, enemyId28, enemyWait28,
           enemyId29, enemyWait29, enemyId30, enemyWait30)
    BEITABLE(.AllowMissing = true)

    struct Member {
      // The wait is in milliseconds, where that of WaveObzekt::Squad is in seconds: 1500 here is a
      // second and a half.
      int32_t enemyId, enemyWait;
    };
    auto Members() const { return Vorn::Slots<Member, 30, &Obzekt::enemyId1, &Obzekt::enemyWait1>(*this); }
  };
  static constexpr std::string_view Name = "EnemySquadObzekt";
};

// A way across the grid, zone by zone.
struct TrackObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text name;
    // The start is no destination and has no wait of its own; Destinations()[0] describes the
    // first place after it.
    int32_t startX = 0, startY = 0;
    // Where to go next and how many seconds to stay there; a wait below 0 leaves the place out.
    int32_t Destination1Wait = 0, Destination1X = 0, Destination1Y = 0, Destination2Wait = 0,
            Destination2X = 0, Destination2Y = 0, Destination3Wait = 0, Destination3X = 0, Destination3Y = 0,
            Destination4Wait = 0, Destination4X = 0, Destination4Y = 0, Destination5Wait = 0,
            Destination5X = 0, Destination5Y = 0, Destination6Wait = 0, Destination6X = 0, Destination6Y = 0,
            Destination7Wait = 0, Destination7X = 0, Destination7Y = 0, Destination8Wait = 0,
            Destination8X = 0, Destination8Y = 0, Destination9Wait = 0, Destination9X = 0, Destination9Y = 0,
            Destination10Wait = 0, Destination10X = 0, Destination10Y = 0, Destination11Wait = 0,
            Destination11X = 0, Destination11Y = 0, Destination12Wait = 0, Destination12X = 0,
            Destination12Y = 0;
    // A destination takes three columns, so Slots steps by 3: Destination1Wait is at place 4,
    // Destination5Wait at 4 + 4 * 3 = 16, and Destination12Y comes last at 39.
    FIELDS(id, name, startX, startY, Destination1Wait, Destination1X, Destination1Y, Destination2Wait,
           Destination2X, Destination2Y, Destination3Wait, Destination3X, Destination3Y, Destination4Wait,
           Destination4X, Destination4Y, Destination5Wait, Destination5X, Destination5Y, Destination6Wait,
           Destination6X, Destination6Y, Destination7Wait, Destination7X, Destination7Y, Destination8Wait,
           Destination8X, Destination8Y, Destination9Wait, Destination9X, Destination9Y, Destination10Wait,
           Destination10X, Destination10Y, Destination11Wait, Destination11X, Destination11Y,
           Destination12Wait, Destination12X, Destination12Y)
    BEITABLE(.AllowMissing = true)

    struct Destination {
      int32_t wait, x, y;
    };
    // Only a negative wait leaves a place out, so the default of 0 doesn't: three zeros mean going
    // to 0,0 without a stay. That differs from wave and squad ids, where 0 is empty.
    auto Destinations() const {
      return Vorn::Slots<Destination, 12, &Obzekt::Destination1Wait, &Obzekt::Destination1X,
                         &Obzekt::Destination1Y>(*this);
    }
  };
  static constexpr std::string_view Name = "TrackObzekt";
};

// A kind of enemy at difficulty 0.
struct EnemyObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text modelName, modelColor;
    int32_t scale = 0;   // thousandths
    // CheckRows tests that this is text, not that such a name exists, so a misspelt one passes
    // loading. The same goes for role.
    base::Text moveType; // a Piece::MoveType by name
    base::Text name;
    bool isBoss = false;
    base::Text role; // a Piece::ClassType by name
    int32_t maxHp = 0, atk = 0;
    int32_t attackCoolTick = 0; // milliseconds between two attacks
    int32_t attackRangeDataId = 0;
    bool isForce = false; // attacks with force, against forceDef
    int32_t def = 0, forceDef = 0;
    // At 500 an enemy crosses half a zone a second, so a zone takes it two seconds.
    int32_t moveSpead = 0; // thousandths of a zone a second
    int32_t score = 0;
    int64_t passiveSkill1Id = 0, passiveSkill2Id = 0, passiveSkill3Id = 0; // below 1: none
    // The three skill ids stand side by side at places 17 to 19, and PassiveSkillIds() relies on
    // that. They must also share one type, as SeriesOf takes only columns of the first one's type.
    FIELDS(id, modelName, modelColor, scale, moveType, name, isBoss, role, maxHp, atk, attackCoolTick,
           attackRangeDataId, isForce, def, forceDef, moveSpead, score, passiveSkill1Id, passiveSkill2Id,
           passiveSkill3Id)
    BEITABLE(.AllowMissing = true)

    auto PassiveSkillIds() const { return Vorn::Slots<int64_t, 3, &Obzekt::passiveSkill1Id>(*this); }
  };
  static constexpr std::string_view Name = "EnemyObzekt";
};

namespace Vorn {

// FindById logs an error and returns null for an id without a row, while Exists stays silent. Sort
// out the ids that mean empty before asking.
class WaveGroupMaster : public MasterTable<WaveGroupObzekt> {};
class WaveMaster : public MasterTable<WaveObzekt> {};
class EnemySquadMaster : public MasterTable<EnemySquadObzekt> {};
class TrackMaster : public MasterTable<TrackObzekt> {};
class EnemyMaster : public MasterTable<EnemyObzekt> {};

}
