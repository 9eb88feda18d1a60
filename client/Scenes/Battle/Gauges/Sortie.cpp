/*
 * Shows fielded units as cells with picture, icons and health. The strip keeps one cell per unit
 * id, copied from a template at the unit's first sortie and reused at later ones. A cell's fades
 * and flashes share one animation slot, so that a new one ends the one running. The cell holds a
 * plain pointer to its unit and reads it every frame, so the unit must outlive it.
 */
#include "client/Scenes/Battle/Gauges/Sortie.h"

#include "client/Common/Icons/AlignmentIcon.h"
#include "client/Common/Icons/ClassIcon.h"
#include "client/Loader/ResourcesLoader.h"
#include "core/Battle/Pieces/Unit.h"
#include "engine/Motion/UiTweens.h"

namespace Vorn {

namespace {

constexpr float FadeSeconds = 0.5f, FlashSeconds = 0.15f;

}

void SortieCharacterCell::SetUp(const Battle::Unit& unit) {
  _unit = &unit;
  auto rarity = std::size_t(unit.Rarity);
  if (rarity < _bgList.size()) _cellBg->SetSprite(_bgList[rarity]);
  if (rarity < _frameList.size()) _frameImage->SetSprite(_frameList[rarity]);
  _characterImage->SetSprite(ResourcesLoader::LoadSortieCharacter(unit.ImageId));
  _classIcon->SetClass(unit.Role, true);
  _alignmentIcon->SetAlignment(unit.Aliment);
}

engine::Sequence SortieCharacterCell::Animate() {
  animation_.Kill();
  _damage->Owner().SetActive(false);
  engine::Sequence sequence(*this);
  // The slot and the returned value stand for the same sequence, so the next Kill also ends the
  // steps that the caller appends.
  animation_ = sequence;
  return sequence;
}

void SortieCharacterCell::FadeIn() {
  auto& group = *Owner().Get<engine::CanvasGroup>();
  // Comes before the cell is activated, so that it doesn't appear at full strength first.
  group.SetAlpha(0);
  Owner().SetActive(true);
  Animate().Append(engine::FadeTo(group, 1, FadeSeconds));
}

void SortieCharacterCell::FadeOut() {
  Animate().Append(engine::FadeTo(*Owner().Get<engine::CanvasGroup>(), 0, FadeSeconds)).OnEnd([this] {
    Owner().SetActive(false);
  });
}

void SortieCharacterCell::PinchAnimation(std::function<void()> action) {
  auto flashes = Animate();
  _damage->SetAlpha(0);
  _damage->Owner().SetActive(true);
  // Four fades of 0.15 seconds, so `action` runs after 0.6.
  for (float alpha : {1.0f, 0.0f, 1.0f, 0.0f}) flashes.Append(engine::FadeTo(*_damage, alpha, FlashSeconds));
  flashes.OnEnd([this, action = std::move(action)] {
    _damage->Owner().SetActive(false);
    if (action) action();
  });
}

void SortieCharacterCell::UpdateCharacterHp() {
  if (_unit && _unit->Hp >= 0 && _unit->MaxHp > 0) _hpGauge->SetFill(float(_unit->Hp) / float(_unit->MaxHp));
}

void Sortie::CreateCharacterCell(const Battle::Unit& unit) {
  // A new id makes an empty handle here, which the next line fills.
  auto& cell = _characterCells[unit.Id];
  if (!cell) cell = _characterCell->Owner().Copy(_cellParent.Get()).Get<SortieCharacterCell>();
  cell->Owner().MoveToFirst();
  cell->SetUp(unit);
  cell->FadeIn();
}

void Sortie::DestroyCharacterCell(int32_t id, bool isPinch) {
  auto found = _characterCells.find(id);
  if (found == _characterCells.end()) return;
  auto cell = found->second;
  isPinch ? cell->PinchAnimation([cell] { cell->FadeOut(); }) : cell->FadeOut();
}

void Sortie::AllDestroyCharacterCell() {
  for (auto& [id, cell] : _characterCells) cell->Owner().SetActive(false);
}

}
