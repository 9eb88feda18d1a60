#pragma once

// One message in the story's log. It types its text, then shows a mark that invites a tap.

#include "engine/Motion/Tween.h"
#include "engine/Ui/CanvasGroup.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"
#include "engine/Ui/LayoutGroup.h"

namespace Vorn::Adv {

class TextBoxBase : public engine::Component {
public:
  // Seconds for each letter.
  static constexpr float delay = 0.09f;

  // Positions 0, 1 and 2 are left, centre and right; any other keeps the template's.
  virtual void Setup(const std::string& /*speaker*/, const std::string& /*content*/, int32_t /*positionNo*/,
                     int32_t /*fontSize*/) {}
  virtual void Setup(const std::string& /*content*/, int32_t /*positionNo*/, int32_t /*fontSize*/) {}
  // Shows the whole text, and the tap mark only for a click.
  virtual void OnFinishedReading(bool isClick);
  virtual void PauseTyping(bool isPause);
  // A newer box has come: this one darkens, and shrinks to its text.
  virtual void StepBack();

  // Also while the typing is paused.
  bool isAlreadyRead() const { return !textTweenSequence_.IsPlaying(); }

  engine::Handle<engine::LayoutGroup> layoutGroup;
  engine::Handle<engine::Label> content;
  engine::Handle<engine::Object> tapObject;
  engine::Handle<engine::CanvasGroup> canvasGroup;
  // For StepBack.
  std::shared_ptr<engine::Sprite> olderPlate;
  engine::Colour olderText;
  FIELDS(layoutGroup, content, tapObject, canvasGroup, olderPlate, olderText)

protected:
  void Type(const std::string& message, int32_t positionNo, int32_t fontSize);

private:
  engine::Tween textTweenSequence_;
};

class TextBox : public TextBoxBase {
public:
  using TextBoxBase::Setup;
  void Setup(const std::string& speaker, const std::string& content, int32_t positionNo,
             int32_t fontSize) override;
  void StepBack() override;

  engine::Handle<engine::Label> speakerName;
  engine::Handle<engine::Image> namePlate;
  engine::Colour olderNamePlate;
  BASE(TextBoxBase)
  FIELDS(speakerName, namePlate, olderNamePlate)
};

class TextOnlyBox : public TextBoxBase {
public:
  using TextBoxBase::Setup;
  void Setup(const std::string& content, int32_t positionNo, int32_t fontSize) override;
  BASE(TextBoxBase)
};

}
