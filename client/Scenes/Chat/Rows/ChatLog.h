#pragma once

// Keeps a long log cheap. A row is an empty frame around one child, its body, which lays itself out. The
// frame takes the body's height once, and the body is shown only while the row is near the view; so layout
// and drawing see a screenful of bodies however many rows there are.

#include "engine/Controls/ScrollView.h"

namespace Vorn {

class ChatLog : public engine::Component {
public:
  engine::Handle<engine::ScrollView> scroll;
  FIELDS(scroll)

  // The parent of the rows, the newest last.
  engine::Object& Rows() const { return *scroll->content; }
  // After layout.
  void ScrollToEnd();

  void OnLate() override;

private:
  void HideFarRows();

  std::size_t measured_ = 0;
};

}
