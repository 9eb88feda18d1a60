#pragma once

// The pictures on a story's stage: its characters and its background.

#include "engine/Motion/Tween.h"
#include "engine/Ui/Image.h"

namespace Vorn::Adv {

// A character of five sprites: the face, which changes, and the four parts around it.
class CharacterImage : public engine::Component {
public:
  static constexpr const char *Default = "Default", *TightL = "_Tight-L", *TightR = "_Tight-R",
                              *TightB = "_Tight-B", *TightT = "_Tight-T", *BasePath = "Sprite/Adv/Character";
  static constexpr float TweenTime = 0.2f, FadeTime = 0.2f;

  void Setup(const std::string& imageId, const std::string& directionId, const std::string& faceId);
  void ChangeFace(const std::string& faceId);
  // Null when the character has none of that name.
  std::shared_ptr<engine::Sprite> GetSprite(std::string_view name) const;

  // Who doesn't speak is grey.
  void SetSpeaker(bool isSpeaker);
  void Entrance();
  // Destroys the object when it has faded.
  void Exit();
  void ImageSetColor(engine::Colour c);
  // Replaces a tint that is under way.
  engine::Tween ImageDoColor(engine::Colour c, float time);
  void Shake(float time);

  // Face, right, left, bottom, top.
  std::vector<engine::Handle<engine::Image>> images;
  FIELDS(images)

private:
  std::string imageId_, directionId_;
  std::vector<std::shared_ptr<engine::Sprite>> sprites_;
  engine::Tween tint_;
};

// Dark until the first picture.
class BackgroundImage : public engine::Component {
public:
  static constexpr const char* BasePath = "Sprite/Adv/Bg/AdvBg";

  void ChangeImage(const std::string& id);
  void OnCreated() override;

  engine::Handle<engine::Image> image;
  FIELDS(image)
};

// Holds a full-screen illustration.
class Still : public engine::Component {
public:
  engine::Handle<engine::Image> image;
  FIELDS(image)
};

}
