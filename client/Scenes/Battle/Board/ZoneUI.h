#pragma once

// The board: one view for each zone, and the streets and houses around it.

#include <map>
#include <optional>

#include "core/Battle/Field/Zone.h"
#include "engine/Core/Object.h"
#include "engine/Files/Assets.h"

namespace engine {
class TouchBox;
class WorldSprite;
}

namespace Battle {
class CombatZone;
class Unit;
}

namespace Battle::UI {

class BattleInputUi;
class BoardScenery;

// The unit that stands there; null for none.
const Unit* UnitOn(const Zone& zone);

// One zone: its map chip, the marks on it, and the boxes that take touches.
class ZoneView : public engine::Component {
public:
  // `shape` is the zone's cell of the grid text, such as "A┐".
  void Setup(const Zone& zone, std::string_view shape);
  void SetColor(engine::Colour colour);
  void SetEndColor(engine::Colour colour);
  // An exit's shield shows the number of lives that are left once there are only three.
  void SetLife(int32_t life);
  // The figure of whoever stands here takes touches too, and the sign over its head; null for nobody.
  void SetOccupant(const Unit* unit);
  // A pixel where a touch reaches this zone, so far to the right of its middle; none off the screen, or where
  // something covers it.
  std::optional<engine::Vec2> TouchPoint(float aside = 0) const;
  static engine::Quat DirectionTypeToQuaternion(Piece::DirectionType direction);

  engine::Handle<engine::TouchBox> boxCollider, body;
  engine::Handle<engine::WorldSprite> panelInfo, additionalInfo, sectionColor;
  engine::Handle<engine::Object> enemyStart, endPoint, endPointIcon, allowSummon;
  // The road's shape over the chip, the zone's score, and the ground of a fixed boss.
  engine::Handle<engine::WorldSprite> road, score, strongpoint;
  std::shared_ptr<engine::Sprite> shortRangeMark, longRangeMark;
  // Nice, Cool, Amazing.
  std::vector<std::shared_ptr<engine::Sprite>> scoreMarks;
  FIELDS(boxCollider, body, panelInfo, enemyStart, endPoint, endPointIcon, additionalInfo, allowSummon,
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
  // Once a frame: colours all zones anew, and looks who stands where.
  void InformationUpdate();
  // -1, -1 for none.
  void SetPointerPosition(int32_t x, int32_t y) { pointerPositon = {x, y}; }
  // Highlights these zones until others are named.
  void Mark(std::vector<Coord> places) { marked_ = std::move(places); }
  void SetAllAlpha0();
  void SetEndColor();
  void SetZoneColor(int32_t x, int32_t y, engine::Colour colour);
  // The middle of some zone can be touched.
  bool IsInSight() const;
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
  std::vector<Coord> marked_;
};

}
