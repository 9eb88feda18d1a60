/*
 * Changes scenes one at a time behind a cover. NextScene, BackScene and NextSceneWithManualFadeOut
 * meet in MoveScene, which starts LoadSceneAsync: the new scene loads beside its server calls, the
 * back stack is updated, the scene is released and given its data, and the cover goes once its
 * controller has finished loading. Failed calls lead through GiveUp to ReturnToTitle, which
 * empties the stack. isPlayLoad_ covers the time up to the uncovering, while running_ and
 * covering_ hold what StopChange must end before something new begins.
 */
#include "client/Frame/SceneManager.h"

#include "client/Frame/LoadingManager.h"
#include "client/Frame/SceneBase.h"
#include "engine/Core/Loop.h"

namespace Vorn {

namespace {

constexpr float TransitionTime_In = 0.5f, TransitionTime_Out = 0.5f;
constexpr const char* TitleScene = "Start";

// A part of the way, in percent of the loading bar.
struct Stretch {
  float begin, end;

  // One without any work is done.
  void Show(double done, double all) const {
    // With Calls, 1 of 4 finished calls gives 10 + 32 * 0.25 = 18 percent. The share is capped at
    // 1, so the bar can't leave its stretch.
    float share = all > 0 ? float(std::min(done / all, 1.0)) : 1;
    LoadingManager::SetLoadingBarProgress(begin + (end - begin) * share);
  }
};
constexpr Stretch Calls{10, 42}, Files{55, 100};

}

void SceneManager::OnCreated() {
  instance_ = this;
  タップ吸うオブジェクト->SetActive(false);
  トランジション用->Owner().SetActive(false);
}

void SceneManager::NextScene(SceneInfo info) {
  if (instance_) instance_->MoveScene(std::move(info), true);
}

bool SceneManager::BackScene() {
  // The entry is passed as a copy and stays on the stack until RememberWay removes it, so a
  // refused change leaves the way back intact.
  return CanBack() && instance_->MoveScene(instance_->oldInfos_->back(), false);
}

void SceneManager::NextSceneWithManualFadeOut(SceneInfo info) {
  // Set after MoveScene, whose StopChange clears the flag.
  if (instance_ && instance_->MoveScene(std::move(info), true)) instance_->isManualFadeOut_ = true;
}

void SceneManager::FadeOut() {
  // Taking the flag makes a second FadeOut do nothing.
  if (!instance_ || !std::exchange(instance_->isManualFadeOut_, false)) return;
  // A change that still runs uncovers at its end.
  if (!IsPlayLoad()) instance_->running_ = instance_->Start(instance_->Uncover());
}

void SceneManager::ResetOldSceneInfos() {
  if (!instance_) return;
  instance_->currentInfo_.reset();
  instance_->oldInfos_->clear();
}

bool SceneManager::IsCovered() {
  return instance_ && (instance_->IsBusy() || instance_->トランジション用->Owner().ActiveSelf());
}

// Further calls while a return is running are ignored, so several failures at once load the title
// once.
void SceneManager::ToTitle() {
  if (!instance_) {
    engine::Scenes::Load(TitleScene);
  } else if (!instance_->returning_.IsRunning()) {
    instance_->returning_ = instance_->Start(instance_->ReturnToTitle());
  }
}

engine::Routine<> SceneManager::ReturnToTitle() {
  // A running change is left to finish first. If it led to the title anyway, nothing remains to be
  // done.
  if (isPlayLoad_) {
    co_await engine::Until([this] { return !isPlayLoad_; });
    if (base::SameLetters(engine::Scenes::Current(), TitleScene)) co_return;
  }
  // The last change may still be uncovering, or wait for a FadeOut that will never come.
  StopChange();
  トランジション用->Owner().SetActive(false);
  // Sets cover_ back to 0 too, from which the next fade counts.
  ShowCover(0);
  LoadingManager::CloseLoading();
  ResetOldSceneInfos();

  タップ吸うオブジェクト->SetActive(true);
  // The load is started once, as the lambda is made, and the lambda keeps it while the condition
  // is asked again.
  co_await engine::Until([load = engine::Scenes::Load(TitleScene)] { return load->IsDone(); });
  タップ吸うオブジェクト->SetActive(false);
}

SceneBase* SceneManager::CurrentController() {
  for (auto* object : engine::Loop::FindByTag("SceneController")) {
    if (auto* controller = object->Get<SceneBase>()) return controller;
  }
  return nullptr;
}

bool SceneManager::MoveScene(SceneInfo info, bool isNext) {
  if (IsBusy()) return false;
  // The last change may still be uncovering.
  StopChange();
  isPlayLoad_ = true;
  running_ = Start(LoadSceneAsync(std::move(info), isNext));
  return true;
}

void SceneManager::StopChange() {
  running_.Stop();
  covering_.Kill();
  isManualFadeOut_ = false;
}

engine::Routine<> SceneManager::LoadSceneAsync(SceneInfo info, bool isNext) {
  タップ吸うオブジェクト->SetActive(true);
  transition_ = info.TransitionType;
  トランジション用->Owner().SetActive(transition_ != TransitionType::None);

  auto load = engine::Scenes::Load(info.SceneName, true);
  auto& loader = *sceneApiLoader;
  // Must be reset before the calls start: a true left from the last change would let the failure
  // dialog open before the screen is covered.
  loader.AllowFinishCheck = false;
  auto preload = loader.Start(loader.LoadSceneApi(info));

  co_await Transition(true);
  LoadingManager::SetLoadingBarProgress(Calls.begin);
  if (transition_ != TransitionType::None) LoadingManager::OpenLoading(LoadingType::LoadingBarOnly);
  loader.AllowFinishCheck = true;
  while (preload.IsRunning()) {
    Calls.Show(loader.ApiCompleteCount, loader.ApiTotalCount);
    co_await engine::NextFrame();
  }

  // From here the request carries what the calls have gathered, and so does its entry on the back
  // stack later.
  info = co_await preload;
  if (!loader.ApiSuccessed) {
    load->Discard();
    GiveUp();
    co_return;
  }

  // Before the release, because OnLoadedScene takes the bridge data from currentInfo_. The
  // listener has to be in place by then as well.
  RememberWay(info, isNext);
  auto token = engine::Scenes::Loaded().Add(Life(), [this](auto&) { OnLoadedScene(); });
  load->Release();
  co_await engine::Until([load] { return load->IsDone(); });
  engine::Scenes::Loaded().Remove(token);

  LoadingManager::SetLoadingBarProgress(Files.begin);
  // The controller is looked up anew after each frame, as the old pointer may no longer be valid.
  for (auto* controller = CurrentController(); controller && controller->IsLoading();
       controller = CurrentController()) {
    // The total is 0 until the sizes are known. The bar waits then, since it would have to go back later.
    if (auto total = controller->PrefetchTotalSize())
      Files.Show(double(controller->PrefetchDownloadedSize()), double(total));
    co_await engine::NextFrame();
  }
  LoadingManager::SetLoadingBarProgress(Files.end);
  // Another kind of loading display, opened meanwhile, stays.
  if (LoadingManager::State() == LoadingType::LoadingBarOnly) LoadingManager::CloseLoading();

  // The player has to see what went wrong.
  if (auto* controller = CurrentController(); !controller || controller->HasFailed())
    isManualFadeOut_ = false;
  // Before the uncovering, so that a return to the title needn't wait for the fade and FadeOut can
  // start one itself.
  isPlayLoad_ = false;
  if (!isManualFadeOut_) co_await Uncover();
  タップ吸うオブジェクト->SetActive(false);
}

// On the way back, the entry that was just entered is removed; otherwise the scene being left is
// added. Example: from depth 2 with 0 and 1 on the stack to a new scene of depth 1, the stack
// grows to 0, 1, 2 and is cut to 0. A new scene with negative depth cuts nothing.
void SceneManager::RememberWay(const SceneInfo& info, bool isNext) {
  auto& way = *oldInfos_;
  if (!isNext) {
    if (!way.empty()) way.pop_back();
  } else if (currentInfo_ && currentInfo_->Depth >= 0) {
    way.push_back(*currentInfo_);
  }
  currentInfo_ = info;
  if (info.Depth < 0) return;
  while (!way.empty() && way.back().Depth >= info.Depth) way.pop_back();
}

void SceneManager::OnLoadedScene() {
  auto* controller = CurrentController();
  if (controller && currentInfo_) controller->SetBridgeData(currentInfo_->BridgeData, oldInfos_);
}

void SceneManager::GiveUp() {
  // Cleared first, or the return started below would wait for a change that has already ended.
  isPlayLoad_ = false;
  // A return that waits for this change would take a title that is being left for a new one.
  returning_.Stop();
  ToTitle();
}

engine::Routine<> SceneManager::Uncover() {
  co_await Transition(false);
  トランジション用->Owner().SetActive(false);
}

// Only Fade and Veil take time. The others jump to the end and return an empty tween, so waiting
// for it is over at once. Counting starts from cover_, so a change that interrupts an uncovering
// at 0.4 goes on from there without a jump.
engine::Tween SceneManager::Transition(bool isIn) {
  float aim = isIn ? 1 : 0;
  if (transition_ != TransitionType::Fade && transition_ != TransitionType::Veil) {
    ShowCover(aim);
    return {};
  }
  covering_ = engine::Tweens::Count(*this, cover_, aim, isIn ? TransitionTime_In : TransitionTime_Out,
                                    [this](float share) { ShowCover(share); });
  return covering_;
}

void SceneManager::ShowCover(float share) {
  cover_ = share;
  bool isVeil = transition_ == TransitionType::Veil;
  // A veil grows by its fill at full opacity; the other types keep the full area and change only
  // the opacity.
  トランジション用->SetFill(isVeil ? share : 1);
  coverGroup->SetAlpha(isVeil ? 1 : share);
}

}
