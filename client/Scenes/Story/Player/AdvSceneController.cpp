#include "client/Scenes/Story/Player/AdvSceneController.h"

#include <set>

#include "client/Api/Story/ScenarioApi.h"
#include "client/Frame/LoadingManager.h"
#include "client/Frame/SceneManager.h"
#include "client/Loader/BackgroundDownloader.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Scenes/Story/StartScript.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"
#include "core/Script/Rehearsal.h"
#include "engine/Controls/Plate.h"
#include "engine/Core/Loop.h"

namespace Vorn::Adv {

namespace {

// Below this position the log counts as scrolled back to older boxes; 1 is the newest.
constexpr float NewestPosition = 0.9f, ScrollBackTime = 0.2f;

bool IsPublished(const std::string& name) {
  return DownloadResourceManager::CreateDownloadFileInfoFromResource(name) != nullptr;
}

std::shared_ptr<ResourceRequestGroup> FilesOf(const Rehearsal& story) {
  std::set<std::string> names;
  for (auto& use : story.backgrounds) names.insert(Bundles::AdvBackground(use.name));
  for (auto& look : story.looks) names.insert(Bundles::AdvCharacter(look.name));
  for (auto& use : story.music) names.insert(SoundUtility::BgmRootPath + use.name);
  for (auto& use : story.effects) names.insert(SoundUtility::SeRootPath + use.name);
  auto group = std::make_shared<ResourceRequestGroup>();
  for (auto& name : names) {
    if (IsPublished(name)) group->Add(name);
  }
  return group;
}

void SetFace(engine::Button& button, const std::shared_ptr<engine::Sprite>& sprite) {
  button.Owner().Get<engine::Image>()->SetSprite(sprite);
  if (auto* plate = button.Owner().Get<engine::Plate>()) plate->normal = sprite;
}

}

void AdvSceneController::ListupPrefetchAsset(const Vorn::BridgeData& bridgeData) {
  SceneBase::ListupPrefetchAsset(bridgeData);
  AddPrefetchRequest("adv/" + TargetAdvName);
  if (auto* datum = bridgeData.As<ScenarioList::ScenarioDatum>()) scenarioDatum_ = *datum;
}

void AdvSceneController::OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) {
  SceneBase::OnStartBeforePrefetch(bridgeData);
  characters_.clear();
  seatingStatus_.clear();
}

engine::Routine<> AdvSceneController::WaitBeforeStart() {
  // No cover lies over this change of scenes.
  Loading busy;
  co_await SceneBase::WaitBeforeStart();
  if (IsPublished(Bundles::Scenario(TargetAdvName))) script_ = ResourcesLoader::LoadScenario(TargetAdvName);
  if (!script_) co_return;

  auto story = Rehearsal::Of(*script_);
  auto files = FilesOf(story);
  if (!files->RequestCnt()) co_return;
  BackgroundDownloader::Instance()->ScheduleResourceRequest(files);
  co_await engine::Until([files] { return files->IsCompleteOrFail(); });
  // Throws when a file didn't come, which the scene's start tells the player.
  co_await files->Unseal();

  for (auto& use : story.backgrounds) pictures_.push_back(ResourcesLoader::LoadAdvBackground(use.name));
  std::set<std::pair<std::string, std::string>> speakers;
  for (auto& look : story.looks) speakers.emplace(look.name, look.direction);
  for (auto& [name, direction] : speakers)
    std::ranges::move(ResourcesLoader::LoadAdvCharacterSprites(name, direction),
                      std::back_inserter(pictures_));
  auto isDecoded = [](auto& picture) { return !picture || picture->IsDecoded(); };
  co_await engine::Until([this, isDecoded] { return std::ranges::all_of(pictures_, isDecoded); });
}

void AdvSceneController::OnStart() {
  SceneBase::OnStart();
  autoButton->clicked.Add(Life(), [this] { OnClickAuto(); });
  skipButton->clicked.Add(Life(), [this] { OnClickSkip(); });
  if (!script_) return base::Log::Error("There is no story " + TargetAdvName);
  runner_ = std::make_unique<Y4::Runner>();
  runner_->Load(*script_);
  AddStoryCommands(*runner_, *this);
  if (!StartScript(*runner_)) return runner_.reset();
  ClickNext();
}

void AdvSceneController::OnDestroyed() {
  SceneBase::OnDestroyed();
  SoundManager::Instance().StopAllSE();
}

void AdvSceneController::OnFrame() {
  if (!runner_ || isLeaving_) return;
  if (bool isAsked = DialogManager::Instance()->IsOpen(); isAsked != std::exchange(isHeld_, isAsked)) {
    if (currentTextBox_) currentTextBox_->PauseTyping(isAsked);
  }
  if (isHeld_) return;
  float delta = engine::Loop::Delta();
  if (waitTime > 0 && isAutoMode_) {
    waitTime -= delta;
    return;
  }
  if (isAutoMode_ && (!currentTextBox_ || currentTextBox_->isAlreadyRead())) {
    if (!currentTextBox_) {
      Next();
    } else if (runner_->State == Y4::RunnerState::Complete) {
      NextScene();
      isAutoMode_ = false;
    } else {
      currentTextBox_->OnFinishedReading(false);
      if (autoModeWaitTime_ > 0) {
        autoModeWaitTime_ -= delta;
        return;
      }
      Next();
      autoModeWaitTime_ = AutoModeWait;
    }
  }
  if (waitTime > 0 && (waitTime -= delta) <= 0) Next();
}

void AdvSceneController::PointerUp() {
  if (doNext_) ClickNext();
  doNext_ = false;
}

void AdvSceneController::OnClickAuto() {
  isAutoMode_ = !isAutoMode_;
  isAutoMode_ ? OnAutoModeStart() : OnAutoModeFinish();
}

void AdvSceneController::OnAutoModeStart() { SetFace(*autoButton, autoOnSprite); }
void AdvSceneController::OnAutoModeFinish() { SetFace(*autoButton, autoOffSprite); }

void AdvSceneController::OnClickSkip() {
  auto onSelect = engine::Bound(*this, [this](int32_t id) {
    if (id == 1) NextScene();
  });
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting("スキップ", {{0, "キャンセル", ButtonType::Negative}, {1, "スキップ"}}, onSelect),
      SimpleTextDialogContent::Create("このシナリオをスキップしますか？"));
  isAutoMode_ = false;
  OnAutoModeFinish();
}

void AdvSceneController::ClickNext() {
  if (!runner_ || isLeaving_) return;
  if (currentTextBox_ && !currentTextBox_->isAlreadyRead()) return currentTextBox_->OnFinishedReading(true);
  runner_->State == Y4::RunnerState::Complete ? NextScene() : Next();
}

void AdvSceneController::Next() {
  if (currentTextBox_) currentTextBox_->OnFinishedReading(false);
  auto& log = *textBoxScrollRect;
  if (textBoxParent->Size().y > log.Owner().Size().y && log.Position().y < NewestPosition) {
    engine::ScrollTo(log, {log.Position().x, 1}, ScrollBackTime);
    return;
  }
  if (waitTime > 0) return;
  stepStop_ = false;
  while (!stepStop_ && waitTime <= 0) DoStep();
}

void AdvSceneController::DoStep() {
  if (runner_->Step() != Y4::RunnerState::Running) stepStop_ = true;
}

void AdvSceneController::NextScene() {
  if (!std::exchange(isLeaving_, true)) Start(Leave());
}

engine::Routine<> AdvSceneController::Leave() {
  if (scenarioDatum_) {
    Loading busy;
    co_await ScenarioApi::ReadScenario(scenarioDatum_->Id);
  }
  // The dialog of a failed call would go with this scene, unread.
  co_await engine::Until([] { return !DialogManager::Instance()->IsOpen(); });
  if (engine::Scenes::Current() == "ScenarioList") co_return;
  SceneInfo list{"ScenarioList", 1, TransitionType::Fade};
  if (scenarioDatum_) list.BridgeData = *scenarioDatum_;
  SceneManager::NextSceneWithManualFadeOut(std::move(list));
}

void AdvTouchArea::OnPress(const engine::Touch&) {
  Owner().GetInParents<AdvSceneController>()->PointerDown();
}

void AdvTouchArea::OnRelease(const engine::Touch& touch) {
  auto* controller = Owner().GetInParents<AdvSceneController>();
  if (touch.isDragging || touch.phase == engine::TouchPhase::Cancelled) controller->OnBeginDrag();
  controller->PointerUp();
}

}
