#include "client/Scenes/Battle/Input/RingStamp.h"

#include "client/Loader/ResourcesLoader.h"
#include "engine/Input/Input.h"
#include "engine/Motion/UiTweens.h"

namespace Battle::UI {

using namespace engine;

namespace {

constexpr float ClosedDegrees = 20;

}

void RingStampItem::OnCreated() { Owner().SetLocalAngles({0, 0, 0}); }

void RingStampItem::ShowStamp() {
  stampImage->SetSprite(Vorn::ResourcesLoader::LoadStamp(std::to_string(id)));
}

void RingStampItem::OnEnter(const Touch&) {
  Owner().SetLocalScale(Vec3(1.2f));
  isInPointer = true;
}

void RingStampItem::OnExit(const Touch&) {
  Owner().SetLocalScale(Vec3(1));
  auto& touches = engine::Input::Touches();
  bool wasLiftedHere = touches.size() == 1 && touches.front().phase == TouchPhase::Ended;
  if (!wasLiftedHere) isInPointer = false;
}

void RingStampItem::Close() {
  if (std::exchange(isInPointer, false) && RingStamp) RingStamp->Input(id);
  Owner().SetLocalScale(Vec3(1));
}

void RingStamp::Setup(Vorn::Registered<RingStamInputReceiver> value) {
  receiver = value;
  for (auto& item : ringStampItems) item->RingStamp = this;
}

void RingStamp::Ooen() {
  for (auto& item : ringStampItems) item->ShowStamp();
  canvasGroup->blocksTaps = true;
  Owner().SetLocalAngles({0, 0, ClosedDegrees});
  KillTweens(Owner()), KillTweens(*canvasGroup);
  FadeTo(*canvasGroup, 1, 0.2f);
  TurnTo(Owner(), 0, 0.2f);
}

void RingStamp::Close() {
  canvasGroup->blocksTaps = false;
  KillTweens(Owner()), KillTweens(*canvasGroup);
  FadeTo(*canvasGroup, 0, 0.1f);
  TurnTo(Owner(), ClosedDegrees, 0.2f);
  for (auto& item : ringStampItems) item->Close();
}

void RingStamp::Input(int64_t stampId) {
  if (receiver) receiver->RingStamInput(stampId);
}

}
