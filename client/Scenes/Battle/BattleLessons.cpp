// The lessons of a new player's first battle. The rules' script says which one is due; each lesson ends by a
// tap on its text, or by the player doing what it asks.

#include "client/Scenes/Battle/BattleController.h"
#include "client/Scenes/Battle/Board/CameraController.h"
#include "client/Scenes/Battle/Board/ZoneUI.h"
#include "client/Scenes/Battle/Hud/SkillButton.h"
#include "client/Scenes/Battle/Input/BattleInputUi.h"
#include "client/Scenes/Battle/Pieces/BattleObjectLink.h"
#include "client/Ui/Tutorial/TutorialManager.h"
#include "core/Battle/BattleData.h"
#include "engine/Core/Loop.h"
#include "engine/Ui/Canvas.h"
#include "engine/View/Camera.h"

namespace Battle {

using Lesson = TutorialBattleState;

namespace {

// Taken from the rules' own data, so that the zone pointed at is the one the script means.
constexpr Coord FrontZone = TutorialBattleData::FrontZone, RearZone = TutorialBattleData::RearZone;
constexpr float ZoneFocusSize = 200;
// An order is back after a fraction of it.
constexpr float RepeatAfterSeconds = 3;
constexpr const char* SkillText =
    "スキルゲージが溜まりましたね\n隊員のスキルを発動できます\n一度、使ってみましょう";

Vorn::TutorialManager& Overlay() { return *Vorn::TutorialManager::Instance(); }

// Only the script is moved. The display follows when チュートリアル更新 next compares the two states.
void GoOn(Lesson lesson) { BattleData::Writable()->TutorialBattleData.NextState(lesson); }

void AddTapArea(const Vorn::TutorialPlace& place) {
  Overlay().InstantiateTutorialFocusObject("TutorialTapArea", Overlay().Owner());
  Overlay().SetUpFocusTarget(place);
}

}

// Compares the script's state with the one last shown. While they are equal, only the repetition
// of an order is considered; on a change the old lesson is cleared away before the new one starts.
// States without a case, such as AttackMove or SkillUse, just leave the board free for the player
// to act.
void BattleController::チュートリアル更新() {
  auto& script = BattleData::Instance->TutorialBattleData;
  if (script.CurrentState() == viewState) return RepeatLesson();
  // The order may arrive after its lesson was repeated.
  Overlay().ResetTutorialTarget();
  // No zone of the board lies at (-1, -1). It replaces the zone that PointAtZone set for the
  // lesson before, which would otherwise stay the only one to take touches.
  informationObjectLink->zoneLayer->RestrictTouches(-1, -1);
  if (viewState == Lesson::Start) LetWatch(false);
  switch (script.CurrentState()) {
  case Lesson::Start: LetWatch(true); break;
  case Lesson::SummonFront: SummonFrontText1(); break;
  case Lesson::SummonRearguard: SummonRearguard(); break;
  case Lesson::SummonNPCText: SummonNPCText1(); break;
  case Lesson::AttackStartText: AttackStartText1(); break;
  case Lesson::SkillPlayText: SkillPlayText1(); break;
  case Lesson::SkillEnd: SkillEndText1(); break;
  default: break;
  }
  tapBlock->SetActive(script.IsNotInput);
  viewState = script.CurrentState();
}

// Repeats an order that has had no effect. The time counts only while no lesson is on show, the
// player isn't in the middle of an input and the connection stands; any of these starts it from 0,
// so an input begun after 2.9 seconds gives the player another full 3.
void BattleController::RepeatLesson() {
  bool isOrdered = !Overlay().IsTeaching() && BattleInputUi->IsStateNone() && !wasReconnecting_;
  orderedFor_ = isOrdered ? orderedFor_ + engine::Loop::RealDelta() : 0;
  if (orderedFor_ < RepeatAfterSeconds) return;
  // The repetition begins with the order itself and leaves out the explanation of the costs.
  if (viewState == Lesson::SummonFront) SummonFrontText2();
  if (viewState == Lesson::SummonRearguard) SummonRearguard();
  // The state is already SkillUse once the button was tapped, even if the skill never came about,
  // so both taps are asked for again.
  if (viewState == Lesson::SkillUse) SkillPlayText1();
}

void BattleController::LetWatch(bool onlyWatches) {
  watchNotice->SetActive(onlyWatches);
  // The stamps come back only in a multiplayer battle; alone, the button stays hidden.
  stampOpenButton->SetActive(!onlyWatches && IsMulti);
  cameraZoomInput->Owner().SetActive(!onlyWatches);
}

// Goes from the zone's place in the world to the screen and from there into the overlay's own
// coordinates. A zone that isn't on the board gives {0, 0}.
engine::Vec2 BattleController::GetFocusPosition(int32_t x, int32_t y) const {
  auto& zones = BattleObjectLink::Instance->ZoneObjects;
  auto zone = zones.find({x, y});
  if (zone == zones.end()) return {0, 0};
  auto screen = engine::Camera::Main()->ToScreen(zone->second->Owner().Position());
  return engine::Canvas::Of(Overlay().Owner())->ToLocal(screen, Overlay().Owner());
}

void BattleController::Explain(const char* text, std::function<void()> next) {
  Overlay().SwitchBlurBG(true);
  Overlay().DoStep(text, engine::Bound(*this, std::move(next)), 0, true);
}

void BattleController::PointAtZone(int32_t x, int32_t y, float lift, float pointerX, float angle) {
  // Used once at once and then handed to Follow, which needs it after this method has returned. It
  // therefore captures the coordinates and the lift by value.
  auto measure = [this, x, y, lift]() -> Vorn::TutorialPlace {
    auto point = GetFocusPosition(x, y);
    return {ZoneFocusSize, ZoneFocusSize, point.x, point.y + lift};
  };
  Overlay().SetUpFocusZone(measure());
  Overlay().Follow(*this, measure);
  Overlay().SetUpFocusPointer(pointerX, 0, angle);
  Overlay().SwitchBlurBG(false);
  informationObjectLink->zoneLayer->RestrictTouches(x, y);
}

void BattleController::SummonFrontText1() {
  Explain(
      "戦闘中にオーバーライダーを出撃させるためには\nコストが必要です\nコストは時間が経つと自動で回復します",
      [this] { SummonFrontText2(); });
}

void BattleController::SummonFrontText2() {
  PointAtZone(FrontZone.x, FrontZone.y, 0, 120, 270);
  // There is no next step to call: a tap on the text leads nowhere, and the lesson ends when the
  // script moves on after the summoning.
  Overlay().DoStep("前衛のオーバーライダーは\nこのマスに配置できます\n配置してみましょう", nullptr, 0, false);
  Overlay().DisableRayCastTextBox();
}

void BattleController::SummonRearguard() {
  PointAtZone(RearZone.x, RearZone.y, 30, -120, 90);
  Overlay().DoStep("後衛のオーバーライダーは\nこのマスに配置することができます", nullptr, 0, false);
  Overlay().DisableRayCastTextBox();
}

void BattleController::SummonNPCText1() {
  Explain("今回は大通りの守りに集中して\n小道は仲間に任せましょう", [] { GoOn(Lesson::SummonNPC1); });
}

void BattleController::AttackStartText1() {
  Explain("では、実際にマモノを迎撃してみましょう", [] { GoOn(Lesson::AttackMove); });
}

// The lesson takes two taps, first on the zone, then on the skill button. The script's state
// doesn't change between them, so チュートリアル更新 doesn't clear the overlay halfway.
void BattleController::SkillPlayText1() {
  PointAtZone(FrontZone.x, FrontZone.y, 0, 120, 270);
  // It keeps to the zone together with the clear rectangle.
  auto point = GetFocusPosition(FrontZone.x, FrontZone.y);
  AddTapArea({ZoneFocusSize, ZoneFocusSize, point.x, point.y});
  auto select = [this] {
    BattleInputUi->ZoneSelect(FrontZone.x, FrontZone.y);
    SkillPlayText2();
  };
  Overlay().DoStep(SkillText, engine::Bound(*this, select), 0, false);
  Overlay().DisableRayCastTextBox();
}

void BattleController::SkillPlayText2() {
  // The tap area and the focus of the first tap must go before the button gets its own.
  Overlay().ResetTutorialTarget();
  auto& fireButton = BattleInputUi->skillButton->skillButton->Owner();
  auto place = Overlay().PlaceOf(fireButton);
  Overlay().SetUpFocusZone(place);
  Overlay().Follow(fireButton);
  // From the side: above the button stands what the skill does.
  Overlay().SetUpFocusPointer(-120, 0, 90);
  Overlay().SwitchBlurBG(false);
  AddTapArea(place);
  auto fire = [this] {
    BattleInputUi->SkillButtonClick();
    // The state has to be SkillUse by the time the skill is shown, because スキル発動演出 moves the
    // script on from that state alone.
    GoOn(Lesson::SkillUse);
  };
  Overlay().DoStep(SkillText, engine::Bound(*this, fire), 0, false);
}

void BattleController::SkillEndText1() {
  Explain("共闘している仲間が居る場合、同じタイミングで\nスキルを使用するとチェインスキルが発動します\n"
          "タイミングを合わせて敵を撃破してみましょう",
          [this] { SkillEndText2(); });
}

// Only this second text moves the script to End. 終了判定 holds a tutorial battle open until then,
// even when the rules have already decided it.
void BattleController::SkillEndText2() {
  Explain("また、いざというときは隊員を「廃棄」することで、\nピンチを切り抜ける方法もあります\n"
          "オーバーライダーを戦闘の駒として、\n勝利を掴みましょう",
          [] { GoOn(Lesson::End); });
}

}
