#pragma once

// Who may write directly to whom. Each side says yes or no about the other: two may write when both have said
// yes, and one yes is a request that waits at the other side.
//
// Each player's partners lie in one record, which every answer lists as a whole. All that strangers can add
// to it is a request, and the number of those that wait is limited.

#include "core/Shared/Services/DirectMessageSettingService.h"
#include "server/Players/Players.h"
#include "server/World.h"

namespace server {

class Relations {
public:
  explicit Relations(World& world) : database_(world.Get<Database>()), players_(world.Get<Players>()) {}

  // As that player sees them.
  VORN::List<VORN::Ref<VORN::DirectMessageRelationInfo>> Of(int64_t userId) const;
  bool MayWrite(int64_t userId, int64_t partnerId) const;
  // Refuses unless they may.
  void CheckPartner(int64_t userId, int64_t partnerId) const;
  bool IsHiddenBy(int64_t userId, int64_t partnerId) const;
  // Accept says yes, Denied no.
  void Set(int64_t userId, int64_t partnerId, VORN::UserDirectMessageRelation relation);

private:
  MEMBER_ENUM(Word, None, Yes, No)
  struct Partner {
    int64_t UserId = 0;
    Word Mine = {}, Theirs = {};
    FIELDS(UserId, Mine, Theirs)
  };
  struct Partners {
    VORN::List<VORN::Ref<Partner>> List;
    FIELDS(List)
  };
  static std::optional<VORN::UserDirectMessageRelation> Seen(const Partner& partner);
  static bool IsWaiting(const Partner& partner) {
    return Seen(partner) == VORN::UserDirectMessageRelation::Requested;
  }
  // The entry of that partner, made when there is none.
  static Partner& At(Partners& partners, int64_t partnerId);

  Database& database_;
  const Players& players_;
  Shelf<int64_t, Partners> partners_{database_, "message partners"};
};

void RegisterRelations(Services& services, Relations& relations);

}
