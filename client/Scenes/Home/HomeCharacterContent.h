#pragma once

// The figure on the home screen: one of the cards of the last used deck. A swipe shows the next card. The
// figure idles, then takes its fighting pose and attacks every few seconds; a tap plays one of its voices.

#include "client/Common/Models/CharacterTapField.h"
#include "client/Scenes/Home/HomeCharacterSpinBox.h"
#include "core/Shared/Services/CardInfo.h"
#include "engine/Figures/Figure.h"

namespace Vorn {

class HomeCharacterContent : public engine::Component {
public:
  using Card = VORN::Ref<VORN::UserCardInfo>;

  // The figure is no part of its pages; it is replaced when another page is selected.
  engine::Handle<HomeCharacterSpinBox> spinBox;
  // An image over the figure, seen only during PlayAnimation.
  engine::Handle<engine::Image> animation;
  engine::Handle<CharacterTapField> tapField;
  // Hidden when there is only one card.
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
