#pragma once

// A ring of stamps. The finger slides onto one and is lifted; closing the ring sends that stamp.

#include "client/Net/BattleEventReceivers.h"
#include "engine/Input/Handlers.h"
#include "engine/Ui/CanvasGroup.h"
#include "engine/Ui/Image.h"

namespace Battle::UI {

class RingStamp;

class RingStamInputReceiver {
public:
  virtual ~RingStamInputReceiver() = default;
  virtual void RingStamInput(int64_t stampId) = 0;
};

class RingStampItem : public engine::Component, public engine::SeesTouches {
public:
  engine::Handle<engine::Image> stampImage;
  int64_t id = 0;
  FIELDS(stampImage, id)

  engine::Handle<UI::RingStamp> RingStamp;

  void OnCreated() override;
  void OnEnter(const engine::Touch&) override;
  void OnExit(const engine::Touch&) override;

  // Not at creation: the scene has not fetched the pictures then.
  void ShowStamp();
  // Sends the stamp if the finger is, or was lifted, over it.
  void Close();

private:
  bool isInPointer = false;
};

class RingStamp : public engine::Component {
public:
  engine::Handle<engine::CanvasGroup> canvasGroup;
  std::vector<engine::Handle<RingStampItem>> ringStampItems;
  FIELDS(canvasGroup, ringStampItems)

  void Setup(Vorn::Registered<RingStamInputReceiver> value);
  // Opens the ring.
  void Ooen();
  void Close();
  void Input(int64_t stampId);
  OPERATIONS(Ooen, Close)

private:
  Vorn::Registered<RingStamInputReceiver> receiver;
};

}
