#pragma once

// A weapon, a cap, a tail: parts that the nearest figure above wears for as long as this is shown. The figure
// draws them among its own, on the bones of the same names, so they turn with it and pass behind its arms.
//
// A part that is called like one of the figure's takes its place. One called "behind" lies behind all, any
// other over its bone and whatever hangs from that.

#include "engine/Figures/Figure.h"

namespace engine {

class Attire : public Component {
public:
  // For a piece on the board, and for the large figure that is only seen from the front.
  std::shared_ptr<FigureLook> piece, large;
  FIELDS(piece, large)

  // It is made first and handed to its wearer afterwards, so it looks for one as late as it can.
  void OnStarted() override;
  void OnEnabled() override { PutOn(); }
  void OnDisabled() override;

private:
  void PutOn();

  Handle<Figure> wearer_;
  std::shared_ptr<FigureLook> worn_;
};

}
