/*
 * Watches the hubs of a session and brings each back after a drop. Monitor starts one Watch per
 * hub, which sleeps until the connection ends, then alternates WaitForChannel and Reconnect until
 * the player is back or the attempts are used up. OnFrame works beside it: it measures silence and
 * renews a connection that has died unnoticed. EndWatchers stops all of this when the session
 * ends.
 */
#include "client/Net/ReconnectHubManager.h"

#include <algorithm>

#include "base/Clock.h"
#include "base/Log.h"
#include "client/Net/ChatHubHandler.h"
#include "client/Net/CircleRaidHubHandler.h"
#include "client/Net/MultiBattleHubHandler.h"
#include "client/Net/TitleMessage.h"
#include "client/Net/TutorialBattleHubHandler.h"
#include "client/Net/WebApi.h"
#include "core/Tools/Settings.h"
#include "core/Wire/OpenCalls.h"
#include "core/Wire/WireSettings.h"
#include "engine/Core/Loop.h"
#include "engine/Input/Input.h"

namespace Vorn {

namespace {

constexpr int RetryCount = 3;
// Spaces the ConnectSoon calls in WaitForChannel, not the attempts in Watch.
constexpr double SecondsBetweenAttempts = 1;
// After a halt of the whole program, answers may have come that nobody has read yet.
constexpr double LongestStep = 0.3;

// The owner is looked up at each use, because Instance is null before the first login.
struct WatchedHub {
  std::function<HubOwner*()> owner;
  const char* failure;
};

// In the order of ReconnectHubManager::Hub.
const WatchedHub Hubs[] = {
    {[] { return ChatHubHandler::Instance.get(); }, "チャットの接続に失敗しました。タイトル画面に戻ります。"},
    {[] { return CircleRaidHubHandler::Instance.get(); },
     "サークルレイドの接続に失敗しました。タイトル画面に戻ります。"},
    {[] { return MultiBattleHubHandler::Instance.get(); },
     "バトルの接続に失敗しました。タイトル画面に戻ります。"},
    {[] { return TutorialBattleHubHandler::Instance.get(); },
     "チュートリアルバトルの接続に失敗しました。タイトル画面に戻ります。"},
};

}

ReconnectHubManager& ReconnectHubManager::Instance() {
  if (!instance_.Lives()) {
    auto& object = engine::Object::Create("RecconectHubManager");
    instance_ = object.Add<ReconnectHubManager>();
    object.KeepOverScenes();
  }
  return *instance_;
}

void ReconnectHubManager::OnCreated() {
  engine::Input::Happened().Add(Life(), [this](const engine::WindowEvent& event) {
    if (event.kind == engine::WindowEvent::Kind::Resume) OnResume();
  });
}

void ReconnectHubManager::OnFrame() {
  auto now = base::Clock::Steady();
  double step = base::Clock::RealTime(now - std::exchange(lookedAt_, now)).TotalSeconds();
  auto connection = WebApi::Current();
  if (!connection) return;
  auto channel = connection->GetChannel();
  bool isWaiting = std::ranges::any_of(Hubs, [](auto& hub) {
    auto* owner = hub.owner();
    return owner && owner->IsWaiting();
  });
  // Silent means that Heard() hasn't changed since the last frame.
  bool isSilent = std::exchange(heard_, channel->Heard()) == channel->Heard();
  // Adds up the time for which a condition holds without a break, and starts again from 0 once it
  // reports true. A halt of 5 seconds adds only 0.3.
  auto lasts = [&](double& seconds, bool holds) {
    seconds = holds ? seconds + std::min(step, LongestStep) : 0;
    if (seconds < Settings::Of<WireSettings>().SilenceSeconds) return false;
    seconds = 0;
    return true;
  };
  // A service may honestly take its time. The chat has an answer at once, were it a refusal.
  auto& chat = ChatHubHandler::Instance;
  // The question makes the chat hub wait for an answer, so silentSeconds_ takes over from here. A
  // dead line under a lone service call is thus renewed after about twice SilenceSeconds. `lasts`
  // stands first so that the time is counted even without a chat.
  if (lasts(quietSeconds_, OpenCalls > 0 && !isWaiting && isSilent) && chat)
    chat->Call(VORN::IChatHub::GetJoinedUserAsync, 0);
  // `lasts` has to run in each frame, so it comes before IsSilent.
  if (!lasts(silentSeconds_, isWaiting && isSilent) && !channel->IsSilent()) return;
  base::Log::Warn("The server is silent; taking another connection");
  connection->Renew();
}

void ReconnectHubManager::OnResume() {
  for (auto hub : AllHubs) {
    auto* owner = Hubs[hub].owner();
    if (owner && owner->IsConnected()) Monitor(hub);
  }
}

void ReconnectHubManager::Disable() {
  if (!instance_.Lives()) return;
  instance_->EndWatchers();
  instance_->isReconnectEnabled_ = false;
}

void ReconnectHubManager::Reset() {
  EndWatchers();
  isReconnectEnabled_ = true;
}

// A stopped Watch no longer reaches the line that clears isReconnecting, so it is cleared here.
void ReconnectHubManager::EndWatchers() {
  for (auto hub : AllHubs) {
    auto& watcher = watchers_[hub];
    watcher.connecting.Stop();
    watcher.routine.Stop();
    // What it has connected but not joined yet would stay without anybody to join it.
    if (std::exchange(watcher.isReconnecting, false)) Hubs[hub].owner()->DisposeAsync();
  }
}

// While an attempt runs, `connect` is ignored and the caller gets the running one.
engine::Started<> ReconnectHubManager::Connect(Hub hub, engine::Routine<> (*connect)()) {
  auto& connecting = watchers_[hub].connecting;
  if (!connecting.IsRunning()) connecting = Start(connect());
  return connecting;
}

void ReconnectHubManager::Monitor(Hub hub) {
  auto& routine = watchers_[hub].routine;
  // Watch uses the owner without checking it, so a hub without one must not get past here.
  if (!isReconnectEnabled_ || !WebApi::IsAuthed() || !Hubs[hub].owner() || routine.IsRunning()) return;
  routine = Start(Watch(hub));
}

engine::Routine<> ReconnectHubManager::Watch(Hub hub) {
  auto& watcher = watchers_[hub];
  bool isBack = true;
  while (isBack) {
    co_await Hubs[hub].owner()->WaitForDisconnect();
    watcher.isReconnecting = true;
    isBack = false;
    // Each drop has its own three attempts. Failed ones are followed by pauses of 1, 2 and 3
    // seconds, so giving up takes at least 6 seconds.
    for (int attempt = 1; attempt <= RetryCount && !isBack; ++attempt) {
      co_await WaitForChannel();
      isBack = co_await Reconnect(hub);
      if (!isBack) co_await engine::Seconds(attempt);
    }
    watcher.isReconnecting = false;
  }
  Hubs[hub].owner()->GiveUp();
  // Started on its own rather than awaited, so the message doesn't end with the watcher.
  engine::StartRoutine(TitleMessage::Show(Hubs[hub].failure));
}

// Attempts without a channel would be used up before the line is back.
engine::Routine<> ReconnectHubManager::WaitForChannel() {
  // Has no time limit. The connection is read anew in each frame, as it may be replaced or missing
  // meanwhile; the first ConnectSoon comes at once, since attemptAt begins at 0.
  co_await engine::Until([attemptAt = 0.0]() mutable {
    auto& connection = WebApi::Current();
    if (!connection) return false;
    if (engine::Loop::RealTime() >= attemptAt) {
      attemptAt = engine::Loop::RealTime() + SecondsBetweenAttempts;
      connection->ConnectSoon();
    }
    // Asking for the state is also what makes the channel connect.
    return connection->State() == ChannelState::Ready;
  });
}

// True only when the player is back as well, not just the connection.
engine::Routine<bool> ReconnectHubManager::Reconnect(Hub hub) {
  auto& owner = *Hubs[hub].owner();
  if (!co_await owner.ReConnect()) co_return false;
  if (co_await owner.Rejoin()) co_return true;
  // The server may have taken the player in all the same; two connections would hear everything twice.
  co_await owner.Drop();
  co_return false;
}

}
