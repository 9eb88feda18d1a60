/*
 * Fills a deck seat from a unit, from a tactical piece that has only a cost, or with the remove
 * picture. All three go through Show, which leaves the leader's mark alone.
 */
#include "client/Common/Icons/PartyPartIcon.h"

#include "client/Loader/ResourcesLoader.h"
#include "core/Battle/Pieces/TacticalPiece.h"
#include "core/Battle/Pieces/Unit.h"

namespace Vorn {

void PartyPartIcon::Setup(const Battle::Unit& unit, const Battle::Unit* leader) {
  // A unit's cost is kept in thousandths.
  Show(ResourcesLoader::LoadCardIcon(unit.ImageId), std::to_string(unit.SummonCost() / 1000));
  // Compares addresses, so an equal copy is no leader, and null hides the mark.
  SetLeaderImage(&unit == leader);
}

void PartyPartIcon::Setup(const Battle::TacticalPiece& piece) {
  Show(nullptr, std::to_string(piece.SummonCost));
}

void PartyPartIcon::RemoveCardSprite() { Show(removeImage, ""); }

void PartyPartIcon::Show(std::shared_ptr<engine::Sprite> picture, const std::string& cost) {
  SetImage(std::move(picture));
  summonCost->SetText(cost);
  if (costField) costField->SetActive(!cost.empty());
}

}
