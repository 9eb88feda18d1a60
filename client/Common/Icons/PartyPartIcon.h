#pragma once

#include "client/Common/Icons/IconBase.h"
#include "engine/Ui/Label.h"

namespace Battle {
class TacticalPiece;
class Unit;
}

namespace Vorn {

// A seat of a deck: the member's face, its cost, and the leader's mark (parts/party-icon).
class PartyPartIcon : public IconBase {
public:
  engine::Handle<engine::Image> fillImage;
  engine::Handle<engine::Label> summonCost;
  std::shared_ptr<engine::Sprite> removeImage;
  engine::Handle<engine::Object> leaderImage;
  // The plate under the cost, hidden while there is none. May be missing.
  engine::Handle<engine::Object> costField;
  BASE(IconBase)
  FIELDS(fillImage, summonCost, removeImage, leaderImage, costField)

  void Setup(const Battle::Unit& unit, const Battle::Unit* leader);
  void Setup(const Battle::TacticalPiece& piece);
  void SetLeaderImage(bool isLeader) { leaderImage->SetActive(isLeader); }
  void RemoveCardSprite();

private:
  void Show(std::shared_ptr<engine::Sprite> picture, const std::string& cost);
};

}
