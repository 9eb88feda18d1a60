#pragma once

// What stands on the board for one piece: its model on a base, and over a unit the marker in its owner's
// colour. The links tell it what has happened; it plays the animations, effects and voices of that.
//
// The battle moves fifteen times a second. The view glides to each new place, so it is a little behind.

#include <map>

#include "client/Common/BattleModels/CharacteAttachPoint.h"
#include "core/Battle/DisplayUpdates.h"
#include "core/Battle/Pieces/Piece.h"
#include "engine/Core/Routine.h"

namespace engine {
class Animator;
class WorldSprite;
}

namespace Battle {

// The effects that last on a model, by name.
class PieceEffectController : public engine::Component {
public:
  static constexpr const char *effectSkillAvailableName = "Fx_SkillAvailable",
                              *effectPassiveSkillActivatedName = "Fx_PassiveSkillActivated";

  void PlaySkillAvaliable(engine::Object& model);
  void PlayPassiveSkillActivated(engine::Object& model);
  void DestoryLoopEffect(const std::string& key);
  void DestoryAllLoopEffect();

private:
  std::map<std::string, engine::Handle<engine::Object>> loopEffects;
};

class PieceView : public engine::Component {
public:
  MEMBER_ENUM(ModelTpye, Unit, Enemy, Tactical)
  using Updates = 表示更新が必要な方々;
  using Action = std::function<void()>;

  void Init(const Piece& piece);
  void SetActive(bool value) { Owner().SetActive(value); }
  void SetAnimatorSpeed(float speed);

  // Glides there while it is shown, unless it `jumps`.
  void UpdatePosition(Vector2 position, bool jumps = false);
  void SetModelPositionY(float zoneY, float modelY);
  void SetMove(bool isMove);
  void SetDirection(Piece::DirectionType direction);

  void SetAppearance(bool isBoss);
  void SetNoAttack();
  void SetAttack();
  void SetSpecialAttack();
  void SetDamage(const Updates::ダメージ情報& damage);
  void SetHeal();
  void SetAbnormale(const Updates::状態異常情報& state);
  void DeleteAbnormale();
  // Shows the newest state that the piece is still in. No event tells of a cure.
  void UpdateAbnormale();
  void DefenseEffect(const Updates::防御者情報& guard);
  void PassiveActivation();
  // `callback` runs when the animation is over; never, when the view is hidden or summoned before that.
  void SetDead(Action callback, bool isDead);
  void SetRetreat(Action callback);
  void SetRespawn();
  void SetFinisher();
  void SetDisposal();
  void PlaySpecial();
  void SetSkillAvailable();
  void SetPassiveSkillActivated();
  void DestorySkillAvailableEffect();

  bool GetIsForce() const { return pieceData->IsForce; }
  Piece::DirectionType GetDirection() const { return pieceData->Direction; }
  // Where the piece touches its zone, for what follows it on the HUD.
  engine::Object& Foot() const { return *foot; }
  engine::Animator* GetAnimator() const { return animator.Get(); }

  engine::Handle<engine::Object> myMaker, foot;
  engine::Handle<engine::WorldSprite> image, baseImage;
  engine::Handle<PieceEffectController> effectController;
  // The speed of its animations; 0 while a chain halts the board.
  float MoveRate = 1;
  bool fixRotate = false;
  float pieceHeight = 0;
  FIELDS(myMaker, image, foot, baseImage, effectController, fixRotate, pieceHeight)

  void OnFrame() override;
  void OnDisabled() override;

private:
  void SetModel(const Piece& piece);
  void ShowAbnormale(SkillEffectType state);
  void Play(std::string_view body, std::string_view hair);
  void PlayToEnd(std::string_view body, std::string_view hair, Action callback);
  engine::Routine<> AfterAnimation(engine::Handle<engine::Animator> playing, Action callback);
  void PlayVoice(std::initializer_list<const char*> names);
  bool IsIn(std::string_view state) const;

  engine::Handle<Vorn::CharacteAttachPoint> attachPoint;
  engine::Handle<engine::Object> pieceModel, abnormalEffect;
  SkillEffectType abnormalState_ = SkillEffectType::None; // of abnormalEffect
  engine::Handle<engine::Animator> animator, hairAnimator;
  int64_t characterId = 0;
  ModelTpye modelTpye = ModelTpye::Unit;
  const Piece* pieceData = nullptr;

  engine::Vec3 goal_{0};
  // Seconds until the goal is reached; below 0, for how long the piece has stood there.
  float gliding_ = 0;
  // When the latest hit effect began. A crowd strikes many times a second; an effect for each would hide the
  // piece.
  double hitAt_ = -1;
};

}
