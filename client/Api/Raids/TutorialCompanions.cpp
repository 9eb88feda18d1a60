/*
 * Builds two room members from constants and master rows, and passes them to the tutorial hub
 * handler's own OnJoinRoom, the way a joining member is reported. The handler's instance must
 * exist before JoinTutorialCompanions is called.
 */
#include "client/Api/Raids/TutorialCompanions.h"

#include "client/Net/TutorialBattleHubHandler.h"
#include "core/Battle/TutorialBattleData.h"
#include "core/Master/MasterDataCollection.h"
#include "core/Master/NamedRows.h"

namespace Vorn {

using VORN::Ref;
using VORN::RoomMember;

namespace {

constexpr int64_t npc1CharacterCardId = NamedRows::Companion1Card,
                  npc2CharacterCardId = NamedRows::Companion2Card;

struct Companion {
  int64_t userId;
  const char* name;
  int32_t seat;
  int64_t iconId, frameId, cardId, userCardId;
};

Ref<RoomMember> MakeCompanion(const Companion& companion) {
  VORN::UserCardInfo card;
  card.Id = companion.userCardId;
  card.CharacterCardId = companion.cardId;
  card.Level = card.ActiveSkillLevel = card.PassiveSkill1Level = 1;
  card.SkinIds = base::List<int64_t>::Empty();
  // Without a master row the companion still joins, but its card has no skins and its character id
  // and cost are left unset.
  if (auto* row = MasterDataCollection::FindCharacterCard(companion.cardId)) {
    card.CharacterId = row->characterId;
    card.Cost = row->summonCost;
    for (int64_t skinId : row->DefaultSkinIds()) {
      // A 0 is an empty slot: slots of 5, 0, 8 give the skins 5 and 8.
      if (skinId) card.SkinIds.push_back(skinId);
    }
  }
  RoomMember member;
  member.UserId = companion.userId;
  member.Name = companion.name;
  member.JoinIndex = companion.seat;
  // Nobody plays the companions, so no ready call would ever come for them.
  member.IsRoomReady = true;
  member.ProfileIconId = companion.iconId;
  member.ProfileIconFrameId = companion.frameId;
  member.FavoriteCaracterCardId = companion.cardId;
  member.UserCharacterCardInfo.push_back(card);
  member.UserTacticsCardInfo = decltype(member.UserTacticsCardInfo)::Empty();
  return member;
}

}

void JoinTutorialCompanions() {
  using namespace NamedRows;
  using Lesson = Battle::TutorialBattleData;
  // Of the seats 0 to 2 these take 1 and 2, which leaves 0 free.
  for (auto& companion : {Companion{Lesson::Companion1, "セルジオ", 1, Companion1Icon, Companion1Frame,
                                    npc1CharacterCardId, 111},
                          Companion{Lesson::Companion2, "リュシエンヌ", 2, Companion2Icon, Companion2Frame,
                                    npc2CharacterCardId, 222}}) {
    TutorialBattleHubHandler::Instance->OnJoinRoom(MakeCompanion(companion));
  }
}

}
