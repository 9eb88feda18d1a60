#pragma once

// Shows what an attack or a skill reaches as coloured panels on the board. The overlay's x and y are the
// board's; its z leads into the ground.

#include <map>

#include "core/Battle/Pieces/Piece.h"
#include "engine/Core/Object.h"

namespace engine {
class WorldSprite;
}

namespace Battle::UI {

class RangeView : public engine::Component {
public:
  // `rangeData` is written for a piece that faces up.
  void Init(Coord point, const std::vector<Coord>& rangeData, Piece::DirectionType directionType);
  void SetColor(engine::Colour colour);

  engine::Handle<engine::WorldSprite> Panel;
  FIELDS(Panel)
  std::vector<engine::Handle<engine::WorldSprite>> RangeImage;
};

class RangeUI : public engine::Component {
public:
  // Takes the place of the view that is shown under `id`.
  void AddRangeView(int32_t id, Coord point, const std::vector<Coord>& rangeData,
                    Piece::DirectionType directionType);
  void RemoveView(int32_t id);
  void ClearView();

  engine::Handle<RangeView> RangeViewOrigin;
  engine::Colour Color;
  FIELDS(RangeViewOrigin, Color)
  std::map<int32_t, engine::Handle<RangeView>> RangeViewDic;
};

}
