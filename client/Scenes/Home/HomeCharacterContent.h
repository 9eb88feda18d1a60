#pragma once

// Who stands on the home screen: one of the last deck's cards. A swipe brings the next one. Left alone, the
// figure looks about, gets ready and tries a blow now and then; a tap makes it talk.

#include "client/Common/Models/CharacterTapField.h"
#include "client/Common/SpinBox/SpinBox.h"
#include "core/Shared/Services/CardInfo.h"
#include "engine/Figures/Figure.h"

namespace Vorn {

class HomeCharacterContent : public engine::Component, public ISpinBoxEventReceiver {
public:
  using Card = VORN::Ref<VORN::UserCardInfo>;

  engine::Handle<SpinBox> spinBox;
  // An empty frame: the figure stands outside the pages and is exchanged when they have turned.
  engine::Handle<engine::Object> page;
  engine::Handle<CharacterTapField> tapField;
  engine::Handle<engine::Object> modelRoot;
  // Hidden until there is somebody else to turn to.
  engine::Handle<engine::Object> arrows;
  FIELDS(spinBox, page, tapField, modelRoot, arrows)

  std::vector<std::string> TapVoices{"voice70", "voice71", "voice72"};

  void SetDatum(std::vector<Card> datum);

  engine::Object* RequestContent(int32_t index) override;
  void BackContent(engine::Object* content) override;
  void SelectContent(int32_t index) override;

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

private:
  void ShowModel();
  void DeleteModel();
  engine::Routine<> CreateModel(Card card);
  engine::Routine<> PlayHomeAnimation();
  engine::Routine<> Answer();

  std::vector<Card> datum_;
  int32_t currentIndex_ = -1;
  bool isChangeDisable_ = false;
  engine::Handle<engine::Object> currentModel_;
  engine::Handle<engine::Animator> animator_;
  engine::Started<> creating_, playing_;
};

}
