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

  void Setup(float anchor_x, float anchor_y, float offset_x, float offset_y);
  void SetContent(const base::Text& title, const base::Text& description) {
    content->Setup(title, description);
  }
  void Open(float point_x, float point_y);
  virtual void Close() { Owner().SetActive(false); }

private:
  void Init();
  bool IsFlipX(engine::Vec3 point) const;
  engine::Routine<> LayoutUpdate(engine::Vec3 point);
  void UpdatePosition(engine::Vec3 point);

  engine::Vec2 offset_{0, 0};
  engine::Started<> layoutUpdate_;
};

}
