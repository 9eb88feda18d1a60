#pragma once

// The registry of a running battle's views: one link for each piece, the cards of the hand, the zones, and
// the scene's layers. Input, board and HUD reach one another through it instead of searching the scene.

#include <map>
#include <memory>
#include <vector>

#include "engine/Core/Object.h"

namespace engine {
class Camera;
}

namespace Battle {

class DomeController;
class EnemyObjectLink;
class PieceObjectLink;
class TacticalPieceObjectLink;
class UnitObjectLink;

namespace UI {
class CameraController;
class Card;
class CombinationSkillButton;
class RangeUI;
class SkillGaugeUI;
class ZoneUI;
class ZoneView;
}

// Where views are put.
class BattleLayerObjectLink : public engine::Component {
public:
  // The HUD's canvas is drawn over all cameras, so `uiCamera` is null.
  engine::Handle<engine::Object> uiCanvas;
  engine::Handle<engine::Camera> uiCamera, boardCamera;
  // On the HUD, each as large as the canvas: texts and marks, gauges, the icons over units.
  engine::Handle<engine::Object> uiLayer, gaugeLayer, skillAcativePanelLayer;
  // On the board: pieces and effects, the enemies' trails.
  engine::Handle<engine::Object> objectLayer, zoneLayer;
  FIELDS(uiCanvas, uiCamera, boardCamera, uiLayer, gaugeLayer, skillAcativePanelLayer, objectLayer, zoneLayer)

  // A pixel of the screen, and a point of the board, as a local point of the HUD's canvas.
  engine::Vec2 ToCanvas(engine::Vec2 screen) const;
  engine::Vec2 WorldToCanvas(engine::Vec3 world) const;
};

class InformationObjectLink : public engine::Component {
public:
  engine::Handle<UI::ZoneUI> zoneLayer;
  engine::Handle<UI::RangeUI> skillRangeLayer, attackRangeLayer;
  engine::Handle<UI::CombinationSkillButton> combinationSkillButton;
  engine::Handle<UI::SkillGaugeUI> skillGaugeUI;
  FIELDS(zoneLayer, skillRangeLayer, attackRangeLayer, combinationSkillButton, skillGaugeUI)
};

class BattleObjectLink {
public:
  template <class Link> using Links = std::vector<std::shared_ptr<Link>>;
  using ZonePlace = std::pair<int32_t, int32_t>;

  // Null outside a battle.
  static std::unique_ptr<BattleObjectLink> Instance;
  static void Create();
  static void Delete();

  // "Set up"
  void 設定(engine::Handle<BattleLayerObjectLink> layerObjectLink,
            engine::Handle<Battle::InformationObjectLink> informationObjectLink,
            engine::Handle<UI::CameraController> cameraController,
            engine::Handle<Battle::DomeController> domeObjectLink);

  // "Add"
  void 追加(std::shared_ptr<UnitObjectLink> link);
  void 追加(std::shared_ptr<TacticalPieceObjectLink> link);
  void 追加(std::shared_ptr<EnemyObjectLink> link);
  void 追加(engine::Handle<UI::Card> card) { CardObjects.push_back(card); }
  void 追加(ZonePlace place, engine::Handle<UI::ZoneView> zone) { ZoneObjects[place] = zone; }
  // "Remove"; whether it was there.
  bool 削除(const PieceObjectLink& link);
  bool 削除(engine::Handle<UI::Card> card) { return std::erase(CardObjects, card) > 0; }
  bool 削除(ZonePlace place) { return ZoneObjects.erase(place) > 0; }
  void ZoneObject全削除() { ZoneObjects.clear(); }

  // Of enemies and units; tactics pieces keep theirs.
  void SetAnimatorSpeed(float speed);
  // An enemy that has left the list is kept until its death has been shown.
  void KeepDying(std::shared_ptr<EnemyObjectLink> link);
  // Scores those that are still falling, in the order of their deaths.
  void CreditDying();
  void Dispose();

  // Units, then tactics pieces, then enemies.
  Links<PieceObjectLink> PieceObjectLinks() const;
  // The first of them with that id, or null.
  std::shared_ptr<PieceObjectLink> Find(int32_t id) const;
  UnitObjectLink* FindUnit(int32_t id) const;

  engine::Handle<UI::CameraController> CameraController;
  engine::Handle<BattleLayerObjectLink> LayerObjectLink;
  engine::Handle<Battle::InformationObjectLink> InformationObjectLink;
  engine::Handle<Battle::DomeController> DomeController;
  Links<UnitObjectLink> UnitObjectLinks;
  Links<TacticalPieceObjectLink> TacticalPieceObjectLinks;
  Links<EnemyObjectLink> EnemyObjectLinks;
  std::vector<engine::Handle<UI::Card>> CardObjects;
  std::map<ZonePlace, engine::Handle<UI::ZoneView>> ZoneObjects;

private:
  Links<EnemyObjectLink> dying_;
};

}
