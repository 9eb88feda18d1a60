#pragma once

// Who stands on the home screen: one of the last deck's cards. A swipe brings the next one. Left alone, the
// figure looks about, gets ready and tries a blow now and then; a tap makes it talk.

#include "client/Common/Models/CharacterTapField.h"
#include "client/Scenes/Home/HomeCharacterSpinBox.h"
#include "core/Shared/Services/CardInfo.h"
#include "engine/Figures/Figure.h"

namespace Vorn {

class HomeCharacterContent : public engine::Component {
public:
  using Card = VORN::Ref<VORN::UserCardInfo>;

  // The figure stands outside its pages and is exchanged when they have turned.
  engine::Handle<HomeCharacterSpinBox> spinBox;
  // An image over the figure, seen only during PlayAnimation.
  engine::Handle<engine::Image> animation;
  engine::Handle<CharacterTapField> tapField;
  // Hidden until there is somebody else to turn to.
  engine::Handle<engine::Object> arrows;
  FIELDS(spinBox, animation, tapField, arrows)

  std::vector<std::string> TapVoices{"voice70", "voice71", "voice72"};

  engine::Handle<engine::Object> modelRoot;
  std::string modelLayerName = "Model";

  void Initialize();
  void SetModelSetting(engine::Handle<engine::Object> parent, std::string layerName);
  void SetDatum(std::vector<Card> datum);
  // Shows the image for a second, then fades it out.
  void PlayAnimation();
  OPERATIONS(PlayAnimation)

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

private:
  void OnRequestContent(int32_t index);
  void OnSelectContent(int32_t index);
  void ShowModel();
  void DeleteModel();
  engine::Routine<> CreateModel(Card card);
  engine::Routine<> PlayHomeAnimation();
  engine::Routine<> Answer();
  // On body and hair.
  void Play(const std::string& state);

  std::vector<Card> datum_;
  int32_t currentIndex_ = -1;
  bool isChangeDisable_ = false;
  engine::Handle<engine::Object> currentModel_;
  engine::Handle<engine::Animator> animator_;
  engine::Started<> creating_, playing_;
  engine::Tween overlayFade_;
};

}
