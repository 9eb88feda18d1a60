#include "client/Scenes/Battle/Input/CircleUI.h"

#include <cmath>
#include <numbers>

#include "client/Common/Stamps/ColorPalette.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Scenes/Battle/Hud/CardSet.h"
#include "core/Battle/BattleData.h"
#include "core/Battle/Utility.h"
#include "engine/Input/Input.h"
#include "engine/Motion/UiTweens.h"
#include "engine/Ui/Canvas.h"

namespace Battle::UI {

using namespace engine;

namespace {

constexpr float FadeSeconds = 0.1f;
constexpr float ChosenScale = 1.2f;

void Fade(CanvasGroup& group, float alpha) {
  KillTweens(group);
  FadeTo(group, alpha, FadeSeconds);
}

}

void CircleNode::OnEnter(const Touch&) {
  if (ReceiverExecType != SelectType::Drag) Owner().SetLocalScale(Vec3(ChosenScale));
}

void CircleNode::OnExit(const Touch&) {
  if (ReceiverExecType != SelectType::Drag) Owner().SetLocalScale(Vec3(1));
}

void CircleNode::ChooseBy(SelectType type) {
  if (ReceiverExecType == type && receiver && unit) receiver->Select(unit->Id);
}

void CircleNode::ShowUnit(const Unit& value, Receiver target) {
  unit = &value;
  receiver = target;
  summonCost->SetText(std::to_string(value.SummonCost() / 1000));
  summonCost->SetColour(ColorPalette::TextDefault_White);
  nameText->SetText(value.Name);
  fillImage->SetColour(SectionColour(value.SectionType));
  image->SetSprite(Vorn::ResourcesLoader::LoadCardDeckImage(value.ImageId));
}

void CircleNode::SetupSummon(const Unit* value, Receiver target) {
  IsValid = canvasGroup->blocksTaps = value != nullptr;
  nodeDirection = dragDirection = DirectionType::None;
  if (!value) {
    KillTweens(*canvasGroup);
    return canvasGroup->SetAlpha(0);
  }
  nodeDirection = GetDirectionType(Owner().LocalPosition().x, Owner().LocalPosition().y);
  if (Input::Touches().size() == 1) beginPoint = Input::Touches().front().place;
  ShowUnit(*value, target);
  UpdateSummon();
}

void CircleNode::SetupCombination(const Unit* value, Receiver target) {
  if (!value) return;
  ShowUnit(*value, target);
  image->SetColour(value->IsDead() ? Colour{} : Colour{0.5f, 0.5f, 0.5f, 1});
}

void CircleNode::UpdateSummon() {
  if (!unit) return;
  float respawnRate = Data::UnitCard(unit).RespawnElapsedTickRate();
  bool isOnBoard = !unit->IsDead();
  bool isCooling = respawnRate < 1;
  bool isPoor = unit->SummonCost() > BattleData::Instance->MySummonResourcesCount();
  fadeImage->Owner().SetActive(isOnBoard || isCooling || isPoor);
  sallyText->SetActive(isOnBoard);
  contiObj->SetActive(!isOnBoard && isCooling);
  summonCost->SetColour(isPoor && !isOnBoard ? ColorPalette::NodeCost_Red : ColorPalette::TextDefault_White);
  if (isCooling) {
    contiImage->SetFill(respawnRate);
    float seconds = Utility::TickToSec(unit->RespawnNecessaryTick - unit->RespawnElapsedTick);
    contiText->SetText(std::to_string(int(seconds) + 1));
  }
  if (ReceiverExecType == SelectType::Drag) FollowDrag();
}

void CircleNode::FollowDrag() {
  auto& touches = Input::Touches();
  if (touches.empty() || touches.front().phase != TouchPhase::Moved) return;
  Vec2 way = touches.front().place - beginPoint;
  bool isFarEnough = way.x * way.x + way.y * way.y >= MinSqrMagnitude;
  dragDirection = isFarEnough ? GetDirectionType(way.x, way.y) : DirectionType::None;
  Owner().SetLocalScale(Vec3(dragDirection == nodeDirection ? ChosenScale : 1));
}

void CircleNode::EndDrag() {
  if (std::exchange(dragDirection, DirectionType::None) == nodeDirection) ChooseBy(SelectType::Drag);
}

void CircleNode::Open() { Fade(*canvasGroup, 1); }

void CircleNode::Close() { Fade(*canvasGroup, 0); }

CircleNode::DirectionType CircleNode::GetDirectionType(float x, float y) {
  double degrees = std::atan2(double(y), double(x)) * 180 / std::numbers::pi;
  if (degrees > 135 || degrees <= -135) return DirectionType::Left;
  if (degrees > 45) return DirectionType::Up;
  return degrees > -45 ? DirectionType::Right : DirectionType::Down;
}

void CircleUI::Setup(std::span<const Unit* const> units, CircleNode::Receiver receiver) {
  SetNodeExecType(ReceiverExecType);
  for (std::size_t i = 0; i < circleNodes.size(); ++i)
    circleNodes[i]->SetupSummon(i < units.size() ? units[i] : nullptr, receiver);
}

void CircleUI::Open() {
  canvasGroup->blocksTaps = true;
  for (auto& node : circleNodes) {
    if (node->IsValid) node->Open();
  }
  rect->SetLocalScale(Vec3(0.5f));
  ScaleTo(*rect, 1, FadeSeconds);
  rect->SetLocalAngles({0, 0, 25});
  TurnTo(*rect, 0, FadeSeconds);
  Fade(*canvasGroup, 1);
}

void CircleUI::Close() {
  canvasGroup->blocksTaps = false;
  Fade(*canvasGroup, 0);
}

void CircleUI::PlaceAt(Vec2 screen) {
  Object& area = *rect->Parent();
  Vec2 point = Canvas::Of(area)->ToLocal(screen, area);
  Rect room = area.LocalRect();
  Vec2 reach = rect->Size() / 2.0f;
  for (int axis : {0, 1})
    point[axis] =
        std::max(std::min(point[axis], room.high[axis] - reach[axis]), room.low[axis] + reach[axis]);
  rect->SetLocalPosition({point, 0});
}

void CircleUI::UpdateNodes() {
  for (auto& node : circleNodes) node->UpdateSummon();
}

void CircleUI::EndEvent() {
  for (auto& node : circleNodes) {
    if (node->IsValid) node->EndDrag();
  }
}

void CircleUI::SetNodeExecType(CircleNode::SelectType type) {
  for (auto& node : circleNodes) node->ReceiverExecType = type;
}

}
