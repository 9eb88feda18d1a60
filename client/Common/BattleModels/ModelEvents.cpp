/*
 * Carries out what a model's clips ask for: effects at named points, face and weapon motions, and
 * mouth frames. Clip text is read into a record or passed on as a state name, and the targets are
 * looked up once, when the component is created or started. Only effects look up their point anew
 * at each call.
 */
#include "client/Common/BattleModels/ModelEvents.h"

#include "base/Log.h"
#include "base/Utf.h"
#include "client/Common/BattleModels/Presentation.h"
#include "engine/Core/RecordText.h"
#include "engine/Motion/Animator.h"
#include "engine/View/WorldSprite.h"

namespace Vorn {

using engine::Animator;
using engine::Object;

namespace {

std::string InVariant(std::string name, bool isForce) {
  // Adding to i rather than subtracting from the size keeps names under three letters out of the
  // loop. The replacement is as long as what it replaces, so i stays valid. With force,
  // "Hit_Slash_01_PA" becomes "Hit_Slash_01_UA".
  for (std::size_t i = 0; i + 3 <= name.size(); ++i) {
    auto part = std::string_view(name).substr(i, 3);
    if (base::SameLetters(part, "_UA") || base::SameLetters(part, "_PA"))
      name.replace(i, 3, isForce ? "_UA" : "_PA");
  }
  return name;
}

Animator* AnimatorOf(Object* object) { return object ? object->Get<Animator>() : nullptr; }

}

void EffectEvent::EffectExec(const std::string& data) {
  if (!IsEnabled()) return;
  if (!data.empty()) {
    Spawn(engine::ReadRecord<EffectEventData>(data));
    return;
  }
  auto message = "エラー：エフェクトイベントデータが存在しません。name:" + Owner().Name();
  if (auto* animator = Owner().Get<Animator>(); animator && animator->Current().clip)
    message += ", AnimationName:" + animator->Current().clip->name;
  base::Log::Error(message);
}

Object* EffectEvent::Spawn(const EffectEventData& data) {
  if (!IsEnabled()) return nullptr;
  Object* anchor = CharacteAttachPoint::Of(Owner()).Find(base::EnumName(data.EffectPosition));
  if (!anchor) return nullptr;
  auto name = InVariant(data.EffectName, isForce);
  Object* effect = Battle::Presentation::LoadEffectModel(name, data.IsFollow ? anchor : nullptr);
  if (!effect) {
    base::Log::Error("エラー:エフェクトが読み込めませんでした。 filename:" + name);
    return nullptr;
  }
  auto rotation = data.Rotation;
  // A quarter turn for each step of Direction: 3 adds 270 degrees.
  if (piece) rotation.y += 90 * float(piece->Direction);
  // A following effect is the anchor's child, so Move is an offset from it. Otherwise it has no
  // parent, and local coordinates are those of the world.
  effect->SetLocalPosition(data.IsFollow ? data.Move : anchor->Position() + data.Move);
  effect->SetLocalScale(!data.IsFollow && data.IsScaleMul ? data.Scale * Owner().LocalScale() : data.Scale);
  effect->SetLocalAngles(rotation);
  return effect;
}

void CallFaceAnimation::OnStarted() {
  // Get, unlike Of, adds nothing: a model without points is reported and its face animator stays
  // null.
  auto* points = Owner().Get<CharacteAttachPoint>();
  if (!points) return base::Log::Error("エラー：CharacteAttachPointが存在しません。" + Owner().Name());
  animator = AnimatorOf(points->Find("Face_Root"));
}

void CallFaceAnimation::OnCallChangeFaceAnimation(const std::string& state) {
  if (!animator) return base::Log::Error("エラー：Animatorが存在しません。" + Owner().Name());
  animator->Play(state);
}

void CallWeaponAnimation::OnStarted() {
  // The hands are read once, so weapons must be attached before this runs.
  auto& points = CharacteAttachPoint::Of(Owner());
  leftWeaponAnimator = AnimatorOf(points.LeftWeaponTransform.Get());
  rightWeaponAnimator = AnimatorOf(points.RightWeaponTransform.Get());
}

void CallWeaponAnimation::OnCallChangeWeaponAnimation(const std::string& state) {
  for (auto& animator : {leftWeaponAnimator, rightWeaponAnimator}) {
    if (animator) animator->Play(state);
  }
}

void FaceUVScroll::OnCreated() {
  if (!FaceObject) return;
  for (auto* part : FaceObject->GetAllBelow<engine::WorldSprite>(true)) {
    if (!part->sprite || part->Owner().Name().find("Mat_Face_Mouth") == std::string::npos) continue;
    // Its own copy, which goes with the model: other faces keep their frame.
    part->sprite = std::make_shared<engine::Sprite>(*part->sprite);
    // Frames are counted from this first place, so repeated calls don't add up.
    origin_ = {part->sprite->x, part->sprite->y};
    faceMat = part;
    return;
  }
}

void FaceUVScroll::SetFrame(FaceUVData frame) {
  if (!faceMat) return;
  auto& sprite = *faceMat->sprite;
  // Uv is a share of the whole texture: 0.25 of a width of 512 moves the picture 128 pixels right.
  // A positive y moves it up, hence the minus.
  sprite.x = origin_.x + frame.Uv.x * float(sprite.texture->Width());
  sprite.y = origin_.y - frame.Uv.y * float(sprite.texture->Height());
  faceMat->Changed();
}

void FaceUVScroll::SetUVAnim(const std::string& frame) {
  SetFrame(engine::ReadRecord<FaceUVData>("Uv=" + frame));
}

}
