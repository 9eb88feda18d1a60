#pragma once

#include "client/Net/BattleEventReceivers.h"
#include "engine/Core/Object.h"
#include "engine/Input/Handlers.h"

namespace Battle::UI {

// Hears what fingers do on the board, by zone.
class ZoneInputReceiver {
public:
  virtual ~ZoneInputReceiver() = default;
  virtual void ZoneSelect(int32_t x, int32_t y) = 0;
  virtual void ZonePointerDown(int32_t x, int32_t y) = 0;
  virtual void ZonePointerUp(int32_t x, int32_t y) = 0;
  virtual void ZoneBeginDrag(int32_t x, int32_t y) = 0;
  virtual void ZoneEndDrag(int32_t x, int32_t y) = 0;
};

// Sits beside a zone's TouchBox and passes its touches on with the zone's coordinates.
class ZoneInputItem : public engine::Component, public engine::TakesPresses, public engine::TakesDrags {
public:
  int32_t x = 0, y = 0;
  Vorn::Registered<ZoneInputReceiver> receiver;

  void OnPress(const engine::Touch&) override { Forward(&ZoneInputReceiver::ZonePointerDown); }
  void OnRelease(const engine::Touch&) override { Forward(&ZoneInputReceiver::ZonePointerUp); }
  // The board follows a panning finger, so a pan ends over the zone where it began. That is no tap.
  void OnClick(const engine::Touch& touch) override {
    if (!touch.isDragging) Forward(&ZoneInputReceiver::ZoneSelect);
  }
  void OnDragBegin(const engine::Touch&) override { Forward(&ZoneInputReceiver::ZoneBeginDrag); }
  void OnDragEnd(const engine::Touch&) override { Forward(&ZoneInputReceiver::ZoneEndDrag); }
  void OnDestroyed() override { receiver = nullptr; }

private:
  void Forward(void (ZoneInputReceiver::*event)(int32_t, int32_t)) {
    if (receiver) (receiver.operator->()->*event)(x, y);
  }
};

}
