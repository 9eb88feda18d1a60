#pragma once

// The scene "Adv" plays the story TargetAdvName. One advance runs the script up to its next message or wait;
// a tap, the automatic mode or the end of a wait begins the next. At the end, or when the player skips, the
// story is reported as read and the list comes back.
//
// Before it starts, the scene rehearses the script and fetches and decodes all that it will show and play.
// AdvStage.cpp holds what the commands do.

#include "client/Frame/SceneBase.h"
#include "client/Scenes/Story/Player/StageViews.h"
#include "client/Scenes/Story/Player/TextBox.h"
#include "client/Scenes/Story/ScenarioDatum.h"
#include "core/Script/Runner.h"
#include "core/Script/StoryCommands.h"
#include "engine/Controls/Button.h"
#include "engine/Controls/ScrollView.h"

namespace Vorn::Adv {

class AdvSceneController : public SceneBase, public IStage {
public:
  static inline std::string TargetAdvName = "text";
  static constexpr float DefaultShakeTime = 2, DefaultFadeTime = 2;

  void ListupPrefetchAsset(const Vorn::BridgeData& bridgeData) override;
  void OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) override;
  engine::Routine<> WaitBeforeStart() override;
  void OnStart() override;
  void OnFrame() override;
  void OnDestroyed() override;

  void PointerDown() { doNext_ = true; }
  void OnBeginDrag() { doNext_ = false; }
  void PointerUp();
  void OnClick() { ClickNext(); }
  OPERATIONS(OnClick)

  void AddCharacter(Id charaId, Id directionId, Id faceId, int32_t positionNo) override;
  void RemoveCharacter(Id charaId) override;
  void ChangeFace(Id charaId, Id faceId) override;
  void SpeakerSet(Id charaId) override;
  void SpeakerSet(Id charaId, bool isSpeaker) override;
  void MoveCharacter(Id charaId, float moveX, float moveY, float moveTime, Id easeType) override;
  void ChangeCharacterScale(Id charaId, float scale, float moveTime) override;
  void ShakeCharacter(Id charaId, float time, float power) override;
  void SwitchShakeCharacter(Id charaId, bool isShake, float power) override;
  void ChangeBackgroundImage(Id imageId) override { backgroundImage->ChangeImage(imageId); }
  void AddText(Id name, Id massage, int32_t positionNo, int32_t fontSize) override;
  void AddTextOnlyBox(Id message, int32_t positionNo, int32_t fontSize) override;
  void ShakeMessage(float time, float power, bool fadeout) override;
  void FadeIn(float time, Id color) override;
  void FadeOut(float time, Id color) override;
  void PlayBGM(Id soundName) override;
  void StopBGM() override;
  void PlaySe(Id soundName) override;
  void StopSe(Id soundName) override;
  void SetWaitFromCommand(float sec) { waitTime = sec; }
  void Shake(float time);

  // Null for who isn't on stage.
  CharacterImage* FindCharacter(Id charaId) const;
  TextBoxBase* CurrentTextBox() const { return currentTextBox_.Get(); }

  std::vector<engine::Handle<engine::Object>> characterPosition;
  engine::Handle<BackgroundImage> backgroundImage;
  engine::Handle<engine::Object> textBoxParent, shakeTarget;
  engine::Handle<engine::ScrollView> textBoxScrollRect;
  engine::Handle<engine::Image> fadeImage;
  // Paths of templates.
  std::string textBoxPrefab, textBaseBoxPrefab, characterImagePrefab;
  engine::Handle<engine::Button> autoButton, skipButton;
  std::shared_ptr<engine::Sprite> autoOnSprite, autoOffSprite;
  FIELDS(characterPosition, backgroundImage, textBoxParent, shakeTarget, textBoxScrollRect, fadeImage,
         textBoxPrefab, textBaseBoxPrefab, characterImagePrefab, autoButton, skipButton, autoOnSprite,
         autoOffSprite)

private:
  static constexpr float AutoModeWait = 1;

  void OnClickAuto();
  void OnClickSkip();
  void OnAutoModeStart();
  void OnAutoModeFinish();
  void ClickNext();
  void Next();
  void DoStep();
  void NextScene();
  engine::Routine<> Leave();
  void PutOnTop(TextBoxBase& box);

  std::optional<ScenarioList::ScenarioDatum> scenarioDatum_;
  std::shared_ptr<std::string> script_;
  // Keeps the story's pictures decoded.
  std::vector<std::shared_ptr<engine::Sprite>> pictures_;
  // Null until the start, and for a script that is missing or invalid.
  std::unique_ptr<Y4::Runner> runner_;

  std::map<std::string, engine::Handle<CharacterImage>> characters_;
  std::map<std::string, engine::Tween> shakeTweenSequences_;
  engine::Handle<TextBoxBase> currentTextBox_;
  engine::Tween fade_, messageShake_;

  bool isAutoMode_ = false, isLeaving_ = false;
  // Some dialog lies over the story.
  bool isHeld_ = false;
  float autoModeWaitTime_ = AutoModeWait;
  // A finger is down that hasn't begun to drag.
  bool doNext_ = false;
  bool stepStop_ = false;
};

// Tells the controller above it of the touches on its object.
class AdvTouchArea : public engine::Component, public engine::TakesPresses {
public:
  void OnPress(const engine::Touch&) override;
  void OnRelease(const engine::Touch& touch) override;
};

}
