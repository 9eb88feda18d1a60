#pragma once

// Shows the overlay's screens, one at a time, and keeps the way back. A screen's template is read by a worker
// while the curtain closes; then the new screen is built and the old one destroyed. A request that comes
// during a load is dropped. Screens are opened through CommunicationSceneController::ChangePrefab.

#include <functional>
#include <optional>
#include <vector>

#include "client/Common/Overlay/CirclePrefabInfo.h"
#include "engine/Core/Object.h"
#include "engine/Motion/Tween.h"
#include "engine/Ui/Image.h"

namespace Vorn {

class CirclePrefabManager : public engine::Component {
public:
  using Action = std::function<void()>;
  // Seconds of each half of the curtain.
  static constexpr float TransitionTime_In = 0.5f, TransitionTime_Out = 0.5f;

  // The parent of the screens; the tap blocker; the curtain.
  engine::Handle<engine::Object> 親オブジェクト, タップ吸うオブジェクト;
  engine::Handle<engine::Image> トランジション用;
  // Hidden, and 1080 by 1920. A screen is built below it, since a template's boxes are measured in a parent
  // of that size, and only then moved to the screen root, which has the shape of the display.
  engine::Handle<engine::Object> designFrame;
  FIELDS(親オブジェクト, タップ吸うオブジェクト, トランジション用, designFrame)

  // A screen could not be built, and the one before it is current again.
  base::Event<> restored;

  void Initialize();

  // `action` runs when the new screen stands, before the curtain opens.
  static void NextPrefab(CirclePrefabInfo request, Action action) {
    instance_->Next(std::move(request), std::move(action));
  }
  // False when there is no way back, or a load runs.
  static bool BackPrefab() { return instance_->Back(); }
  // Closes the curtain, runs `action` and opens it again.
  static void OpenCloseCommunication(bool isActive, OverlayTransition type, Action action) {
    instance_->StartTrans(isActive, type, std::move(action));
  }
  static void Active() { instance_->SetActive(true); }
  static void Inactive() { instance_->SetActive(false); }

  // The request of the screen that stands or is being loaded; null before the first.
  static CirclePrefabInfo* Current() { return instance_->currentInfo_ ? &*instance_->currentInfo_ : nullptr; }
  static int32_t CurrentDepth() { return Current() ? Current()->Depth : 0; }
  static std::string CurrentPrefabCircleName() { return Current() ? Current()->PrefabCircleName : ""; }
  static engine::Handle<engine::Object> CurrentPrefab() { return instance_->currentPrefab_; }
  static bool CanBack() { return !instance_->oldInfos_.empty(); }
  static bool IsPlayLoad() { return instance_->isPlayLoad_; }

private:
  // Where the player is and came from.
  struct History {
    std::optional<CirclePrefabInfo> current;
    std::vector<CirclePrefabInfo> old;
  };

  void Next(CirclePrefabInfo request, Action action);
  bool Back();
  void AddInfo(CirclePrefabInfo request);
  // The present request as it goes onto the way back when `next` takes its place.
  CirclePrefabInfo WayBackFrom(const CirclePrefabInfo& next) const;
  CirclePrefabInfo PopInfo();
  // `before` comes back when the screen can't be built.
  void MoveScene(CirclePrefabInfo request, Action action, History before);
  engine::Routine<> LoadSceneAsync(CirclePrefabInfo request, Action action, History before);
  void Replace(engine::Object& screen, const base::Any& bridgeData, const Action& action);
  void StartTrans(bool isActive, OverlayTransition type, Action action);
  engine::Routine<> TransScene(OverlayTransition type, Action action);
  engine::Routine<> Transition(bool isIn, OverlayTransition type);
  // Counts the routines that need blocker and curtain: a load and a toggle may overlap.
  void Cover(int change, bool withCurtain);
  void ResetTransitionItem();
  void SetActive(bool isActive) { 親オブジェクト->SetActive(isActive); }

  static inline engine::Handle<CirclePrefabManager> instance_;
  engine::Handle<engine::Object> currentPrefab_;
  std::optional<CirclePrefabInfo> currentInfo_;
  // The most recent last.
  std::vector<CirclePrefabInfo> oldInfos_;
  bool isPlayLoad_ = false;
  int blockers_ = 0, curtains_ = 0;
};

}
