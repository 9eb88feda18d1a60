/*
 * Holds the one tooltip canvas and the TooltipManage found below it, to which Open hands its text
 * and point.
 */
#include "client/Ui/Overlays/ToolTipCanvasManager.h"

namespace Vorn {

void ToolTipCanvasManager::Initialize(std::string_view path) {
  if (canvas_.IsInitialized()) return;
  canvas_.Initialize(path);
  tooltipManage_ = canvas_.Canvas().Owner().GetBelow<TooltipManage>(true);
}

void ToolTipCanvasManager::Open(const base::Text& title, const base::Text& description, float point_x,
                                float point_y) {
  if (tooltipManage_.Lives()) tooltipManage_->Open(" " + title + " ", description, point_x, point_y);
}

void ToolTipCanvasManager::ChangePrefab(std::string_view path) {
  // The old canvas goes first, or Initialize would find one and return without loading the new
  // path.
  canvas_.Remove();
  Initialize(path);
  SetCamera();
}

}
