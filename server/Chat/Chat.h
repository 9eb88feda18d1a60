#pragma once

// What circles and pairs of players say to each other. A message is kept first and then pushed to everybody
// concerned who is connected, its writer included, in the order in which the log holds it.

#include <map>
#include <vector>

#include "core/Shared/Hubs/ChatHub.h"
#include "server/Chat/Relations.h"
#include "server/Circles/Circles.h"
#include "server/Players/Deeds.h"
#include "server/Possessions/Possessions.h"
#include "server/State/OuterMutex.h"
#include "server/Transport/Hubs.h"
#include "server/Transport/Throttle.h"
#include "server/World.h"

namespace server {

class Chat {
public:
  explicit Chat(World& world)
      : database_(world.Get<Database>()), players_(world.Get<Players>()), circles_(world.Get<Circles>()),
        relations_(world.Get<Relations>()), possessions_(world.Get<Possessions>()),
        deeds_(world.Get<Deeds>()) {}

  // A log holds a gift as it was sent; this tells what has become of it.
  std::function<VORN::DirectMessageGiftInfo(int64_t giftId)> currentGift;

  // From now on the peer hears its circles and partners.
  void Enter(HubPeer& peer);
  void Leave(HubPeer& peer);

  // What players write is one line: breaks in it become spaces.
  void SayToCircle(int64_t userId, int64_t circleId, const base::Text& text);
  void StampToCircle(int64_t userId, int64_t circleId, int64_t stampId);
  void SayTo(int64_t userId, int64_t partnerId, const base::Text& text);
  void StampTo(int64_t userId, int64_t partnerId, int64_t stampId);
  // The game's own words, about that player.
  void Announce(int64_t circleId, int64_t userId, const base::Text& text,
                VORN::SystemMessageDesignType design);

  void AnnounceTo(int64_t userId, int64_t partnerId, const base::Text& text,
                  VORN::SystemMessageDesignType design);
  // Runs `makeGift`, which may refuse, and keeps its message in the same change: no gift is without its row.
  VORN::DirectMessageGiftInfo SendGift(int64_t userId, int64_t partnerId, const base::Text& text,
                                       const std::function<VORN::DirectMessageGiftInfo()>& makeGift);

  // The latest messages, oldest first, and before them the gifts that can still be taken: a gift's only
  // button is in its message. A circle's are refused to strangers.
  VORN::ChatMessageLog CircleLog(int64_t userId, int64_t circleId, int32_t messageNum) const;
  VORN::ChatMessageLog DirectLog(int64_t userId, int64_t partnerId, int32_t messageNum) const;
  VORN::JoinedUsersInfo Present(int64_t userId, int64_t circleId) const;
  bool IsPresent(int64_t userId) const;

  // The circle has been dissolved. Called within the change that removes it.
  void Forget(int64_t circleId);

  VORN::CircleChatList CircleList(int64_t userId, const VORN::ReadTimes& readTimes) const;
  // What the screen of partners asks for. Each comes with its whole log, so nobody gets more at once.
  static constexpr int32_t MostPartners = 20;
  // Whoever wrote last comes first. When there are too many, those without unread messages are left out.
  VORN::DirectMessageList DirectList(int64_t userId, int32_t listNum, const VORN::ReadTimes& readTimes) const;

private:
  VORN::ChatUserInfo UserOf(int64_t userId) const;
  // That the user has come or gone.
  template <class Push> void TellCirclesOf(int64_t userId, const Push& push) const;
  // Refuses whoever says too much.
  template <class Message> Message Begin(int64_t userId, VORN::ChatMessageType type);
  // Keeps the message in the log and pushes it.
  template <class Push, class Message>
  void SendToCircle(int64_t circleId, const Push& push, const Message& message);
  template <class Push, class Message>
  void SendTo(int64_t userId, int64_t partnerId, const Push& push, const Message& message);
  void Keep(const base::Text& room, const VORN::Ref<VORN::ChatMessageBase>& message);
  void DropOld(VORN::List<VORN::Ref<VORN::ChatMessageBase>>& messages, std::size_t latest) const;
  VORN::ChatMessageLog Read(const base::Text& room, VORN::ChatRoomType type, int64_t id,
                            int32_t messageNum) const;
  template <class Work> void ForPeersOf(int64_t userId, Work&& work) const;

  Database& database_;
  const Players& players_;
  const Circles& circles_;
  const Relations& relations_;
  const Possessions& possessions_;
  Deeds& deeds_;
  Shelf<base::Text, VORN::ChatMessageLog> logs_{database_, "chat log"};
  // More than anybody types, and too few to drown a circle's talk.
  Throttle messages_{20, base::TimeSpan::FromSeconds(1)};
  Throttle entries_{20, base::TimeSpan::FromSeconds(1)};

  // Taken before the database, so that pushes go out in the order of the logs.
  mutable OuterMutex mutex_;
  std::map<int64_t, std::vector<std::shared_ptr<HubPeer>>> peers_;
};

void RegisterChat(Hubs& hubs, Chat& chat);

}
