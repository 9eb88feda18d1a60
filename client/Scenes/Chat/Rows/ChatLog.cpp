/*
 * Measures each new row once, late in the frame, and shows only the bodies near the view.
 */
#include "client/Scenes/Chat/Rows/ChatLog.h"

#include "engine/Ui/Layout.h"

namespace Vorn {

void ChatLog::OnLate() {
  HideFarRows();
  // measured_ only moves forward, so rows have to be added at the end.
  for (; measured_ < Rows().Children().size(); ++measured_) {
    engine::Object& row = *Rows().Child(measured_);
    engine::Layout::Rebuild(row);
    row.SetSize({row.Size().x, row.Child(0)->Size().y});
  }
}

void ChatLog::ScrollToEnd() {
  scroll->SetHeight(0);
  HideFarRows();
}

void ChatLog::HideFarRows() {
  // More than a fast swipe covers in a frame.
  constexpr float Margin = 500;
  auto corners = scroll->Owner().Corners();
  float low = Rows().ToLocal(corners[0]).y - Margin, high = Rows().ToLocal(corners[1]).y + Margin;
  // Rows not yet measured are left out: their bodies must stay shown until their height is taken.
  for (std::size_t i = 0; i < measured_; ++i) {
    engine::Object& row = *Rows().Child(i);
    float middle = row.LocalPosition().y, half = row.Size().y / 2;
    row.Child(0)->SetActive(middle + half >= low && middle - half <= high);
  }
}

}
