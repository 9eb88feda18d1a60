/*
 * Types a message letter by letter and dims the box when a newer one comes. Both kinds of box pass
 * their text to Type, whose tween shows the tap mark at its end; OnFinishedReading cuts that tween
 * short.
 */
#include "client/Scenes/Story/Player/TextBox.h"

#include "base/Utf.h"
#include "engine/Motion/UiTweens.h"
#include "engine/Ui/LayoutElement.h"

namespace Vorn::Adv {

void TextBoxBase::Type(const std::string& message, int32_t positionNo, int32_t fontSize) {
  using engine::TextAnchor;
  constexpr TextAnchor Alignments[] = {TextAnchor::UpperLeft, TextAnchor::UpperCenter,
                                       TextAnchor::UpperRight};
  if (positionNo >= 0 && positionNo < std::ssize(Alignments)) layoutGroup->align = Alignments[positionNo];
  content->SetText("");
  content->size = float(fontSize);
  // The size is a plain field, so the label has to be told of the change.
  content->Changed();
  // Counted in UTF-16 units, because a Japanese letter takes three bytes in UTF-8 and would slow
  // the typing. Twenty letters take 20 * 0.09 = 1.8 seconds.
  textTweenSequence_ = engine::TypeText(*content, message, float(base::Utf16Length(message)) * delay)
                           .SetEase(engine::Ease::Linear)
                           .OnEnd([this] { tapObject->SetActive(true); });
}

void TextBoxBase::OnFinishedReading(bool isClick) {
  textTweenSequence_.Kill(true);
  // Comes after the kill, so it has the last word over the mark that the tween's end may show.
  tapObject->SetActive(isClick);
}

void TextBoxBase::PauseTyping(bool isPause) {
  isPause ? textTweenSequence_.Pause() : textTweenSequence_.Resume();
}

void TextBoxBase::StepBack() {
  layoutGroup->Owner().Get<engine::Image>()->SetSprite(olderPlate);
  content->SetColour(olderText);
  auto* element = layoutGroup->Owner().Get<engine::LayoutElement>();
  // Lifts the minimum height, which lets the box shrink to its text.
  element->least.y = -1;
  element->Changed();
}

void TextBox::Setup(const std::string& speaker, const std::string& message, int32_t positionNo,
                    int32_t fontSize) {
  speakerName->SetText(speaker);
  Type(message, positionNo, fontSize);
}

void TextBox::StepBack() {
  TextBoxBase::StepBack();
  namePlate->SetColour(olderNamePlate);
}

void TextOnlyBox::Setup(const std::string& message, int32_t positionNo, int32_t fontSize) {
  Type(message, positionNo, fontSize);
}

}
