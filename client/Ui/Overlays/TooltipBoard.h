#pragma once

#include "client/Ui/Overlays/TooltipContent.h"

namespace Vorn {

// The board of a tooltip. It takes its size out of sight and then moves to its place: above the tapped point,
// on the other side of it near the right edge, and always inside its parent.
class TooltipBoard : public engine::Component {
public:
  engine::Handle<TooltipContent> content;
  // Points at what was tapped, as far as the board reaches.
  engine::Handle<engine::Object> tail;
  FIELDS(content, tail)

  // Stops what Open began and moves the board off the screen.
  void Init();
  void Setup(float anchor_x, float anchor_y, float offset_x, float offset_y);
  void SetContent(const base::Text& title, const base::Text& description) {
    content->Setup(title, description);
  }
  // The point is one of the world, here and below.
  void Open(float point_x, float point_y);
  virtual void Close() { Owner().SetActive(false); }

  // The steps of Open: changes to the other side if the point lies near the right edge; places the board in
  // the next frame, when it has its size; places it now.
  void SetupFlip(float point_x, float point_y);
  bool IsFlipX(float point_x, float point_y) const;
  void DelayLayoutUpdate(float point_x, float point_y);
  void UpdatePosition(float point_x, float point_y);

private:
  engine::Routine<> LayoutUpdate(float point_x, float point_y);

  engine::Vec2 offset_{0, 0};
  engine::Started<> layoutUpdate_;
};

}
