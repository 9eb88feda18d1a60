#pragma once

#include <concepts>
#include <cstdint>

#include "core/Shared/Hubs/BattleResult.h"
#include "core/Shared/Hubs/RoomInfo.h"
#include "engine/Core/Entity.h"

namespace Vorn {

// What screens hear from the room in which they show the player. Each registers itself with the hub's handler
// when it opens.

// The lobby.
class IRoomEventReceiver {
public:
  virtual ~IRoomEventReceiver() = default;
  // Members, invitations or what is known of them have changed.
  virtual void ChengeRoomStatus() = 0;
  virtual void ToBattle() = 0;
  virtual void ReceiveStamp(const VORN::Ref<VORN::RoomMember>& member, int64_t stampId) = 0;
  // The room's master has started the battle.
  virtual void Sortie() = 0;
  virtual void BreakUp() = 0;
};

class IMultiBattleEventReceiver {
public:
  virtual ~IMultiBattleEventReceiver() = default;
  virtual void BattleStartTransition() = 0;
  virtual void ToBattleResult(const VORN::Ref<VORN::BattleResultData>& resultData) = 0;
  virtual void ReceiveStamp(const VORN::Ref<VORN::RoomMember>& member, int64_t stampId) = 0;
  // The hub has ended the battle without a result, and the player is told. False when the battle had given up
  // before, and has told already.
  virtual bool BreakOff() = 0;
};

class IMultiBattleResultEventReceiver {
public:
  virtual ~IMultiBattleResultEventReceiver() = default;
  virtual void ReceiveStamp(const VORN::Ref<VORN::RoomMember>& member, int64_t stampId) = 0;
};

// The screen that is registered; reads as none once it has gone, whether or not it took itself out.
template <class Receiver> class Registered {
public:
  Registered() = default;
  Registered(std::nullptr_t) {}
  template <std::derived_from<engine::Entity> Screen>
    requires std::derived_from<Screen, Receiver>
  Registered(Screen* screen) : screen_(screen), receiver_(screen) {}

  explicit operator bool() const { return screen_.Lives(); }
  Receiver* operator->() const { return receiver_; }

private:
  engine::Handle<engine::Entity> screen_;
  Receiver* receiver_ = nullptr;
};

}
