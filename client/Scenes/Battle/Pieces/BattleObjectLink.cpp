#include "client/Scenes/Battle/Pieces/BattleObjectLink.h"

#include "client/Scenes/Battle/Pieces/PieceObjectLink.h"
#include "engine/Ui/Canvas.h"
#include "engine/View/Camera.h"

namespace Battle {

namespace {

template <class Link> std::shared_ptr<Link> FindIn(const BattleObjectLink::Links<Link>& links, int32_t id) {
  for (auto& link : links) {
    if (link->Id() == id) return link;
  }
  return nullptr;
}

}

engine::Vec2 BattleLayerObjectLink::ToCanvas(engine::Vec2 screen) const {
  return engine::Canvas::Of(*uiCanvas)->ToLocal(screen, *uiCanvas);
}

engine::Vec2 BattleLayerObjectLink::WorldToCanvas(engine::Vec3 world) const {
  return ToCanvas(boardCamera->ToScreen(world));
}

std::unique_ptr<BattleObjectLink> BattleObjectLink::Instance;

void BattleObjectLink::Create() {
  Delete();
  Instance = std::make_unique<BattleObjectLink>();
}

void BattleObjectLink::Delete() {
  if (Instance) Instance->Dispose();
  Instance = nullptr;
}

void BattleObjectLink::Dispose() {
  LayerObjectLink = nullptr, InformationObjectLink = nullptr;
  UnitObjectLinks.clear(), TacticalPieceObjectLinks.clear(), EnemyObjectLinks.clear(), dying_.clear();
  ZoneObjects.clear();
}

void BattleObjectLink::設定(engine::Handle<BattleLayerObjectLink> layerObjectLink,
                            engine::Handle<Battle::InformationObjectLink> informationObjectLink,
                            engine::Handle<UI::CameraController> cameraController,
                            engine::Handle<Battle::DomeController> domeObjectLink) {
  LayerObjectLink = layerObjectLink;
  InformationObjectLink = informationObjectLink;
  CameraController = cameraController;
  DomeController = domeObjectLink;
}

void BattleObjectLink::追加(std::shared_ptr<UnitObjectLink> link) { UnitObjectLinks.push_back(link); }
void BattleObjectLink::追加(std::shared_ptr<EnemyObjectLink> link) { EnemyObjectLinks.push_back(link); }
void BattleObjectLink::追加(std::shared_ptr<TacticalPieceObjectLink> link) {
  TacticalPieceObjectLinks.push_back(link);
}

bool BattleObjectLink::削除(const PieceObjectLink& link) {
  auto isIt = [&](auto& other) { return other.get() == &link; };
  return std::erase_if(UnitObjectLinks, isIt) || std::erase_if(TacticalPieceObjectLinks, isIt) ||
         std::erase_if(EnemyObjectLinks, isIt);
}

void BattleObjectLink::SetAnimatorSpeed(float speed) {
  for (auto& link : EnemyObjectLinks) link->SetAnimatorSpeed(speed);
  for (auto& link : UnitObjectLinks) link->SetAnimatorSpeed(speed);
}

void BattleObjectLink::KeepDying(std::shared_ptr<EnemyObjectLink> link) {
  std::erase_if(dying_, [](auto& other) { return !other->Piece; });
  // Nothing would set it going again if a chain has just halted it.
  link->SetAnimatorSpeed(1);
  dying_.push_back(std::move(link));
}

void BattleObjectLink::CreditDying() {
  for (auto& link : dying_) link->Credit();
}

BattleObjectLink::Links<PieceObjectLink> BattleObjectLink::PieceObjectLinks() const {
  Links<PieceObjectLink> links(UnitObjectLinks.begin(), UnitObjectLinks.end());
  links.insert(links.end(), TacticalPieceObjectLinks.begin(), TacticalPieceObjectLinks.end());
  links.insert(links.end(), EnemyObjectLinks.begin(), EnemyObjectLinks.end());
  return links;
}

std::shared_ptr<PieceObjectLink> BattleObjectLink::Find(int32_t id) const {
  if (auto link = FindIn(UnitObjectLinks, id)) return link;
  if (auto link = FindIn(TacticalPieceObjectLinks, id)) return link;
  return FindIn(EnemyObjectLinks, id);
}

UnitObjectLink* BattleObjectLink::FindUnit(int32_t id) const { return FindIn(UnitObjectLinks, id).get(); }

}
