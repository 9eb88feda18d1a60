#pragma once

// The login bonus: several sheets with rewards for each day. The first request of a day grants that day's
// rewards. They are reported as NowReceived until the player has come home, since the answer may get lost,
// and after that as Received. The daily sheet starts again after its last day, all other sheets end there
// until their next term (Calendar).

#include "core/Shared/Services/LoginBonusService.h"
#include "server/Content/Calendar.h"
#include "server/Players/Deeds.h"
#include "server/Possessions/Possessions.h"
#include "server/World.h"

namespace server {

class LoginBonuses {
public:
  explicit LoginBonuses(World& world)
      : LoginBonuses(world.Get<Database>(), world.Get<Possessions>(), world.Get<Calendar>(),
                     &world.Get<Deeds>()) {}
  LoginBonuses(Database& database, Possessions& possessions, const Calendar& calendar, Deeds* deeds = nullptr)
      : database_(database), possessions_(possessions), calendar_(calendar), deeds_(deeds) {}

  VORN::List<VORN::Ref<VORN::LoginBonusInfo>> Open(int64_t userId);
  // The player has come home, and so has seen the sheets that were opened last. A new player comes there
  // without any until the tutorial is over.
  void ComeHome(int64_t userId);

private:
  // How far a player is on a sheet.
  struct Progress {
    // The kinds are numbered side by side.
    VORN::LoginBonusKind Kind = {};
    int64_t BonusId = 0;
    int32_t Days = 0;
    int64_t LastDay = 0;
    // On which day the term began that the other days are of. 0 in sheets that were stored without it.
    int64_t TermDay = 0;
    bool IsUnseen = false;
    FIELDS(Kind, BonusId, Days, LastDay, TermDay, IsUnseen)
  };
  struct Sheets {
    VORN::List<VORN::Ref<Progress>> List;
    // The last day that was reported as a Deed::Login.
    int64_t LoginDay = 0;
    FIELDS(List, LoginDay)
  };

  // Each day counts as one login. Returns whether this was its first.
  bool CountLogin(int64_t userId, Sheets& sheets);
  template <class Row>
  void Open(VORN::LoginBonusKind kind, const Row& row, const Calendar::Term& term, int64_t userId,
            Sheets& sheets, VORN::List<VORN::Ref<VORN::LoginBonusInfo>>& opened);

  Database& database_;
  Possessions& possessions_;
  const Calendar& calendar_;
  Deeds* deeds_;
  Shelf<int64_t, Sheets> sheets_{database_, "login bonus"};
};

}
