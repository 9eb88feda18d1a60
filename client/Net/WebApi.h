#pragma once

// How the game calls its server:
//
//   auto decks = co_await WebApi::Ask(VORN::ICardService::GetDeckList);
//   if (!decks) co_return;
//   ShowDecks(*decks);
//
// Ask ends when the call has. Without an answer (Answer.h) the player has been told why, and the caller only
// has to find its way without it. When the call changes what the player owns and its answer got lost, that
// has been fetched anew by then (HoldingsFetch.h). A reply of nil in place of a record is a failure.
//
// Nothing is tried twice and nothing has a time limit. While a scene changes, common failures are not told
// here: the change asks the player itself whether to try again.

#include <functional>

#include "client/Net/Answer.h"
#include "client/Net/HoldingsFetch.h"
#include "client/Ui/Dialogs/DialogSetting.h"
#include "core/Shared/Services/HeaderService.h"
#include "core/Wire/WireApi.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class WebApi : public WireApi {
public:
  template <class Contract, class Signature, class... Arguments>
  static auto Ask(const VORN::Method<Contract, Signature>& method, const Arguments&... arguments) {
    return ToAnswer(Begin(method, true, arguments...));
  }
  // The same where the server may send nothing in place of an empty record.
  template <class Contract, class Signature, class... Arguments>
  static auto AskOrEmpty(const VORN::Method<Contract, Signature>& method, const Arguments&... arguments) {
    return OrEmpty(Begin(method, false, arguments...));
  }
  // The same for the few who go by the status of a failed call. A success may have no record.
  template <class Contract, class Signature, class... Arguments>
  static auto AskInDetail(const VORN::Method<Contract, Signature>& method, const Arguments&... arguments) {
    return Begin(method, false, arguments...);
  }
  // The same for who answers some failures in a way of their own, and hands all others to TellFailure.
  template <class Contract, class Signature, class... Arguments>
  static auto AskUntold(const VORN::Method<Contract, Signature>& method, const Arguments&... arguments) {
    return AwaitResult(method, true, arguments...);
  }
  // The player reads why the call has failed.
  static void TellFailure(ServiceOutcome& outcome) {
    outcome.IsProcessed = Tell(outcome.Status, outcome.Message);
  }

  template <class T> static engine::Routine<HubResult<T>> CallHub(base::Task<T> call) {
    co_await engine::NextFrame();
    co_await engine::Until([call] { return call.IsDone(); });
    HubResult<T> result(call);
    if (!result.IsSuccess) result.IsProcessed = Tell(result.Status, result.Message);
    co_return result;
  }

  // Fetches the header anew and keeps it in Account::headerInfo.
  static Asking<VORN::Ref<VORN::HeaderInfo>> GetHeader();

  // "The connection has failed", and why.
  static void OpenDialog(const base::Text& message);

  // Ends the session: no hub comes back by itself, the hubs are disposed one after another, then the channel
  // closes.
  static engine::Routine<> ShutdownChannel();

protected:
  template <class Contract, class Signature, class... Arguments>
  static auto Begin(const VORN::Method<Contract, Signature>& method, bool needsRecord,
                    const Arguments&... arguments) {
    return Told(AwaitResult(method, needsRecord, arguments...));
  }
  template <class Contract, class Signature, class... Arguments>
  static auto AwaitResult(const VORN::Method<Contract, Signature>& method, bool needsRecord,
                          const Arguments&... arguments) {
    auto call = Call(method, arguments...);
    return ResultOf(call, needsRecord, HoldingsChange(method.effect, [call] { return call.IsDone(); }));
  }
  template <class Reply>
  static engine::Routine<ServiceResult<Reply>> ResultOf(base::Task<ServiceResult<Reply>> call,
                                                        bool needsRecord, HoldingsChange change) {
    // Also for a call that has failed at once: no caller's error path runs inside the call that started it.
    co_await engine::NextFrame();
    co_await engine::Until([call] { return call.IsDone(); });
    ServiceResult<Reply> result;
    if (call.Error()) {
      result.Fail(NoResultMessage);
    } else {
      result = call.Result();
      if constexpr (std::is_same_v<Answer<Reply>, Reply>) {
        if (needsRecord && result.IsSuccess() && !result.Response) result.Fail(FailedCallMessage);
      }
    }
    if (change.End(result)) co_await HoldingsFetch::Complete();
    co_return result;
  }
  template <class Reply>
  static engine::Routine<ServiceResult<Reply>> Told(engine::Routine<ServiceResult<Reply>> asking) {
    auto result = co_await std::move(asking);
    if (!result.IsSuccess()) TellFailure(result);
    co_return result;
  }
  template <class T>
  static Asking<VORN::Ref<T>> OrEmpty(engine::Routine<ServiceResult<VORN::Ref<T>>> asking) {
    auto result = co_await std::move(asking);
    if (result.IsSuccess() && !result.Response) result.Response = T{};
    co_return result.Response;
  }
  template <class Reply> static Asking<Reply> ToAnswer(engine::Routine<ServiceResult<Reply>> asking) {
    auto result = co_await std::move(asking);
    if (!result.IsSuccess()) co_return Answer<Reply>();
    if constexpr (std::is_same_v<Reply, VORN::Nil>) {
      co_return true;
    } else {
      co_return std::move(result.Response);
    }
  }

  static constexpr const char* NoResultMessage = "通信呼び出しに失敗してリザルトが無い場合のメッセージ";

  // Whether the player has been told, or need not be.
  static bool Tell(const std::optional<RpcStatus>& status, const base::Text& message);
  // "Looks at the status code and deals with it."
  static bool ステータスコード見てさばく(const std::optional<RpcStatus>& status);
  static void OpenDialog(const base::Text& title, const RpcStatus& status, std::function<void()> callback);
  static void OpenDialog(const base::Text& password, const base::Text& userId, const base::Text& userName);
};

}
