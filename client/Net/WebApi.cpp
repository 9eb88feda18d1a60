#include "client/Net/WebApi.h"

#include <algorithm>
#include <map>

#include "base/Format.h"
#include "base/Log.h"
#include "client/Frame/SceneBase.h"
#include "client/Frame/SceneManager.h"
#include "client/Net/ChatHubHandler.h"
#include "client/Net/CircleRaidHubHandler.h"
#include "client/Net/MultiBattleHubHandler.h"
#include "client/Net/NetHooks.h"
#include "client/Net/ReconnectHubManager.h"
#include "client/Net/TutorialBattleHubHandler.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"
#include "core/State/Account.h"
#include "core/Wire/ApiUtils.h"
#include "engine/Core/Loop.h"
#include "engine/Core/Scheduler.h"
#include "engine/Ui/Label.h"

namespace Vorn {

namespace {

constexpr const char* FailureTitle = "通信に失敗しました";
constexpr const char* GeneralFailure = "通信に失敗しました。";
constexpr const char* ServerAway =
    "サーバーに接続できませんでした。\n通信環境のいい場所で\nもう一度お試しください。";

// The server's refusals bring a Japanese sentence for the player. What gRPC, or a proxy on the way, says of
// its own failures is English and names addresses and system calls; that is for the log.
bool HasReason(const RpcStatus& status) {
  return std::ranges::any_of(status.Detail, [](unsigned char letter) { return letter >= 0x80; });
}

using MakeBody = std::function<engine::Handle<DialogContent>()>;
// What the dialog about the latest failure shows, when that is the server's reason.
engine::Handle<DialogContent> reason;

// The scene whose own routine tells of a failure; it hears when the player has read that. Whichever scene
// stands has nothing to do with the calls of what lasts over scenes, such as the communication overlay, nor
// with those of routines without an owner, which go on when their screen has gone.
engine::Handle<SceneBase> CallingScene() {
  auto* owner = engine::RoutineOwner();
  bool isOfScene = owner && owner->Owner().IsBelow(*engine::Loop::Roots().front());
  return isOfScene && !FrameHooks::Get().Communication.IsOpen() ? SceneManager::CurrentController() : nullptr;
}

// Between two scenes there is no place for a dialog; the next one has it then. The same failure is told once
// at a time: whoever has been expelled from a circle, or whose battle is gone, has every call refused with
// the same sentence.
engine::Routine<> OpenWhenPossible(SimpleDialogSetting setting, base::Text text, MakeBody makeBody,
                                   bool isReason) {
  static std::map<std::string, engine::Handle<DialogContent>> shown;
  co_await engine::Until([] { return bool(DialogManager::Instance()); });
  std::erase_if(shown, [](auto& failure) { return !failure.second.Lives(); });
  auto& body = shown[base::Format("{0}: {1}", setting.Title, text)];
  if (!body) DialogManager::Instance()->OpenDialog(setting, body = makeBody());
  reason = isReason ? body : nullptr;
}

void Open(const base::Text& title, const base::Text& text, MakeBody makeBody,
          std::function<void()> callback = nullptr, bool isReason = false) {
  SimpleDialogSetting setting(title, {{0, "OK"}});
  setting.OnClose = [scene = CallingScene()](Dialog&) {
    if (scene.Lives()) scene->FailureDialogClosed();
  };
  if (callback) {
    setting.OnSelect = [callback](int32_t) { callback(); };
    setting.OnClose = [callback](Dialog&) { callback(); };
  }
  engine::StartRoutine(OpenWhenPossible(std::move(setting), text, std::move(makeBody), isReason));
}

void OpenText(const base::Text& title, const base::Text& text, std::function<void()> callback = nullptr,
              bool isReason = false) {
  auto makeBody = [text]() -> engine::Handle<DialogContent> { return SimpleTextDialogContent::Create(text); };
  Open(title, text, makeBody, std::move(callback), isReason);
}

}

Asking<VORN::Ref<VORN::HeaderInfo>> WebApi::GetHeader() {
  auto header = co_await Ask(VORN::IHeaderService::GetHeaderInfoAsync);
  if (header) Account::headerInfo = header;
  co_return header;
}

engine::Routine<> WebApi::ShutdownChannel() {
  ReconnectHubManager::Disable();
  std::vector<std::function<base::Task<>()>> disposeHubs;
  for (HubOwner* owner : std::initializer_list<HubOwner*>{
           ChatHubHandler::Instance.get(), MultiBattleHubHandler::Instance.get(),
           TutorialBattleHubHandler::Instance.get(), CircleRaidHubHandler::Instance.get()}) {
    if (auto hub = owner ? owner->GiveUp() : nullptr) {
      disposeHubs.push_back([hub] { return hub->DisposeAsync(); });
    }
  }
  co_await ShutdownAsync(std::move(disposeHubs));
}

bool WebApi::Tell(const std::optional<RpcStatus>& status, const base::Text& message) {
  if (ステータスコード見てさばく(status)) return true;
  if (message.empty()) return false;
  // The way to the title ends a session with all its calls.
  bool hasSessionEnded = message.Str() == CancelledCallMessage && !IsAuthed();
  // `message` is for code to compare, not for players.
  if (!hasSessionEnded && !SceneManager::IsPlayLoad()) OpenDialog(ServerAway);
  return true;
}

bool WebApi::ステータスコード見てさばく(const std::optional<RpcStatus>& status) {
  if (!status || status->Code == 0) return false;
  switch (status->Code) {
  case ApiUtils::ErrorCodeUnKnown:
    if (!SceneManager::IsPlayLoad()) OpenDialog(GeneralFailure);
    return true;
  case ApiUtils::ErrorCodeMaintenance:
    OpenDialog("メンテナンス中", *status, SceneManager::ToTitle);
    return true;
  case ApiUtils::ErrorCodeBannedAccount:
    OpenDialog("アカウント停止中", *status, SceneManager::ToTitle);
    return true;
  case ApiUtils::AccountDeleteApplying:
    // The answer with the password was missed; the next login withdraws the deletion.
    if (Account::AccountDeletePassword().empty()) {
      OpenText(FailureTitle, "通信に失敗しました。\nタイトル画面に戻ります。", SceneManager::ToTitle);
      return true;
    }
    OpenDialog(Account::AccountDeletePassword(), std::to_string(Account::Code()), Account::Nickname());
    return true;
  }
  base::Log::Error(base::Format("A call has failed with status {0}: {1}", status->Code, status->Detail));
  if (SceneManager::IsPlayLoad()) return true;
  if (HasReason(*status)) {
    OpenDialog(FailureTitle, *status, nullptr);
  } else {
    bool isAway = status->Code == RpcStatus::Unavailable || status->Code == RpcStatus::DeadlineExceeded;
    OpenDialog(isAway ? ServerAway : GeneralFailure);
  }
  return true;
}

bool WebApi::IsReasonShown() { return reason.Lives(); }

void WebApi::OpenDialog(const base::Text& message) { OpenText(FailureTitle, message); }

void WebApi::OpenDialog(const base::Text& title, const RpcStatus& status, std::function<void()> callback) {
  // It may name another player.
  OpenText(title, engine::Literal(status.Detail), std::move(callback), true);
}

void WebApi::OpenDialog(const base::Text& password, const base::Text& userId, const base::Text& userName) {
  Open("アカウント削除申請中", password,
       [=] { return NetHooks::Get().MakeAccountDeleteApplying(password, userId, userName); });
}

}
