#pragma once

// The strip of the player's units that are on the field, the newest first. A unit keeps its cell for the
// whole battle; the cell is only hidden while the unit is away.

#include <map>

#include "engine/Motion/Tween.h"
#include "engine/Ui/CanvasGroup.h"
#include "engine/Ui/Image.h"

namespace Battle {
class Unit;
}

namespace Vorn {

class AlignmentIcon;
class ClassIcon;

class SortieCharacterCell : public engine::Component {
public:
  void SetUp(const Battle::Unit& unit);
  // Each of these ends the one before.
  void FadeIn();
  void FadeOut();
  // Flashes twice, then runs `action`.
  void PinchAnimation(std::function<void()> action);
  void UpdateCharacterHp();

  engine::Handle<engine::Image> _cellBg, _characterImage, _frameImage, _hpGauge;
  engine::Handle<ClassIcon> _classIcon;
  engine::Handle<AlignmentIcon> _alignmentIcon;
  engine::Handle<engine::CanvasGroup> _damage;
  // By rarity.
  std::vector<std::shared_ptr<engine::Sprite>> _bgList, _frameList;
  FIELDS(_cellBg, _characterImage, _frameImage, _classIcon, _alignmentIcon, _hpGauge, _damage, _bgList,
         _frameList)

  void OnFrame() override { UpdateCharacterHp(); }

private:
  engine::Sequence Animate();

  const Battle::Unit* _unit = nullptr;
  engine::Tween animation_;
};

class Sortie : public engine::Component {
public:
  void CreateCharacterCell(const Battle::Unit& unit);
  // `isPinch`: the unit has fallen, not retreated.
  void DestroyCharacterCell(int32_t id, bool isPinch);
  void AllDestroyCharacterCell();

  engine::Handle<SortieCharacterCell> _characterCell;
  engine::Handle<engine::Object> _cellParent;
  FIELDS(_characterCell, _cellParent)

private:
  std::map<int64_t, engine::Handle<SortieCharacterCell>> _characterCells;
};

}
