#pragma once

// How the game calls its server: start the call, hand it on, and go on when it has ended. Whatever became of
// it, there is one result, and the player has been told of a failure; the caller only has to find its way
// without the answer.
//
//   auto result = co_await WebApi::CallService(WebApi::Call(VORN::ICardService::GetDeckList));
//   if (!result.IsSuccess()) co_return errorCallback();
//   ShowDecks(result.Response);
//
// Nothing is tried twice and nothing has a time limit. While a scene changes, common failures are not told
// here: the change asks the player itself whether to try again.

#include <functional>

#include "client/Ui/Dialogs/DialogSetting.h"
#include "core/Shared/Services/HeaderService.h"
#include "core/Wire/WireApi.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class WebApi : public WireApi {
public:
  template <class T> static engine::Routine<ServiceResult<T>> CallService(base::Task<ServiceResult<T>> call) {
    // Also for a call that has failed at once: no caller's error path runs inside the call that started it.
    co_await engine::NextFrame();
    co_await engine::Until([call] { return call.IsDone(); });
    ServiceResult<T> result;
    if (call.Error()) {
      result.IsProcessed = Tell({}, NoResultMessage);
    } else {
      result = call.Result();
      if (!result.IsSuccess()) result.IsProcessed = Tell(result.Status, result.Message);
    }
    co_return result;
  }
  template <class T> static engine::Routine<HubResult<T>> CallHub(base::Task<T> call) {
    co_await engine::NextFrame();
    co_await engine::Until([call] { return call.IsDone(); });
    HubResult<T> result(call);
    if (!result.IsSuccess) result.IsProcessed = Tell(result.Status, result.Message);
    co_return result;
  }

  // Fetches the header anew and keeps it in Account::headerInfo.
  static engine::Routine<> GetHeader(std::function<void(const VORN::Ref<VORN::HeaderInfo>&)> callback,
                                     std::function<void()> errorCallback);

  // "The connection has failed", and why.
  static void OpenDialog(const base::Text& message);

  // Ends the session: no hub comes back by itself, the hubs are disposed one after another, then the channel
  // closes.
  static engine::Routine<> ShutdownChannel();

private:
  static constexpr const char* NoResultMessage = "通信呼び出しに失敗してリザルトが無い場合のメッセージ";

  // Whether the player has been told, or need not be.
  static bool Tell(const std::optional<RpcStatus>& status, const base::Text& message);
  // "Looks at the status code and deals with it."
  static bool ステータスコード見てさばく(const std::optional<RpcStatus>& status);
  static void OpenDialog(const base::Text& title, const RpcStatus& status, std::function<void()> callback);
  static void OpenDialog(const base::Text& password, const base::Text& userId, const base::Text& userName);
};

}
