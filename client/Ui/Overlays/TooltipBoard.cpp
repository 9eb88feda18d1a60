/*
 * Places a tooltip board beside a tapped point in two steps. Open keeps it off the screen, picks
 * its side and starts a routine; a frame later UpdatePosition reads the board's size and fits it
 * into the parent. Setup has to precede each Open, because a flip changes the pivot and offset
 * that the next flip would start from.
 */
#include "client/Ui/Overlays/TooltipBoard.h"

#include <algorithm>

namespace Vorn {

namespace {
// Beyond this share of the parent's width the board stands on the other side.
constexpr float OffsetFlipRateX = 0.7f;
constexpr engine::Vec3 OffscreenPoint{-4000, -4000, 0};
}

void TooltipBoard::Init() {
  layoutUpdate_.Stop();
  Owner().SetPosition(OffscreenPoint);
}

void TooltipBoard::Setup(float anchor_x, float anchor_y, float offset_x, float offset_y) {
  Init();
  offset_ = {offset_x, offset_y};
  auto anchors = Owner().Anchors();
  anchors.pivot = {anchor_x, anchor_y};
  Owner().SetAnchors(anchors);
}

void TooltipBoard::Open(float point_x, float point_y) {
  Init();
  SetupFlip(point_x, point_y);
  Owner().SetActive(true);
  DelayLayoutUpdate(point_x, point_y);
}

void TooltipBoard::SetupFlip(float point_x, float point_y) {
  if (!IsFlipX(point_x, point_y)) return;
  auto anchors = Owner().Anchors();
  // A pivot of 0.2 becomes 0.8. One of 0.5 stays as it is, and then only the offset changes sides.
  anchors.pivot.x = 1 - anchors.pivot.x;
  Owner().SetAnchors(anchors);
  offset_.x = -offset_.x;
}

bool TooltipBoard::IsFlipX(float point_x, float point_y) const {
  const engine::Object& parent = *Owner().Parent();
  float x = parent.ToLocal({point_x, point_y, 0}).x;
  // In a parent 1000 wide whose left edge is at -500, a point at local x 250 gives 750 / 1000 =
  // 0.75 and flips; one at 150 gives 0.65 and does not.
  return (x - parent.LocalRect().low.x) / parent.Size().x > OffsetFlipRateX;
}

void TooltipBoard::DelayLayoutUpdate(float point_x, float point_y) {
  layoutUpdate_.Stop();
  layoutUpdate_ = Start(LayoutUpdate(point_x, point_y));
}

engine::Routine<> TooltipBoard::LayoutUpdate(float point_x, float point_y) {
  Owner().SetPosition(OffscreenPoint);
  co_await engine::NextFrame();
  UpdatePosition(point_x, point_y);
}

void TooltipBoard::UpdatePosition(float point_x, float point_y) {
  const engine::Object& parent = *Owner().Parent();
  engine::Rect room = parent.LocalRect(), board = Owner().LocalRect();
  engine::Vec2 tapped = engine::Vec2(parent.ToLocal({point_x, point_y, 0})), place = tapped + offset_;
  for (int axis : {0, 1}) {
    // How far the board would reach past the parent's high edge. With place 450, a board edge at
    // 100, a room edge at 500 and no parent offset this is 50, so the place becomes 400.
    float beyond = place[axis] + board.high[axis] - (room.high[axis] + parent.Offset()[axis]);
    float before = place[axis] + board.low[axis] - (room.low[axis] + parent.Offset()[axis]);
    if (beyond > 0) {
      place[axis] -= beyond;
    } else if (before < 0) {
      place[axis] -= before;
    }
  }
  Owner().SetLocalPosition({place, 0});
  if (!tail) return;
  // The tail stays clear of the board's corners.
  constexpr float Corner = 60;
  // With the tap at 450 and the board at 400 the tail wants 50, but a board edge at 100 holds it
  // at 40. The board must be at least 120 wide, or the bounds of the clamp cross.
  float x = std::clamp(tapped.x - place.x, board.low.x + Corner, board.high.x - Corner);
  tail->SetLocalPosition({x, tail->LocalPosition().y, 0});
}

}
