#pragma once

// A link joins one piece of the battle to what is seen of it: its view on the board, its gauge and icons on
// the HUD. The frame calls it for each event that names the piece. Links of units and tactics pieces last for
// the whole battle and hide their objects; an enemy's link destroys them, and has the defeat scored. All only
// look at the piece: what one client alone changed in it would part the clients of the battle.

#include "client/Scenes/Battle/Pieces/PieceView.h"
#include "core/Battle/Pieces/TacticalPiece.h"
#include "core/Battle/Pieces/Unit.h"

namespace Battle {

namespace UI {
class EnemyGauge;
class UnitGauge;
class TacticalPieceGauge;
}

class PieceObjectLink {
public:
  using Updates = 表示更新が必要な方々;
  using Action = std::function<void()>;
  static constexpr const char *PiecePrefabPath = "Prefab/Battle/Piece/Piece",
                              *DamageTextPrefabPath = "Prefab/Battle/UI/Info/DamageText";

  virtual ~PieceObjectLink() = default;
  PieceObjectLink(const PieceObjectLink&) = delete;

  int32_t Id() const { return data_.Id; }
  const Battle::Piece& PieceData() const { return data_; }

  virtual void SetAnimatorSpeed(float speed);
  virtual void Move();
  virtual void SetAppearance(bool isBoss);
  virtual void SetDirection();
  virtual void Attack();
  virtual void NoAttack();
  virtual void Damaged(const Updates::ダメージ情報& damage);
  virtual void Healed(int32_t heal);
  virtual void Abnormaled(const Updates::状態異常情報& state);
  virtual void DefenseEffect(const Updates::防御者情報& guard);
  virtual void PassiveActivation();
  virtual void DeleteAbnormaled();
  // `action` runs when the animation is over.
  virtual void Dead(Action action, bool isWaveChange);
  // The piece has dealt a fatal blow.
  virtual void Finished();
  virtual void Retreat(Action action);
  virtual void HaraKiri();
  void SpecialAttack();

  engine::Handle<PieceView> Piece;

protected:
  PieceObjectLink(const Battle::Piece& piece, const char* prefabPath);
  // After damage and healing.
  virtual void ShowHp() = 0;
  // Builds a template on a layer of the HUD, hidden, where it follows the view.
  engine::Object& Attach(const char* path, engine::Object& layer, engine::Vec2 offset);
  // Shows the view where the piece has been put.
  void Enter(float lift);
  // In the object layer, over the piece's place.
  engine::Vec3 Spot(float height) const;

private:
  void ShowNumber(int32_t number, engine::Colour text, engine::Colour outline);

  const Battle::Piece& data_;
  // Numbers that come close together fan out.
  int numbers_ = 0;
};

class UnitObjectLink : public PieceObjectLink {
public:
  static constexpr const char *UnitGaugePrefabPath = "Prefab/Battle/UI/Info/UnitGauge",
                              *SkillActiveIconPath = "Prefab/Battle/UI/Info/SkillActiveIcon",
                              *CombinationSelectPath = "Prefab/Battle/UI/Info/CombinationSelectIcon";
  static constexpr engine::Vec2 GaugeOffSet{0, -60}, PanelMinOffSet{0, 250}, PanelMaxOffSet{0, 650};

  explicit UnitObjectLink(const Battle::Unit& unit);

  void Respawn();
  void Move() override;
  // Once a frame: where the icons stand, and which of them is shown.
  void UpdateGaugePosition();
  void Dead(Action action, bool isWaveChange) override;
  void Retreat(Action action) override;
  void HaraKiri() override;
  bool SkillActive() const { return Unit.ActiveSkill && Unit.ActiveSkill->IsActive(); }

  const Battle::Unit& Unit;
  engine::Handle<UI::UnitGauge> UnitGauge;

private:
  void ShowHp() override;
  void PlaceIcons();
  void HideIcons();
  void Hide();
  Action ThenHide(Action action);

  engine::Handle<engine::Object> skillActiveIcon, combinationSelectIcon;
};

class EnemyObjectLink : public PieceObjectLink {
public:
  static constexpr const char *EnemyPiecePrefabPath = PiecePrefabPath,
                              *EnemyGaugePrefabPath = "Prefab/Battle/UI/Info/EnemyGauge",
                              *ScoreEffectPath = "Prefab/Battle/UI/Feedback";
  static constexpr engine::Vec2 GaugeOffSet{0, -30};

  // A walker stays hidden until its first move; a fixed boss is shown at once.
  explicit EnemyObjectLink(const Battle::Piece& enemy);

  void Move() override;
  void Dead(Action action, bool isWaveChange) override;
  void Retreat(Action action) override;
  // Removes the view and scores the defeat.
  void SetDead();
  // Only the one or the other. A defeat is scored once.
  void Discard();
  void Credit();

  const Battle::Piece& Enemy;
  engine::Handle<UI::EnemyGauge> EnemyGauge;

private:
  void ShowHp() override;
  void Applaud(UnitObjectLink& finisher);

  bool isFirstStep = false, isCredited_ = false;
};

class TacticalPieceObjectLink : public PieceObjectLink {
public:
  static constexpr const char *UnitGaugePrefabPath = "Prefab/Battle/UI/Info/TacticalPieceGauge",
                              *HitEffectPath = "Zuduv/Efx/Stage/Prefab/Misc/Orvendal/Efx_Skill_ShockWave_",
                              *DeadEffectPath = "Zuduv/Efx/Stage/Prefab/Misc/Orvendal/Efx_Thunder_Burst1";
  static constexpr engine::Vec2 GaugeOffSet{0, -60};

  explicit TacticalPieceObjectLink(const Battle::TacticalPiece& piece);

  void Respawn();
  void Damaged(const Updates::ダメージ情報& damage) override;
  void Dead(Action action, bool isWaveChange) override;

  const Battle::TacticalPiece& TacticalPiece;
  engine::Handle<UI::TacticalPieceGauge> PieceGauge;

private:
  void ShowHp() override;
  void ShowEffect(const std::string& path);
};

}
