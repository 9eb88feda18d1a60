#pragma once

// The 19 commands of stories. Each converts its arguments and calls one operation of a stage: the story
// scene, or a Rehearsal, which only notes what the story needs.

#include <map>
#include <string>

namespace Y4 {
class Runner;
}

namespace Vorn::Adv {

class IStage {
public:
  using Id = const std::string&;
  static constexpr int32_t PositionCount = 3;
  // The face that every character has, and the colour that leaves a fade's own.
  static constexpr const char *DefaultFace = "01", *NoColor = "指定無し";

  virtual ~IStage() = default;

  virtual void AddCharacter(Id charaId, Id directionId, Id faceId, int32_t positionNo) = 0;
  virtual void RemoveCharacter(Id charaId) = 0;
  virtual void ChangeFace(Id charaId, Id faceId) = 0;
  virtual void ChangeBackgroundImage(Id imageId) = 0;
  virtual void PlayBGM(Id soundName) = 0;
  virtual void PlaySe(Id soundName) = 0;

  // These need no file.
  virtual void SpeakerSet(Id /*charaId*/) {}
  virtual void SpeakerSet(Id /*charaId*/, bool /*isSpeaker*/) {}
  virtual void AddText(Id /*name*/, Id /*massage*/, int32_t /*positionNo*/, int32_t /*fontSize*/) {}
  virtual void AddTextOnlyBox(Id /*message*/, int32_t /*positionNo*/, int32_t /*fontSize*/) {}
  virtual void FadeIn(float /*time*/, Id /*color*/) {}
  virtual void FadeOut(float /*time*/, Id /*color*/) {}
  virtual void MoveCharacter(Id /*charaId*/, float /*moveX*/, float /*moveY*/, float /*moveTime*/,
                             Id /*easeType*/) {}
  virtual void ChangeCharacterScale(Id /*charaId*/, float /*scale*/, float /*moveTime*/) {}
  virtual void ShakeCharacter(Id /*charaId*/, float /*time*/, float /*power*/) {}
  virtual void ShakeMessage(float /*time*/, float /*power*/, bool /*fadeout*/) {}
  virtual void SwitchShakeCharacter(Id /*charaId*/, bool /*isShake*/, float /*power*/) {}
  virtual void StopBGM() {}
  virtual void StopSe(Id /*soundName*/) {}

  // Seconds that remain of a Wait.
  float waitTime = 0;

protected:
  // Where a character that asks for this position will stand. Throws std::invalid_argument for a negative
  // position, and for a character that stands at another one.
  int32_t CheckSeat(Id charaId, int32_t positionNo) const;
  void FreeSeat(Id charaId);

  // Who stands at each position.
  std::map<int32_t, std::string> seatingStatus_;
};

// Adds the commands, and the variable that every story may read.
void AddStoryCommands(Y4::Runner& runner, IStage& stage);

}
