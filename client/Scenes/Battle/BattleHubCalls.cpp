// What the battle sends to its hub, and its end.

#include "base/Log.h"
#include "client/Net/BattleHubHandlerConverter.h"
#include "client/Net/MultiBattleHubHandler.h"
#include "client/Net/ReconnectHubManager.h"
#include "client/Net/TitleMessage.h"
#include "client/Net/TutorialBattleHubHandler.h"
#include "client/Net/WebApi.h"
#include "client/Scenes/Battle/BattleController.h"
#include "client/Scenes/Battle/Hud/BattleEndCutin.h"
#include "client/Scenes/Battle/Input/BattleInputUi.h"
#include "client/Scenes/Battle/Pieces/BattleObjectLink.h"
#include "client/Ui/Tutorial/TutorialStep.h"
#include "core/Battle/BattleData.h"
#include "core/Battle/Lockstep/CommandRelay.h"
#include "engine/Core/Loop.h"

namespace Battle {

using Room = Vorn::BattleHubHandlerConverter;
using Multi = VORN::IMultiBattleHub;
using Tutorial = VORN::ITutorialBattleHub;
using State = BattleController::State;

namespace {

// How far the tutorial is once its battle has been fought.
constexpr auto TutorialProgress = int32_t(Vorn::TutorialStep::FinishBattle);
// A shorter wait for the hub is not worth a notice.
constexpr float NoticeAfterSeconds = 1.5f;
// A reconnection waits for the server without end, and a battle has no other way out.
constexpr float GiveUpAfterSeconds = 30;
// Until a call that was refused is worth another try.
constexpr double RetrySeconds = 1;
// For the calls without which the battle neither begins nor ends.
constexpr int MostTries = 3;
constexpr const char* GiveUpMessage = "バトルの接続に失敗しました。タイトル画面に戻ります。";

bool IsReconnecting() {
  auto& watcher = Vorn::ReconnectHubManager::Instance();
  return watcher.IsMultiBattleHubReconnecting() ||
         (Room::IsTuto() && watcher.IsTutorialBattleHubReconnecting());
}

// One of two methods that are alike, over the hub in use.
template <class... Arguments>
auto CallHubInUse(const auto& multi, const auto& tutorial, const Arguments&... arguments) {
  return Room::IsTuto() ? Vorn::TutorialBattleHubHandler::Instance->Call(tutorial, arguments...)
                        : Vorn::MultiBattleHubHandler::Instance->Call(multi, arguments...);
}

bool IsConnectionLost() {
  if (IsReconnecting()) return true;
  return Room::IsTuto() ? Vorn::TutorialBattleHubHandler::Instance->WaitForDisconnect().IsDone()
                        : Vorn::MultiBattleHubHandler::Instance->WaitForDisconnect().IsDone();
}

bool IsBrokenOff() {
  return BattleController::Instance && BattleController::Instance->CurrentState() == State::Error;
}

// There is no hub that a call could reach.
bool IsHubGone() { return IsBrokenOff() || IsConnectionLost(); }

// A call fails so when its connection ends. The hub may be told of that end only some frames later.
bool IsCutOff(std::exception_ptr error) {
  try {
    std::rethrow_exception(error);
  } catch (const Vorn::HubDisposed&) {
    return true;
  } catch (const base::Cancelled&) {
    return true;
  } catch (...) {
    return false;
  }
}

// Whether the call has succeeded. The player is told of a refusal, but not of each call that falls with the
// connection or the battle: the connection comes back by itself, or says so once.
template <class T> engine::Routine<bool> Succeeds(base::Task<T> call) {
  co_await engine::Until([call] { return call.IsDone(); });
  if (!call.Error()) co_return true;
  if (!IsCutOff(call.Error()) && !IsHubGone()) co_await Vorn::WebApi::CallHub(call);
  co_return false;
}

// False when it is time to try again. A call that fell with the connection is repeated by WatchConnection.
template <class T> engine::Routine<bool> IsSettled(base::Task<T> call) {
  if (co_await Succeeds(call) || IsHubGone()) co_return true;
  co_await engine::RealSeconds(RetrySeconds);
  co_return IsHubGone();
}

}

void BattleController::投げっぱなし(engine::Routine<> routine) {
  if (state != State::Error && !IsReconnecting()) Start(std::move(routine));
}

engine::Routine<> BattleController::SendReady() {
  for (int tries = 0; tries < MostTries; ++tries) {
    if (co_await IsSettled(CallHubInUse(Multi::BattleReadyAsync, Tutorial::BattleReadyAsync)) || isOpened_)
      co_return;
  }
  GiveUp();
}

bool BattleController::BreakOff() {
  waitingNotice->SetActive(false);
  return std::exchange(state, State::Error) != State::Error;
}

void BattleController::GiveUp() {
  BreakOff();
  Start(Vorn::TitleMessage::Show(GiveUpMessage));
}

void BattleController::Call入力共有(const 入力& input) {
  auto command = CommandRelay::ToCommand(input, Room::SelfId(), Room::IsTuto());
  if (command && IsMulti) 投げっぱなし(SendCommand(command));
}

engine::Routine<> BattleController::SendCommand(VORN::Ref<VORN::BattleCommandBase> command) {
  co_await Succeeds(CallHubInUse(Multi::SendCommandAsync, Tutorial::SendCommandAsync, command));
}

void BattleController::Call時刻合わせ() {
  auto& battle = *BattleData::Writable();
  // Alone, only the own clock leads.
  if (!IsMulti)
    battle.AllowTickCount = battle.BattleTimer.TickCount + BattleTimer::AllowableDelayTickCount;
  else if (!isRefused_)
    投げっぱなし(Harmonize());
}

engine::Routine<> BattleController::Harmonize() {
  auto call = CallHubInUse(Multi::HarmonizeAsync, Tutorial::HarmonizeAsync);
  co_await engine::Until([call] { return call.IsDone(); });
  if (!call.Error()) {
    if (auto progress = call.Result()) BattleData::Writable()->Harmonize(*progress);
  } else if (!std::exchange(isRefused_, true)) {
    // The battle asks in every frame; the player hears of one failure at a time.
    co_await Succeeds(call);
    co_await engine::RealSeconds(RetrySeconds);
    isRefused_ = false;
  }
}

engine::Routine<> BattleController::SendSummary() {
  for (int tries = 0; tries < MostTries; ++tries) {
    auto call = Room::IsTuto() ? Vorn::TutorialBattleHubHandler::Instance->Call(Tutorial::BattleEndAsync,
                                                                                summary_, TutorialProgress)
                               : Vorn::MultiBattleHubHandler::Instance->Call(Multi::BattleEndAsync, summary_);
    if (co_await IsSettled(call) || hasResult_) co_return;
  }
  GiveUp();
}

void BattleController::WatchConnection() {
  bool isReconnecting = IsReconnecting();
  // Either may have been lost with the connection. The hub takes a repeat.
  if (isReconnecting != wasReconnecting_) waited_ = 0;
  if (std::exchange(wasReconnecting_, isReconnecting) && !isReconnecting) {
    if (state == State::Wait && !isOpened_) Start(SendReady());
    if (summary_ && !hasResult_) Start(SendSummary());
  }
  auto& battle = *BattleData::Writable();
  // The hub hasn't allowed the battle to go on.
  bool isHalted = state == State::Militancy && battle.BattleTimer.TickCount >= battle.AllowTickCount;
  bool isWaiting = isReconnecting || isHalted || (state == State::Wait && !isOpened_) ||
                   (state == State::Close && !hasResult_ && endCutin->CutinFinish);
  waited_ = isWaiting ? waited_ + engine::Loop::RealDelta() : 0;
  bool givesUp = isReconnecting && waited_ > GiveUpAfterSeconds;
  waitingNotice->SetActive(waited_ > NoticeAfterSeconds);
  if (givesUp) GiveUp();
}

void BattleController::終了判定() {
  using enum BattleData::BattleCondition;
  auto& battle = *BattleData::Writable();
  if (!battle.IsEnd()) return;
  if (battle.IsTuto && battle.TutorialBattleData.CurrentState() != TutorialBattleState::End) return;
  state = State::Close;
  battle.End();
  BattleInputUi->ClearSelect();
  StampListClose();
  tapBlock->SetActive(true);
  BattleObjectLink::Instance->CreditDying();
  if (IsMulti) {
    summary_ = battle.Summary();
    this->Start(SendSummary());
  }
  endCutin->Owner().SetActive(true);
  endCutin->PlayCutIn();
  if (battle.Condition == Win || battle.Condition == Lose) return;
  base::Log::Error("おかしな処理に入ってる。");
  endCutin->endInfo->SetText("ERROR");
}

void BattleController::ToBattleResult(const VORN::Ref<VORN::BattleResultData>& resultData) {
  if (!std::exchange(hasResult_, true)) Start(HandOver(resultData));
}

engine::Routine<> BattleController::HandOver(VORN::Ref<VORN::BattleResultData> resultData) {
  co_await engine::NextFrame();
  co_await engine::Until([this] { return endCutin->CutinFinish; });
  Vorn::SceneManager::NextScene({"BattleResult", 5, Vorn::TransitionType::Block, resultData});
}

}
