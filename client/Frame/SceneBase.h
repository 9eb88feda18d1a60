#pragma once

// The controller of a scene, on the object with the tag "SceneController". It decides what happens between
// the moment in which the scene stands and the one in which the player can use it, in this order:
//
//   ListupPrefetchAsset        names the files that the scene can't do without
//   OnStartBeforePrefetch
//   SuccessPrefetch            the files have come; left out when none were named
//   WaitBeforeStart            a routine that the start waits for
//   OnStart, OnStartComplete   the scene is ready
//
// Until then IsLoading is true and the scene manager keeps the screen covered. When a file doesn't come, or
// one of these throws, the player is told and sent back to the title.

#include "client/Frame/FrameHooks.h"
#include "client/Frame/SceneInfo.h"
#include "client/Sound/VoiceLines.h"
#include "client/Ui/ClickSounds.h"
#include "engine/Core/Object.h"

namespace Battle {
class Unit;
}

namespace Vorn {

class ResourceRequestGroup;

class SceneBase : public engine::Component, public ClickSounds {
public:
  SceneBase();

  bool IsLoading() const { return isLoading_; }
  // The scene never started.
  bool HasFailed() const { return hasFailed_; }
  void SetBridgeData(Vorn::BridgeData bridgeData, std::shared_ptr<const SceneStack> oldBridgeData);
  // Bytes of the files that the scene waits for.
  int64_t PrefetchDownloadedSize() const;
  int64_t PrefetchTotalSize() const;

  // What controllers that override these calls call too, for the common part.
  virtual void OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData);
  virtual void OnStart() {}
  virtual void OnStartComplete();
  virtual void ListupPrefetchAsset(const Vorn::BridgeData&) {}
  virtual void RequestPrefetchAsset();
  virtual void SuccessPrefetch() {}
  virtual engine::Routine<> WaitBeforeStart();
  virtual void CompleteRestorePurchaseDialogCloseAction() {}
  virtual void FailureRestorePurchaseDialogCloseAction() { RestorePurchaseFlow(); }
  // Before and after WebApiFailed closes the loading overlay.
  virtual void WebApiFailedAction() {}
  virtual void WebApiFailedDialogCloseAction() {}
  // The player has closed the dialog that told of a failed call which began in this scene.
  virtual void FailureDialogClosed() {}
  // The communication overlay opens over the scene, which goes on below it. There the player can change much,
  // and go on to a battle.
  virtual void OnCovered() {}
  // The overlay has closed again. Whatever the scene has asked the server for may have changed meanwhile;
  // what it shows of core/State it compares once a frame instead.
  virtual void OnSeenAgain() {}
  // The player has got a card or a skin while the scene stands, here or in the overlay.
  virtual void OnGained() {}

  // For ListupPrefetchAsset.
  void AddPrefetchRequest(const std::string& assetbundleName);
  // All models that the unit wears.
  void ListupPrefetchModelAsset(const Battle::Unit& unit);
  void ListupPrefetchVoice(int64_t characterId, const std::vector<std::string>& voices);

  void PlayBgm(SoundId id);
  void PlayBgm(const std::string& name);
  // Adds the click sound to every button and toggle of the scene, but for objects with these names.
  void SetClickPlaySeEvent(const std::vector<std::string>& ignoreTargetNames = {});
  // One of these voices is heard when the scene has started.
  void SetTransitionVoice(std::vector<VoiceName> voices) { transitionVoice_.Load(std::move(voices)); }
  void AddTransitionVoice(VoiceName voice);
  void PlayTransitionVoice() { transitionVoice_.PlayAny(); }

  // What calls to the server are given for the case that they fail.
  void WebApiFailed();
  void TutorialApiFailed();

  // The server hasn't taken the receipt of a paid purchase: the scene that stands tells the player.
  static void ReceiptValidationFailed(const base::Text& errorCode,
                                      const std::function<void()>& forceComplete);
  // Offers to finish a purchase that was interrupted, if there is one.
  void RestorePurchaseFlow();

  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;

protected:
  Vorn::BridgeData BridgeData;
  std::shared_ptr<const SceneStack> OldBridgeData = std::make_shared<SceneStack>();

private:
  engine::Routine<> StartScene();
  engine::Routine<> TellOfGains();
  // Whether all files have come.
  engine::Routine<bool> Prefetch();
  void PrefetchFailed(const char* message);
  void OnCompleteRestorePurchase();
  void OnFailureRestorePurchase();
  void OnReceiptValidationFailed();
  // A message with "OK"; closing it calls `onClose`.
  void ShowSimpleDialog(const char* title, const char* body, std::function<void()> onClose);

  bool isLoading_ = true, hasFailed_ = false;
  VoiceLines transitionVoice_;
  std::shared_ptr<ResourceRequestGroup> scenePrefetchGroup_;
};

}
