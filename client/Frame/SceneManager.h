#pragma once

// Changes the screen. While the next scene is built in the background, the old one is covered and
// SceneApiLoader asks the server for what the new one needs; only when all that has come does the new scene
// take over. It then fetches its files under the same cover, and the loading bar tells how far all this is.
// One change at a time: what is asked for meanwhile is ignored.

#include <optional>

#include "client/Frame/SceneApiLoader.h"
#include "client/Frame/SceneInfo.h"
#include "engine/Core/Scenes.h"
#include "engine/Motion/Tween.h"
#include "engine/Ui/CanvasGroup.h"
#include "engine/Ui/Image.h"

namespace Vorn {

class SceneBase;

class SceneManager : public engine::Component {
public:
  // Goes on to a scene, or back to the one on top of the stack; false when there is none.
  static void NextScene(SceneInfo info);
  static bool BackScene();
  // The new scene stays covered until it calls FadeOut.
  static void NextSceneWithManualFadeOut(SceneInfo info);
  static void FadeOut();

  // Clears the back stack.
  static void ResetOldSceneInfos();
  static bool CanBack() { return instance_ && !instance_->oldInfos_->empty(); }
  // A change is under way.
  static bool IsPlayLoad() { return instance_ && instance_->isPlayLoad_; }
  // The player doesn't see the scene yet, or not all of it.
  static bool IsCovered();
  // Straight to the title, without the way back: for failures after which nothing else makes sense. During a
  // change it waits for its end, and is dropped if that is the title anyway. From then on nothing can be
  // tapped or asked for until the title stands, which is loaded once however many failures lead there.
  static void ToTitle();
  // ToTitle has been called, and the title doesn't stand yet.
  static bool IsReturning() { return instance_ && instance_->returning_.IsRunning(); }
  // The controller of the scene that stands, null when it has none.
  static SceneBase* CurrentController();

  // Takes every tap during a change.
  engine::Handle<engine::Object> タップ吸うオブジェクト;
  // Covers the screen, its picture alone or with all that lies on it.
  engine::Handle<engine::Image> トランジション用;
  engine::Handle<engine::CanvasGroup> coverGroup;
  engine::Handle<SceneApiLoader> sceneApiLoader;
  FIELDS(タップ吸うオブジェクト, トランジション用, coverGroup, sceneApiLoader)

  void OnCreated() override;

private:
  bool IsBusy() const { return isPlayLoad_ || returning_.IsRunning(); }
  bool MoveScene(SceneInfo info, bool isNext);
  void StopChange();
  engine::Routine<> LoadSceneAsync(SceneInfo info, bool isNext);
  engine::Routine<> Uncover();
  engine::Routine<> ReturnToTitle();
  void RememberWay(const SceneInfo& info, bool isNext);
  void OnLoadedScene();
  // Drops the change and goes to the title.
  void GiveUp();
  engine::Tween Transition(bool isIn);
  // How much of the cover is seen, from 0 to 1.
  void ShowCover(float share);

  static inline engine::Handle<SceneManager> instance_;

  bool isPlayLoad_ = false;
  // The cover stays until FadeOut.
  bool isManualFadeOut_ = false;
  std::optional<SceneInfo> currentInfo_;
  // Shared with the scenes, which may look at where the player came from.
  std::shared_ptr<SceneStack> oldInfos_ = std::make_shared<SceneStack>();

  // The change with its uncovering, and the return to the title.
  engine::Started<> running_, returning_;
  engine::Tween covering_;
  TransitionType transition_ = TransitionType::None;
  float cover_ = 0;
};

}
