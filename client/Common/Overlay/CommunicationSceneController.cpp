/*
 * Runs the communication overlay over the game's scenes: opens and closes it, passes screen
 * requests to CirclePrefabManager, and keeps background, back button, switch button, badge and
 * music in step. isOpen_ says what is wanted and changes at once, while IsShown says what is
 * visible and follows when the curtain is closed. Show is where the two meet, and where news is
 * counted and the scene below is told that it is seen again. Initialize makes the single instance,
 * which lives on from scene to scene.
 */
#include "client/Common/Overlay/CommunicationSceneController.h"

#include "client/Common/Gauges/Badge.h"
#include "client/Common/Overlay/CommunicationNews.h"
#include "client/Frame/SceneBase.h"
#include "client/Frame/SceneManager.h"
#include "client/Net/HoldingsFetch.h"
#include "client/Sound/SoundManager.h"
#include "client/Ui/Instantiate.h"
#include "client/Ui/Overlays/CanvasUtility.h"
#include "core/State/Account.h"
#include "engine/Controls/Button.h"
#include "engine/Core/Loop.h"
#include "engine/Ui/Canvas.h"

namespace Vorn {

namespace {

constexpr const char* PrefabPath = "Prefab/Circle/CircleCanvases";

engine::Object* FindTagged(std::string_view tag) {
  auto found = engine::Loop::FindByTag(tag);
  return found.empty() ? nullptr : found.front();
}

// A camera that is passed in wins. Otherwise the first object with the tag supplies it, and if
// there is none the canvas gets null.
void SetCamera(engine::Handle<engine::Object> canvas, engine::Camera* camera, std::string_view tag) {
  if (!canvas) return;
  if (auto* tagged = camera ? nullptr : FindTagged(tag)) camera = tagged->Get<engine::Camera>();
  canvas->Get<engine::Canvas>()->camera = camera;
}

}

void CommunicationSceneController::Initialize() {
  if (instance_) return;
  auto& overlay = Instantiate<CommunicationSceneController>(PrefabPath);
  // Set before StartSetting, which requests the first screen, because screens reach the overlay
  // through Instance().
  instance_ = overlay;
  overlay.SetCanvasScaler();
  overlay.StartSetting();
  overlay.Owner().KeepOverScenes();
  overlay.InactiveCanvas();
}

void CommunicationSceneController::SetCanvasScaler() {
  CanvasUtility::SettingCanvasScalerForce(BackgroundCanvas.Get(), 1);
  CanvasUtility::SettingCanvasScaler(UiCanvas.Get());
}

void CommunicationSceneController::StartSetting() {
  prefabManager->Initialize();
  // ChangePrefab has already switched background and back button to the screen that then failed,
  // so they have to follow the old one again.
  prefabManager->restored.Add(Life(), [this] {
    FollowCurrentScreen();
    // The action that would have shown an overlay which has just been opened never runs.
    if (isOpen_) ChangeCanvas();
  });
  backgroundController->Initialize();
  BackButtonObject->SetActive(false);
  // Last, because it requests a screen: that needs the manager's instance_ and the table of
  // backgrounds.
  DefaultPrefabSetting();
}

void CommunicationSceneController::DefaultPrefabSetting() {
  SetOpen(false);
  IsCloseCanvas();
  ChangePrefab({"CircleChatList", 1});
}

void CommunicationSceneController::ChangePrefab(CirclePrefabInfo request, Action action) {
  // A beginner's battle calls go to the hub of the lessons, so in a circle's raid every one would fail. The
  // next lesson waits in the chat.
  if (request.PrefabCircleName == "CircleRaid" && Account::IsTutee())
    request = {"CircleChat", 3, request.TransitionType};
  // Queued back actions belong to the screen that is being left.
  backActions_.clear();
  CirclePrefabManager::NextPrefab(std::move(request), std::move(action));
  FollowCurrentScreen();
}

// One press does one thing, in this order: the oldest queued action, then the current screen's
// BackAction, then the step back to the previous screen.
void CommunicationSceneController::BackScene() {
  if (!backActions_.empty()) {
    // Moved out and removed before it runs, since the action may itself change the queue, for
    // instance through ChangePrefab, which clears it.
    auto action = std::move(backActions_.front());
    backActions_.pop_front();
    return action ? action() : void();
  }
  auto* screen = CirclePrefabManager::Current();
  // The exchange empties BackAction, so the first press runs it and the second leaves the screen.
  if (auto action = screen ? std::exchange(screen->BackAction, nullptr) : nullptr) return action();
  if (CirclePrefabManager::BackPrefab()) FollowCurrentScreen();
}

void CommunicationSceneController::EnququeBackSceneAction(Action action) {
  backActions_.push_back(std::move(action));
}

void CommunicationSceneController::DeququeBackSceneAction() {
  if (!backActions_.empty()) backActions_.pop_front();
}

void CommunicationSceneController::SetOpen(bool isOpen) {
  // The scene below hears OnCovered just on the change from closed to open, not when an open
  // overlay is set open again.
  bool isOpening = isOpen && !isOpen_;
  isOpen_ = isOpen;
  auto* scene = isOpening ? SceneManager::CurrentController() : nullptr;
  if (scene) scene->OnCovered();
}

void CommunicationSceneController::FollowCurrentScreen() {
  auto name = CirclePrefabManager::CurrentPrefabCircleName();
  SetBackground(name);
  SetBackButton(name);
}

// The state, music and back button change at once; with Fade or Veil the canvases follow behind
// the closed curtain, and transitionAct runs after them if the overlay opens. With None
// transitionAct runs immediately in both directions, and the canvases are not switched here.
void CommunicationSceneController::OpenCloseCommunicationScene(OverlayTransition type, Action transitionAct) {
  SetOpen(!isOpen_);
  PlayBGM();
  SetBackButton(CirclePrefabManager::CurrentPrefabCircleName());
  if (type == OverlayTransition::None) {
    if (transitionAct) transitionAct();
  } else if (type == OverlayTransition::Fade || type == OverlayTransition::Veil) {
    auto whileCovered = [this, opened = isOpen_ ? std::move(transitionAct) : nullptr] {
      ChangeCanvas();
      if (opened) opened();
    };
    CirclePrefabManager::OpenCloseCommunication(isOpen_, type, whileCovered);
  }
}

void CommunicationSceneController::IsOpenCheckCircleCanvases(bool open) {
  // Makes repeated calls harmless, so a caller may ask for closing without knowing the state.
  if (isOpen_ == open) return;
  SetOpen(open);
  SetBackButton(CirclePrefabManager::CurrentPrefabCircleName());
  CirclePrefabManager::OpenCloseCommunication(open, OverlayTransition::Fade,
                                              [this, open] { open ? IsOpenCanvas() : IsCloseCanvas(); });
}

void CommunicationSceneController::ActiveCanvas() {
  ChangeCanvas();
  if (!isOpen_) return;
  SetBackButton(CirclePrefabManager::CurrentPrefabCircleName());
  PlayBGM();
}

void CommunicationSceneController::InactiveCanvas() {
  Show(false, false);
  BackButtonObject->SetActive(false);
}

void CommunicationSceneController::Show(bool screens, bool background) {
  BackgroundCanvas->SetActive(background);
  // Must be read before the next line changes what IsShown returns.
  bool isChanged = IsShown() != screens;
  screens ? CirclePrefabManager::Active() : CirclePrefabManager::Inactive();
  OpenSceneButtonSetting(screens ? ChangeWorldButtonType::Communication : ChangeWorldButtonType::Main);
  // Goes on just for a real change that agrees with isOpen_. Hiding the canvases of an overlay
  // that still counts as open asks the server nothing, and neither does hiding them again when
  // they are hidden.
  if (!isChanged || screens != isOpen_) return;
  CountNews();
  // A scene that is being left needs nothing any more, and one that is being opened has just asked.
  auto* scene = screens || SceneManager::IsPlayLoad() ? nullptr : SceneManager::CurrentController();
  if (!scene) return;
  // The player may have been taken into a circle, or put out of one.
  HoldingsFetch::Begin(VORN::Effect::Header | VORN::Effect::Circles);
  scene->OnSeenAgain();
}

void CommunicationSceneController::SetBackButton(const std::string& screenName) {
  auto screen = CirclePrefabUtility::GetPrefabNameValue(screenName);
  // Relies on the order of CirclePrefabName: the five from FriendList to CircleChat go without the
  // button, which covers the lists and both chats. An unknown or empty name is taken for
  // UserProfile and gets it.
  SetActiveBackButton(screen < CirclePrefabName::FriendList || screen > CirclePrefabName::CircleChat);
}

void CommunicationSceneController::SetBackground(const std::string& screenName) {
  auto kind = CommunicationSceneBackground::Default;
  if (screenName == "CircleShop") kind = CommunicationSceneBackground::CircleShop;
  if (screenName == "CircleRaid" || screenName == "CircleRaidStanby") {
    kind = CommunicationSceneBackground::CircleRaid;
  }
  backgroundController->ChangeBackground(kind);
}

void CommunicationSceneController::SetActiveOpenSceneButton(bool active) {
  transitionButton->SetActive(active);
  OpenSceneButtonSetting(IsShown() ? ChangeWorldButtonType::Communication : ChangeWorldButtonType::Main);
}

void CommunicationSceneController::OpenSceneButtonSetting(ChangeWorldButtonType type) {
  // The children of sprites are models in the order of ChangeWorldButtonType. Each holds an "Icon"
  // and a "Caption", whose places are copied to the real button.
  auto* model = sprites->Child(std::size_t(type));
  if (!model) return;
  bool isMain = type == ChangeWorldButtonType::Main;
  auto& button = openSceneButton->Owner();
  auto& icon = *button.Child("Icon");
  transitionButton->SetAnchors(model->Anchors());
  openSceneButton->SetSprite(model->Get<engine::Image>()->GetSprite());
  icon.SetAnchors(model->Child("Icon")->Anchors());
  icon.Get<engine::Image>()->SetSprite(model->Child("Icon")->Get<engine::Image>()->GetSprite());
  buttonText->SetAnchors(model->Child("Caption")->Anchors());
  buttonText->Get<engine::Label>()->SetText(isMain ? "ネット接続" : "現実世界");

  // In the main world the button sits where the scene has an object tagged "NetButton". If that
  // object is a button itself, this one is switched off.
  buttonPlace_ = isMain ? FindTagged("NetButton") : nullptr;
  SetActiveMoveScenePrefabButton(!buttonPlace_ || !buttonPlace_->Get<engine::Button>());
}

bool CommunicationSceneController::IsShown() const { return prefabManager->親オブジェクト->ActiveSelf(); }

void CommunicationSceneController::OnLate() {
  UpdateBadgeInfo();
  // The place belongs to the scene and may be gone with it; the button then stays where it is.
  if (!buttonPlace_.Lives() || !openSceneButton->IsActive()) return;
  auto place = buttonPlace_->Position();
  // Differences of up to half a unit are left alone, so a resting button isn't moved every frame.
  if (glm::distance(place, transitionButton->Position()) > 0.5f) transitionButton->SetPosition(place);
}

void CommunicationSceneController::UpdateBadgeInfo() {
  // While the overlay is visible its own footer shows the news, so the mark on the switch is left
  // off.
  windowSwitchBadge->Get<Badge>()->SetBadgeChcek(!IsShown() && CommunicationNews::Any());
}

void CommunicationSceneController::CountNews() {
  // A newer count replaces one that is still running, so an older answer can't overwrite a later
  // one.
  countingNews_.Stop();
  countingNews_ = Start(CommunicationNews::Count());
}

void CommunicationSceneController::SetCircleUiCamera(engine::Camera* camera) {
  SetCamera(UiCanvas, camera, "ChatCamera");
}

void CommunicationSceneController::SetCircleBackgroundCamera(engine::Camera* camera) {
  SetCamera(BackgroundCanvas, camera, "CircleBackgroundCamera");
}

void CommunicationSceneController::PlayBGM() {
  SoundManager::Instance().PlayBgm(isOpen_ ? SoundId::Home : mainSound_, true, false);
}

void CommunicationHome::OnClickUserProfile() {
  CommunicationSceneController::Instance()->ChangePrefab(
      {"UserProfile", 2, OverlayTransition::None, Account::headerInfo->UserInfo});
}

}
