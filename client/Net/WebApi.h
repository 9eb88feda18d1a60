#pragma once

// How the game calls its server:
//
//   auto decks = co_await WebApi::Ask(VORN::ICardService::GetDeckList);
//   if (!decks) co_return;
//   ShowDecks(*decks);
//
// Ask ends when the call has. Without an answer (Answer.h) the player has been told why, and the caller only
// has to find its way without it. Where the call's row lets a success come without its record, the answer is
// an empty one; else that is a failure too.
//
// The few who go by the status of a failed call, or need to know that there was no record, ask for the
// result:
//
//   auto result = co_await WebApi::AskForResult(VORN::ICircleService::ApplyAsync, circleId);
//   if (!result.IsSuccess() && !HasJoined(circleId)) result.Tell();
//
// Both see to it that what the client keeps of its player is fetched anew after a call that has changed it
// (HoldingsFetch.h). Nothing is tried twice. While a scene changes, common failures are not told here: the
// change asks the player itself whether to try again.

#include <functional>

#include "client/Net/Answer.h"
#include "client/Net/HoldingsFetch.h"
#include "client/Net/SessionWatch.h"
#include "client/Ui/Dialogs/DialogSetting.h"
#include "core/Shared/Services/HeaderService.h"
#include "core/Wire/WireApi.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class SceneBase;

class WebApi : public WireApi {
public:
  template <class Reply> struct Result : ServiceResult<Reply> {
    // See CallingScene.
    engine::Handle<SceneBase> scene;

    // The player reads why the call has failed. Does nothing after a success, or when that is known already.
    void Tell() {
      if (!this->IsSuccess() && !this->IsProcessed)
        this->IsProcessed = WebApi::Tell(this->Status, this->Message, scene);
    }
  };

  template <class Contract, class Signature, class... Arguments>
  static auto Ask(const VORN::Method<Contract, Signature>& method, const Arguments&... arguments) {
    return ToAnswer(AskForResult(method, arguments...));
  }
  // Its caller tells the player of a failure.
  template <class Contract, class Signature, class... Arguments>
  static auto AskForResult(const VORN::Method<Contract, Signature>& method, const Arguments&... arguments) {
    auto call = Call(method, arguments...);
    return AwaitResult(call, method.effect, HoldingsChange(method.effect, [call] { return call.IsDone(); }));
  }

  // Both wait for a call under way, and tell the player of a failure.
  template <class Reply>
  static engine::Routine<Result<Reply>> CallService(base::Task<ServiceResult<Reply>> call) {
    auto result = co_await AwaitResult(call, VORN::Effect::MayBeNil, {});
    result.Tell();
    co_return result;
  }
  template <class T> static engine::Routine<HubResult<T>> CallHub(base::Task<T> call) {
    auto scene = CallingScene();
    co_await engine::NextFrame();
    co_await engine::Until([call] { return call.IsDone(); });
    HubResult<T> result(call);
    if (!result.IsSuccess) result.IsProcessed = Tell(result.Status, result.Message, scene);
    co_return result;
  }

  // Fetches the header anew and keeps it in Account::headerInfo.
  static Asking<VORN::Ref<VORN::HeaderInfo>> GetHeader();

  // "The connection has failed", and why.
  static void OpenDialog(const base::Text& message);
  // The player is reading why the server has refused the latest call that failed.
  static bool IsReasonShown();

  // Ends the session: no hub comes back by itself, the hubs are disposed one after another, then the channel
  // closes.
  static engine::Routine<> ShutdownChannel();

protected:
  template <class Reply>
  static engine::Routine<Result<Reply>> AwaitResult(base::Task<ServiceResult<Reply>> call,
                                                    VORN::Effect effect, HoldingsChange change) {
    SessionWatch session;
    auto scene = CallingScene();
    // Also for a call that has failed at once: no caller's error path runs inside the call that started it.
    co_await engine::NextFrame();
    co_await engine::Until([call] { return call.IsDone(); });
    Result<Reply> result{{}, scene};
    if (call.Error()) {
      result.Fail(NoResultMessage);
    } else {
      result = {call.Result(), scene};
      if constexpr (std::is_same_v<Answer<Reply>, Reply>) {
        bool needsRecord = !Has(effect, VORN::Effect::MayBeNil);
        if (needsRecord && result.IsSuccess() && !result.Response) result.Fail(FailedCallMessage);
      }
    }
    auto lists = change.End(result);
    if (lists != VORN::Effect::Plain) co_await HoldingsFetch::Complete(lists);
    // At the title nobody wants to hear what became of the last session's calls.
    if (!result.IsSuccess() && session.HasEnded()) result.IsProcessed = true;
    co_return result;
  }
  template <class Reply> static Asking<Reply> ToAnswer(engine::Routine<Result<Reply>> asking) {
    auto result = co_await std::move(asking);
    result.Tell();
    if (!result.IsSuccess()) co_return Answer<Reply>();
    if constexpr (std::is_same_v<Reply, VORN::Nil>) {
      co_return true;
    } else {
      co_return Present(std::move(result.Response));
    }
  }
  // An empty record in place of an absent one.
  template <class T> static VORN::Ref<T> Present(VORN::Ref<T> record) {
    return record ? std::move(record) : VORN::Ref<T>(T{});
  }
  template <class T> static T Present(T value) { return value; }

  static constexpr const char* NoResultMessage = "通信呼び出しに失敗してリザルトが無い場合のメッセージ";

  // The scene in which a call begins, none in the communication overlay. Only that one hears when the player
  // has read of the failure, whatever stands by then.
  static engine::Handle<SceneBase> CallingScene();
  // Whether the player has been told, or need not be.
  static bool Tell(const std::optional<RpcStatus>& status, const base::Text& message,
                   engine::Handle<SceneBase> scene);
  static bool TellOfMessage(const base::Text& message);
  // "Looks at the status code and deals with it."
  static bool ステータスコード見てさばく(const std::optional<RpcStatus>& status);
  static void OpenDialog(const base::Text& title, const RpcStatus& status, std::function<void()> callback);
  static void OpenDialog(const base::Text& password, const base::Text& userId, const base::Text& userName);
};

}
