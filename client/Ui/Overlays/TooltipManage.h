#pragma once

#include "client/Ui/Overlays/TooltipBoard.h"

namespace Vorn {

// Shows one board at a time; the next tap anywhere closes it.
class TooltipManage : public engine::Component {
public:
  // For screens that want none.
  static inline bool IsDisplayPermission = true;
  // Which point of the board is put where, counted from the tapped point.
  static inline engine::Vec2 Anchor{0.5f, 0}, Offset{0.5f, 60};

  engine::Handle<TooltipBoard> currentTooltip;
  engine::Handle<engine::Object> blockingObject;
  FIELDS(currentTooltip, blockingObject)

  void Open(const base::Text& title, const base::Text& description, float point_x, float point_y);
  void Close();
  OPERATIONS(Close)

  void OnCreated() override { Close(); }
};

}
