/*
 * Shows and tints the pictures of a story's stage. A character loads its sprites once in Setup and
 * later picks them by name, so Setup has to come before a change of face. Speaking, entering and
 * leaving are all tints of its images that share one tween, where a new tint replaces the last.
 */
#include "client/Scenes/Story/Player/StageViews.h"

#include "client/Loader/ResourcesLoader.h"
#include "core/Script/StoryCommands.h"
#include "engine/Motion/UiTweens.h"

namespace Vorn::Adv {

using engine::Colour;

namespace {
constexpr Colour White{}, Grey{0.5f, 0.5f, 0.5f, 1}, Black{0, 0, 0, 1}, Gone{0, 0, 0, 0};
constexpr float ShakeStrength = 5;
}

void CharacterImage::Setup(const std::string& imageId, const std::string& directionId,
                           const std::string& faceId) {
  imageId_ = imageId;
  directionId_ = directionId;
  sprites_ = ResourcesLoader::LoadAdvCharacterSprites(imageId, directionId);
  // Needs the ids and sprites stored above, since the face's name is built from them.
  ChangeFace(faceId.empty() ? IStage::DefaultFace : faceId);
  // Slot 0 is the face. The order of the parts has to match that of `images`.
  std::size_t slot = 1;
  for (auto* part : {TightR, TightL, TightB, TightT}) images.at(slot++)->SetSprite(GetSprite(part));
}

void CharacterImage::ChangeFace(const std::string& faceId) {
  // Image "a", direction "b" and face "c" look for the sprite "a_b_c". A name that isn't found
  // sets a null sprite.
  images.at(0)->SetSprite(
      GetSprite(faceId == IStage::DefaultFace ? Default : imageId_ + "_" + directionId_ + "_" + faceId));
}

std::shared_ptr<engine::Sprite> CharacterImage::GetSprite(std::string_view name) const {
  for (auto& sprite : sprites_) {
    if (sprite->name == name) return sprite;
  }
  return nullptr;
}

void CharacterImage::SetSpeaker(bool isSpeaker) { ImageDoColor(isSpeaker ? White : Grey, TweenTime); }

void CharacterImage::Entrance() {
  ImageSetColor(Gone);
  ImageDoColor(White, FadeTime);
}

void CharacterImage::Exit() {
  // The object's end hangs on this tint, so no other may follow it. RemoveCharacter forgets the
  // view right after the call, which keeps later commands away.
  ImageDoColor(Gone, FadeTime).OnEnd([this] { Owner().Destroy(); });
}

void CharacterImage::ImageSetColor(Colour c) {
  for (auto& image : images) image->SetColour(c);
}

engine::Tween CharacterImage::ImageDoColor(Colour c, float time) {
  tint_.Kill();
  engine::Sequence together(*this);
  // Inserted at 0, the images' tweens run side by side, and the sequence ends once for all of
  // them.
  for (auto& image : images) together.Insert(0, engine::ColourTo(*image, c, time));
  return tint_ = together;
}

void CharacterImage::Shake(float time) { engine::Shake(Owner(), ShakeStrength, time); }

void BackgroundImage::OnCreated() {
  if (image) image->SetColour(Black);
}

void BackgroundImage::ChangeImage(const std::string& id) {
  image->SetSprite(ResourcesLoader::LoadAdvBackground(id));
  // Without a sprite there is no size to take, so the image keeps its last one.
  if (image->GetSprite()) image->TakeOwnSize();
  image->SetColour(White);
}

}
