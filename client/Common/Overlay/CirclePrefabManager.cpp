/*
 * Opens the overlay's screens by request and keeps the stack of requests that lead back. Next and
 * Back both copy the present history and hand over to MoveScene, which makes the request current,
 * trims the stack and starts LoadSceneAsync; that builds the screen, and Replace swaps it in.
 * isPlayLoad_ turns further requests away from then until the swap is done or undone. Loads and
 * the open or close toggle share one tap blocker and one curtain, which Cover counts. Initialize
 * has to come first, since the static calls go through instance_.
 */
#include "client/Common/Overlay/CirclePrefabManager.h"

#include <algorithm>

#include "base/Log.h"
#include "client/Common/Overlay/CirclePrefabBase.h"
#include "client/Loader/FindAsset.h"
#include "engine/Motion/UiTweens.h"

namespace Vorn {

namespace {

constexpr const char* Folder = "Prefab/Circle/CirclePrefabs/";

// A failure of a screen or a caller must not leave the overlay behind its curtain.
void Try(const char* doing, const std::function<void()>& work) {
  try {
    if (work) work();
  } catch (...) {
    base::Log::CurrentException(doing);
  }
}

}

void CirclePrefabManager::Initialize() {
  instance_ = this;
  SetActive(false);
  // Changes no count, but hides blocker and curtain to match the counts of zero.
  Cover(0, true);
  isPlayLoad_ = false;
}

void CirclePrefabManager::Next(CirclePrefabInfo request, Action action) {
  if (isPlayLoad_) return;
  // Copied before AddInfo and MoveScene touch the stack, so a failed build can undo both.
  History before{currentInfo_, oldInfos_};
  if (currentInfo_) AddInfo(WayBackFrom(request));
  MoveScene(std::move(request), std::move(action), std::move(before));
}

bool CirclePrefabManager::Back() {
  if (isPlayLoad_ || oldInfos_.empty()) return false;
  // Taken before PopInfo, so that a failed build also puts the popped entry back. The screen that
  // is left here is not pushed, hence there is no way forward again.
  History before{currentInfo_, oldInfos_};
  MoveScene(PopInfo(), nullptr, std::move(before));
  return true;
}

CirclePrefabInfo CirclePrefabManager::WayBackFrom(const CirclePrefabInfo& next) const {
  auto left = *currentInfo_;
  // The footer opens each tab one deeper than the last screen, while a chat has a fixed depth. It must not
  // remove the tab that it was opened from.
  bool leavesTabs =
      CirclePrefabUtility::IsTab(left.PrefabCircleName) && !CirclePrefabUtility::IsTab(next.PrefabCircleName);
  // A tab at depth 4 that opens a chat of depth 3 is stored at min(4, 2) = 2, so the trimming in
  // MoveScene, which removes 3 and more, spares it.
  if (leavesTabs && next.Depth > 1) left.Depth = std::min(left.Depth, next.Depth - 1);
  auto* screen = currentPrefab_.Lives() ? currentPrefab_->Get<CirclePrefabBase>() : nullptr;
  if (auto data = screen ? screen->DataForReturn() : base::Any(); !data.IsEmpty()) left.BridgeData = data;
  return left;
}

void CirclePrefabManager::AddInfo(CirclePrefabInfo request) {
  if (request.Depth < 0) return;
  // Coming back to this entry later then runs without a curtain.
  request.TransitionType = OverlayTransition::None;
  oldInfos_.push_back(std::move(request));
}

// The caller makes sure that the stack isn't empty; Back and MoveScene both check it.
CirclePrefabInfo CirclePrefabManager::PopInfo() {
  auto top = std::move(oldInfos_.back());
  oldInfos_.pop_back();
  return top;
}

void CirclePrefabManager::MoveScene(CirclePrefabInfo request, Action action, History before) {
  // Set before the load, so the name and depth of the new screen can be asked for at once, as
  // ChangePrefab does for background and back button.
  currentInfo_ = request;
  while (request.Depth >= 0 && !oldInfos_.empty() && oldInfos_.back().Depth >= request.Depth) PopInfo();
  isPlayLoad_ = true;
  Start(LoadSceneAsync(std::move(request), std::move(action), std::move(before)));
}

engine::Routine<> CirclePrefabManager::LoadSceneAsync(CirclePrefabInfo request, Action action,
                                                      History before) {
  bool hasCurtain = request.TransitionType != OverlayTransition::None;
  // The last line of the routine takes this back with the same hasCurtain; a different value there
  // would leave the curtain's count wrong.
  Cover(+1, hasCurtain);
  auto load = base::Run([path = Folder + request.PrefabCircleName] {
    return FindAsset<engine::Template>(engine::Bundle::BuiltIn(), path);
  });
  co_await Transition(true, request.TransitionType);
  if (hasCurtain) LoadingManager::OpenLoading(LoadingType::LoadingBarOnly);
  LoadingManager::SetLoadingBarProgress(0);
  // Never within the caller's own call, which goes on with the old screen.
  co_await engine::NextFrame();
  co_await engine::Until([load] { return load.IsDone(); });
  LoadingManager::SetLoadingBarProgress(50);

  engine::Object* screen = nullptr;
  // A throw and a missing template both leave screen null, and so end in the branch that restores
  // the history.
  Try("building an overlay screen", [&] {
    auto source = load.Result();
    if (!source) return;
    screen = &source->Build(designFrame.Get());
  });
  if (screen) {
    Replace(*screen, request.BridgeData, action);
  } else {
    base::Log::Warn("no overlay screen " + request.PrefabCircleName);
    currentInfo_ = std::move(before.current);
    oldInfos_ = std::move(before.old);
    restored();
  }

  LoadingManager::SetLoadingBarProgress(100);
  // A loading display of another kind that has been opened meanwhile stays.
  if (LoadingManager::State() == LoadingType::LoadingBarOnly) LoadingManager::CloseLoading();
  // From here on a new request is accepted, although the curtain is still opening. Its Cover may
  // overlap this one.
  isPlayLoad_ = false;
  co_await Transition(false, request.TransitionType);
  Cover(-1, hasCurtain);
}

void CirclePrefabManager::Replace(engine::Object& screen, const base::Any& bridgeData, const Action& action) {
  Try("handing an overlay screen its data", [&] {
    if (auto* receiver = screen.Get<IBridgeDataReceiver>()) receiver->ReceiveBridgeData(bridgeData);
  });
  // Leaving the hidden designFrame can enable the screen, so its data has to be there before this.
  screen.SetParent(親オブジェクト.Get());
  if (currentPrefab_.Lives()) {
    // Hidden at once, it has kept what it keeps before the new screen starts.
    currentPrefab_->SetActive(false);
    currentPrefab_->Destroy();
  }
  Try("opening an overlay screen", action);
  currentPrefab_ = screen;
}

void CirclePrefabManager::StartTrans(bool, OverlayTransition type, Action action) {
  Start(TransScene(type, std::move(action)));
}

engine::Routine<> CirclePrefabManager::TransScene(OverlayTransition type, Action action) {
  Loading busy;
  Cover(+1, true);
  co_await Transition(true, type);
  // Try keeps a throwing action from skipping the second half, which would leave blocker and
  // curtain up.
  Try("opening or closing the overlay", action);
  co_await Transition(false, type);
  Cover(-1, true);
}

engine::Routine<> CirclePrefabManager::Transition(bool isIn, OverlayTransition type) {
  auto& curtain = *トランジション用;
  float from = isIn ? 0 : 1, to = 1 - from, seconds = isIn ? TransitionTime_In : TransitionTime_Out;
  engine::Tween tween;
  if (type == OverlayTransition::Veil) {
    curtain.SetFill(from);
    tween = engine::FillTo(curtain, to, seconds);
  } else if (type == OverlayTransition::Fade) {
    curtain.SetAlpha(from);
    tween = engine::FadeTo(curtain, to, seconds);
  }
  co_await engine::Until([tween] { return !tween.IsPlaying(); });
}

void CirclePrefabManager::Cover(int change, bool withCurtain) {
  // If a load and a toggle overlap, both with curtain, the counts go 1, 2, 1, 0. The first to
  // finish hides nothing; the second does.
  blockers_ += change;
  if (withCurtain) curtains_ += change;
  タップ吸うオブジェクト->SetActive(blockers_ > 0);
  トランジション用->Owner().SetActive(curtains_ > 0);
  if (curtains_ == 0) ResetTransitionItem();
}

// A fade ends at alpha 0 and a veil at fill 0, and Transition sets just the one that it animates.
// Without this reset a veil after a fade would stay invisible, and the reverse.
void CirclePrefabManager::ResetTransitionItem() {
  トランジション用->SetAlpha(1);
  トランジション用->SetFill(1);
}

}
