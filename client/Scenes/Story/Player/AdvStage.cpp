// What the story's commands do on the scene's stage.

#include "client/Scenes/Story/Player/AdvSceneController.h"
#include "client/Ui/Instantiate.h"
#include "engine/Motion/UiTweens.h"

namespace Vorn::Adv {

using engine::Ease;

namespace {

// One round of the endless shake. SwitchShakeCharacter repeats it until it is killed, so the
// number limits no shake.
constexpr float EndlessShakeTime = 10, StageShakeStrength = 5;

// A name other than "white" or "red" gives black. The alpha is where the fade starts: 0 for
// FadeIn, 1 for FadeOut.
engine::Colour FadeColour(const std::string& name, float alpha) {
  if (name == "white") return {1, 1, 1, alpha};
  return {name == "red" ? 1.0f : 0.0f, 0, 0, alpha};
}

}

CharacterImage* AdvSceneController::FindCharacter(Id charaId) const {
  auto found = characters_.find(charaId);
  return found == characters_.end() ? nullptr : found->second.Get();
}

// The seat index must fit characterPosition, or at() throws. The former occupant is looked up by
// seat and leaves while the new view is already set up.
void AdvSceneController::AddCharacter(Id charaId, Id directionId, Id faceId, int32_t positionNo) {
  int32_t position = CheckSeat(charaId, positionNo);
  auto& view =
      Instantiate<CharacterImage>(characterImagePrefab, characterPosition.at(std::size_t(position)).Get());
  view.Owner().SetName(charaId);
  view.Owner().SetLocalPosition({0, 0, 0});
  view.Setup(charaId, directionId, faceId);
  // The id is copied so that it doesn't depend on the seat entry, which RemoveCharacter goes on to
  // free.
  if (auto seat = seatingStatus_.find(position); seat != seatingStatus_.end())
    RemoveCharacter(std::string(seat->second));
  // Set after the removal, which would otherwise free the seat for the newcomer too.
  seatingStatus_[position] = charaId;
  view.Entrance();
  // Entered last. If the same character is seated here again, an earlier entry would make
  // RemoveCharacter fade out the new view and leave the old one standing.
  characters_[charaId] = &view;
}

// The shake is stopped first, because SwitchShakeCharacter finds the view through characters_. The
// view then fades and destroys itself, while its id is forgotten at once and can be used again.
void AdvSceneController::RemoveCharacter(Id charaId) {
  auto* character = FindCharacter(charaId);
  if (!character) return;
  SwitchShakeCharacter(charaId, false, 0);
  character->Exit();
  characters_.erase(charaId);
  FreeSeat(charaId);
}

void AdvSceneController::ChangeFace(Id charaId, Id faceId) {
  if (auto* character = FindCharacter(charaId)) character->ChangeFace(faceId);
}

// Lights one character and greys the others; an id that isn't on stage greys everyone. The
// overload below changes one character alone, so several can be lit together.
void AdvSceneController::SpeakerSet(Id charaId) {
  for (auto& [id, character] : characters_) character->SetSpeaker(id == charaId);
}

void AdvSceneController::SpeakerSet(Id charaId, bool isSpeaker) {
  if (auto* character = FindCharacter(charaId)) character->SetSpeaker(isSpeaker);
}

void AdvSceneController::MoveCharacter(Id charaId, float moveX, float moveY, float moveTime, Id easeType) {
  // An unknown ease name moves evenly instead of failing.
  auto ease = base::ParseEnum<Ease>(easeType, false).value_or(Ease::Linear);
  if (auto* character = FindCharacter(charaId))
    engine::MoveTo(character->Owner(), {moveX, moveY, 0}, moveTime).SetEase(ease);
}

void AdvSceneController::ChangeCharacterScale(Id charaId, float scale, float moveTime) {
  // Zero stands for normal size, so a character can't be scaled away.
  if (scale == 0) scale = 1;
  if (auto* character = FindCharacter(charaId))
    engine::ScaleTo(character->Owner(), {scale, scale, 0}, moveTime).SetEase(Ease::Linear);
}

void AdvSceneController::ShakeCharacter(Id charaId, float time, float power) {
  if (auto* character = FindCharacter(charaId))
    engine::Shake(character->Owner(), power, time, {.fades = false});
}

void AdvSceneController::SwitchShakeCharacter(Id charaId, bool isShake, float power) {
  auto* character = FindCharacter(charaId);
  // Nothing happens if the shake is already as wanted: a second start keeps the first one's power,
  // and RemoveCharacter may switch off a shake that never ran.
  if (!character || isShake == shakeTweenSequences_.contains(charaId)) return;
  // Takes the entry out of the map together with its tween, so that an id in the map means a shake
  // that is switched on.
  if (!isShake) return shakeTweenSequences_.extract(charaId).mapped().Kill(true);
  auto& object = character->Owner();
  // An endless shake can be stopped at any point of its swing, so the resting place is remembered
  // here and restored by the kill.
  shakeTweenSequences_[charaId] =
      engine::Shake(object, power, EndlessShakeTime, {.fades = false})
          .SetLoops(engine::Endless)
          .OnKill([&object, rest = object.LocalPosition()] { object.SetLocalPosition(rest); });
}

void AdvSceneController::Shake(float time) { engine::Shake(*shakeTarget, StageShakeStrength, time); }

void AdvSceneController::AddText(Id name, Id massage, int32_t positionNo, int32_t fontSize) {
  auto& box = Instantiate<TextBox>(textBoxPrefab, textBoxParent.Get());
  box.Setup(name, massage, positionNo, fontSize);
  PutOnTop(box);
}

void AdvSceneController::AddTextOnlyBox(Id message, int32_t positionNo, int32_t fontSize) {
  auto& box = Instantiate<TextOnlyBox>(textBaseBoxPrefab, textBoxParent.Get());
  box.Setup(message, positionNo, fontSize);
  PutOnTop(box);
}

void AdvSceneController::PutOnTop(TextBoxBase& box) {
  // A shake would hold the last box at the place that the new one takes.
  messageShake_.Kill();
  if (currentTextBox_) currentTextBox_->StepBack();
  // The newest message is the first child of the log, the older ones follow.
  box.Owner().MoveToFirst();
  currentTextBox_ = &box;
  // A message ends the current advance; the script goes on with the next one.
  stepStop_ = true;
}

void AdvSceneController::ShakeMessage(float time, float power, bool fadeout) {
  if (!currentTextBox_) return;
  messageShake_.Kill();
  messageShake_ = engine::Shake(currentTextBox_->Owner(), power, time, {.fades = fadeout});
}

void AdvSceneController::FadeIn(float time, Id color) {
  // A fade still running would go on changing the alpha that is set next. FadeIn covers the stage,
  // from clear to full colour, and FadeOut uncovers it.
  fade_.Kill();
  fadeImage->SetColour(FadeColour(color, 0));
  fade_ = engine::FadeTo(*fadeImage, 1, time).SetEase(Ease::Linear);
}

void AdvSceneController::FadeOut(float time, Id color) {
  fade_.Kill();
  // Without a colour the image keeps its colour and alpha, so the fade starts from what the last
  // FadeIn left.
  if (color != NoColor) fadeImage->SetColour(FadeColour(color, 1));
  fade_ = engine::FadeTo(*fadeImage, 0, time).SetEase(Ease::Linear);
}

void AdvSceneController::PlayBGM(Id soundName) { PlayBgm(soundName + ".ogg"); }
void AdvSceneController::StopBGM() { SoundManager::Instance().StopBgm(0); }
// Scripts name sounds without the extension. PlaySe and StopSe must add the same one to mean the
// same sound.
void AdvSceneController::PlaySe(Id soundName) { SoundManager::Instance().PlayOneShotSE(soundName + ".ogg"); }
void AdvSceneController::StopSe(Id soundName) { SoundManager::Instance().StopSE(soundName + ".ogg", 0); }

}
