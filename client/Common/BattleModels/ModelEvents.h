#pragma once

// What a model's clips can call at one of their moments:
//
//   event  .  EffectEvent.EffectExec(EffectName=Hit_Slash_01_PA,EffectPosition=Efx_Point_Center)
//   event  .  CallFaceAnimation.OnCallChangeFaceAnimation(Smile)

#include "client/Common/BattleModels/CharacteAttachPoint.h"

namespace Battle {
class Piece;
}

namespace engine {
class Animator;
class WorldSprite;
}

namespace Vorn {

struct EffectEventData {
  MEMBER_ENUM(EffectPositionEnum, Accs_Joint_Eye, Accs_Joint_Head, Accs_Joint_Mouth, Accs_Joint_Hip,
              Character1_LeftWeapon, Character1_RightWeapon, Efx_Point_Center, Efx_Point_RightHand,
              Efx_Point_LeftHand, Efx_Point_Ground, Efx_Point_Weapon_01, Efx_Point_Weapon_02,
              Efx_Point_Weapon_03)

  std::string EffectName;
  engine::Vec3 Move{0}, Rotation{0}, Scale{1};
  // IsFollow: the effect moves with the point; otherwise it stays where the point is now, and IsScaleMul
  // scales it like the model.
  bool IsFollow = false, IsScaleMul = false;
  EffectPositionEnum EffectPosition = EffectPositionEnum::Accs_Joint_Eye;
  FIELDS(EffectName, Move, Rotation, Scale, IsFollow, IsScaleMul, EffectPosition)
};

class EffectEvent : public engine::Component {
public:
  void Init(bool force) { isForce = force; }
  void EffectExec(const std::string& data);
  OPERATIONS(EffectExec)
  // Null when the effect or its point is missing.
  engine::Object* Spawn(const EffectEventData& data);

  // Chooses between the effects that end in "_UA" and "_PA".
  bool isForce = false;
  FIELDS(isForce)
  // On the board, effects turn with this piece.
  const Battle::Piece* piece = nullptr;
};

class CallFaceAnimation : public engine::Component {
public:
  void OnStarted() override;
  void OnCallChangeFaceAnimation(const std::string& state);
  OPERATIONS(OnCallChangeFaceAnimation)

private:
  engine::Handle<engine::Animator> animator;
};

class CallWeaponAnimation : public engine::Component {
public:
  void OnStarted() override;
  void OnCallChangeWeaponAnimation(const std::string& state);
  OPERATIONS(OnCallChangeWeaponAnimation)

private:
  engine::Handle<engine::Animator> leftWeaponAnimator, rightWeaponAnimator;
};

struct FaceUVData {
  engine::Vec2 Uv{0, 0};
  FIELDS(Uv)
};

// Shows another frame of a mouth by moving its picture across the texture.
class FaceUVScroll : public engine::Component {
public:
  void OnCreated() override;
  void SetFrame(FaceUVData frame);
  // For clips: "0.25;0".
  void SetUVAnim(const std::string& frame);
  OPERATIONS(SetUVAnim)

  // The mouth is the first sprite on or below it whose object is named like "Mat_Face_Mouth".
  engine::Handle<engine::Object> FaceObject;
  FIELDS(FaceObject)

private:
  engine::Handle<engine::WorldSprite> faceMat;
  engine::Vec2 origin_{0, 0};
};

// A component of the shadow's object below a model.
class ShadowController : public engine::Component {
public:
  void ChangeVisible(bool visible) { Owner().SetActive(visible); }
  void ScaleChange(float s) { Owner().SetLocalScale({s, 1, s}); }
  OPERATIONS(ChangeVisible, ScaleChange)
};

}
