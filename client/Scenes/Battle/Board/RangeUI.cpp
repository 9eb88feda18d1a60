#include "client/Scenes/Battle/Board/RangeUI.h"

#include "core/Battle/BattleData.h"
#include "engine/View/WorldSprite.h"

namespace Battle::UI {

namespace {

// Over a zone's own marks.
constexpr float PanelHeight = 0.02f;

Coord Turned(Coord offset, Piece::DirectionType direction) {
  switch (direction) {
  case Piece::DirectionType::Right: return {offset.y, -offset.x};
  case Piece::DirectionType::Down: return {-offset.x, -offset.y};
  case Piece::DirectionType::Left: return {-offset.y, offset.x};
  default: return offset;
  }
}

}

void RangeView::Init(Coord point, const std::vector<Coord>& rangeData, Piece::DirectionType directionType) {
  for (Coord written : rangeData) {
    auto offset = Turned(written, directionType);
    auto* zone = BattleData::Instance->CombatZone->GetZone({point.x + offset.x, point.y + offset.y});
    if (!zone) continue;
    auto& panel = *Panel->Owner().Copy(&Owner()).Get<engine::WorldSprite>();
    panel.Owner().SetLocalPosition({offset.x, offset.y, -zone->UnitPositionY - PanelHeight});
    // On a roof it is sorted with the roof.
    if (zone->UnitPositionY > 0) panel.order = 0;
    panel.Owner().SetActive(true);
    RangeImage.emplace_back(panel);
  }
}

void RangeView::SetColor(engine::Colour colour) {
  for (auto& panel : RangeImage) panel->colour = colour, panel->Changed();
}

void RangeUI::AddRangeView(int32_t id, Coord point, const std::vector<Coord>& rangeData,
                           Piece::DirectionType directionType) {
  if (rangeData.empty()) return;
  RemoveView(id);
  auto& view = *RangeViewOrigin->Owner().Copy(&Owner()).Get<RangeView>();
  view.Init(point, rangeData, directionType);
  view.Owner().SetLocalPosition({float(point.x) + 0.5f, float(point.y) + 0.5f, 0});
  view.SetColor(Color);
  view.Owner().SetActive(true);
  RangeViewDic[id] = view;
}

void RangeUI::RemoveView(int32_t id) {
  if (auto view = RangeViewDic.extract(id)) view.mapped()->Owner().Destroy();
}

void RangeUI::ClearView() {
  while (!RangeViewDic.empty()) RemoveView(RangeViewDic.begin()->first);
}

}
