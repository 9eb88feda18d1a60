/*
 * Places HUD objects over the board and animates health gauges, damage numbers and kill marks. A
 * follower projects its target, or a fixed place, onto the canvas. Numbers and marks run one tween
 * sequence and then destroy their own object. Gauges are given their values through `SetValue`,
 * while the trailing `lost` bar moves by itself.
 */
#include "client/Scenes/Battle/Gauges/PieceGauges.h"

#include <algorithm>

#include "client/Common/Icons/ClassIcon.h"
#include "client/Scenes/Battle/Pieces/BattleObjectLink.h"
#include "core/Battle/Pieces/TacticalPiece.h"
#include "core/Battle/Pieces/Unit.h"
#include "engine/Core/Loop.h"
#include "engine/Motion/Tweens.h"
#include "engine/Motion/UiTweens.h"

namespace Battle {

using engine::Ease;

void BoardFollower::OnLate() {
  auto* links = BattleObjectLink::Instance.get();
  if (!links) return;
  auto point = links->LayerObjectLink->WorldToCanvas(target ? target->Position() : place) + offset;
  if (margin > 0) {
    // The lower bound of 0 keeps the clamp's limits from crossing when the margin exceeds half the
    // parent. A parent 1000 wide with margin 50 allows x from -450 to 450.
    auto reach = glm::max(Owner().Parent()->Size() / 2.0f - margin, 0.0f);
    point = glm::clamp(point, -reach, reach);
  }
  if (point != engine::Vec2(Owner().LocalPosition())) Owner().SetLocalPosition({point, 0});
}

void DamageText::Init(int32_t damage) {
  text->SetText(std::to_string(damage));
  // Only damage between 70 and 130 makes a difference: 120 gives scale 1.2 and a move of 0.5
  // seconds. Even the slowest move, 1.5 seconds, ends together with the fade.
  float weight = std::clamp((float(damage) - 100) * 0.01f, -0.3f, 0.3f);
  text->Owner().SetLocalScale(engine::Vec3(1 + weight));
  engine::Sequence(*this)
      .Append(engine::MoveTo(text->Owner(), {move, 0}, 0.9f - 2 * weight).SetEase(Ease::OutBack))
      .Insert(0.5f, engine::FadeTo(*text, 0, 1))
      .OnEnd([this] { Owner().Destroy(); });
}

void FeedbackMark::OnStarted() {
  word->Owner().SetLocalScale(engine::Vec3(0.3f));
  engine::Sequence(*this)
      .Append(engine::ScaleTo(word->Owner(), 1, 0.2f).SetEase(Ease::OutBack))
      .Join(engine::MoveBy(word->Owner(), {0, 30, 0}, 0.9f))
      .Insert(0.6f, engine::FadeTo(*word, 0, 0.3f))
      .OnEnd([this] { Owner().Destroy(); });
}

}

namespace Battle::UI {

void GaugeController::SetValue(int32_t currentValue, int32_t maxValue) {
  current = currentValue, max = maxValue;
  image->SetFill(max > 0 ? float(current) / float(max) : 0);
  // Healing lifts `lost` at once; after a blow it stays behind for OnFrame to shrink.
  if (lost && lost->GetFill() < image->GetFill()) lost->SetFill(image->GetFill());
}

void GaugeController::OnFrame() {
  constexpr float SharePerSecond = 0.7f;
  if (lost && lost->GetFill() > image->GetFill())
    lost->SetFill(std::max(image->GetFill(), lost->GetFill() - SharePerSecond * engine::Loop::Delta()));
}

void UnitGauge::Setup(const Unit& unit) {
  nameText->SetText(unit.Name);
  hpGauge->SetValue(unit.Hp, unit.MaxHp);
  classIcon->SetClass(unit.Role, false);
}

void EnemyGauge::Setup(const Piece& enemy) { hpGauge->SetValue(enemy.Hp, enemy.MaxHp); }

void TacticalPieceGauge::Setup(const TacticalPiece& piece) {
  nameText->SetText(piece.Name);
  hpGauge->SetValue(piece.Hp, piece.MaxHp);
}

}
