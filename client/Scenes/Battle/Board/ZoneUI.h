#pragma once

// The board: one view for each zone, and the streets and houses around it.

#include <map>

#include "core/Battle/Field/Zone.h"
#include "engine/Core/Object.h"
#include "engine/Files/Assets.h"

namespace engine {
class TouchBox;
class WorldSprite;
}

namespace Battle {
class CombatZone;
}

namespace Battle::UI {

class BattleInputUi;
class BoardScenery;

// One zone: its map chip, the marks on it, and the box that takes touches.
class ZoneView : public engine::Component {
public:
  // `shape` is the zone's cell of the grid text, such as "A┐".
  void Setup(const Zone& zone, std::string_view shape);
  void SetColor(engine::Colour colour);
  void SetEndColor(engine::Colour colour);
  // An exit's shield shows the number of lives that are left once there are only three.
  void SetLife(int32_t life);
  static engine::Quat DirectionTypeToQuaternion(Piece::DirectionType direction);

  engine::Handle<engine::TouchBox> boxCollider;
  engine::Handle<engine::WorldSprite> panelInfo, additionalInfo, sectionColor;
  engine::Handle<engine::Object> enemyStart, endPoint, endPointIcon, allowSummon;
  // The road's shape over the chip, the zone's score, and the ground of a fixed boss.
  engine::Handle<engine::WorldSprite> road, score, strongpoint;
  std::shared_ptr<engine::Sprite> shortRangeMark, longRangeMark;
  // Nice, Cool, Amazing.
  std::vector<std::shared_ptr<engine::Sprite>> scoreMarks;
  FIELDS(boxCollider, panelInfo, enemyStart, endPoint, endPointIcon, additionalInfo, allowSummon,
         sectionColor, road, score, strongpoint, shortRangeMark, longRangeMark, scoreMarks)

private:
  void ShowRoad(const Zone& zone, std::string_view shape);
  void ShowEnd();
  void RaiseMarks();

  float height_ = 0;
  std::string chipSet_;
  int32_t shownLife_ = -1;
};

class ZoneUI : public engine::Component {
public:
  void Init(const CombatZone& combatZone, engine::Handle<BattleInputUi> receiver);
  // Colours all zones anew.
  void InformationUpdate();
  // -1, -1 for none.
  void SetPointerPosition(int32_t x, int32_t y) { pointerPositon = {x, y}; }
  void SetAllAlpha0();
  void SetEndColor();
  void SetZoneColor(int32_t x, int32_t y, engine::Colour colour);
  // Only this zone takes touches; -1, -1 gives them back to all that allow a summon.
  void RestrictTouches(int32_t x, int32_t y);

  engine::Handle<ZoneView> ZoneItem;
  engine::Colour PointerHereColor;
  engine::Handle<BoardScenery> scenery;
  FIELDS(ZoneItem, PointerHereColor, scenery)

  // By Zone::Coord.
  std::map<int32_t, engine::Handle<ZoneView>> ZoneItems;
  std::vector<engine::Handle<ZoneView>> EndZoneItems;
  int32_t SizeX = 0, SizeY = 0;

private:
  Coord pointerPositon{-1, -1};
};

}
