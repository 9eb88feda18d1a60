/*
 * Opens the one board afresh for each request, and keeps the blocking object active until Close.
 */
#include "client/Ui/Overlays/TooltipManage.h"

namespace Vorn {

void TooltipManage::Open(const base::Text& title, const base::Text& description, float point_x,
                         float point_y) {
  if (!IsDisplayPermission) return;
  Close();
  currentTooltip->Setup(Anchor.x, Anchor.y, Offset.x, Offset.y);
  currentTooltip->Open(point_x, point_y);
  // The text can follow Open, since the board is measured only in the next frame.
  currentTooltip->SetContent(title, description);
  blockingObject->SetActive(true);
}

void TooltipManage::Close() {
  if (currentTooltip) currentTooltip->Close();
  if (blockingObject) blockingObject->SetActive(false);
}

}
