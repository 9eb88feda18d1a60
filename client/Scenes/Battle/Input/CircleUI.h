#pragma once

// The summon circle: up to four own units around the finger, each with its cost and whether it can come now.
// A node only reports that it was chosen; the rules decide whether the unit comes.

#include <span>

#include "client/Net/BattleEventReceivers.h"
#include "engine/Input/Handlers.h"
#include "engine/Ui/CanvasGroup.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Battle {
class Unit;
}

namespace Battle::UI {

class CircleUIInputReceiver {
public:
  virtual ~CircleUIInputReceiver() = default;
  virtual void Select(int32_t unitID) = 0;
};

class CircleNode : public engine::Component,
                   public engine::TakesPresses,
                   public engine::TakesDrops,
                   public engine::SeesTouches {
public:
  // Chosen by a drag released over it, by a tap, or by a drag from the centre in its direction.
  MEMBER_ENUM(SelectType, Drop, Click, Drag)
  MEMBER_ENUM(DirectionType, None, Up, Right, Down, Left)
  using Receiver = Vorn::Registered<CircleUIInputReceiver>;
  // In square pixels: a shorter drag has no direction.
  static constexpr float MinSqrMagnitude = 400;

  engine::Handle<engine::CanvasGroup> canvasGroup;
  // The card's picture, the frame in the row's colour, the dimming cover, the respawn ring.
  engine::Handle<engine::Image> image, fillImage, fadeImage, contiImage;
  engine::Handle<engine::Label> summonCost, contiText, nameText;
  engine::Handle<engine::Object> sallyText, contiObj;
  FIELDS(canvasGroup, image, fillImage, fadeImage, contiImage, summonCost, contiText, nameText, sallyText,
         contiObj)

  bool IsValid = false;
  SelectType ReceiverExecType = SelectType::Drag;

  void OnEnter(const engine::Touch&) override;
  void OnExit(const engine::Touch&) override;
  void OnClick(const engine::Touch&) override { ChooseBy(SelectType::Click); }
  void OnDrop(const engine::Touch&) override { ChooseBy(SelectType::Drop); }

  // Without a unit the node is neither seen nor touched.
  void SetupSummon(const Unit* value, Receiver target);
  // Shows the unit without following its state.
  void SetupCombination(const Unit* value, Receiver target);
  void UpdateSummon();
  void EndDrag();
  void Open();
  void Close();

  // y points up.
  static DirectionType GetDirectionType(float x, float y);

private:
  void ShowUnit(const Unit& value, Receiver target);
  void FollowDrag();
  void ChooseBy(SelectType type);

  Receiver receiver;
  const Unit* unit = nullptr;
  DirectionType nodeDirection = DirectionType::None, dragDirection = DirectionType::None;
  engine::Vec2 beginPoint{0, 0};
};

class CircleUI : public engine::Component {
public:
  engine::Handle<engine::CanvasGroup> canvasGroup;
  std::vector<engine::Handle<CircleNode>> circleNodes;
  engine::Handle<engine::Object> rect;
  CircleNode::SelectType ReceiverExecType = CircleNode::SelectType::Click;
  FIELDS(canvasGroup, circleNodes, rect, ReceiverExecType)

  // Units beyond the number of nodes are left out.
  void Setup(std::span<const Unit* const> units, CircleNode::Receiver receiver);
  void Open();
  void Close();
  // Puts the centre on a pixel of the screen, or as near as leaves all nodes within reach.
  void PlaceAt(engine::Vec2 screen);
  void UpdateNodes();
  // A press or drag on the board has ended.
  void EndEvent();
  void SetNodeExecType(CircleNode::SelectType type);
};

}
