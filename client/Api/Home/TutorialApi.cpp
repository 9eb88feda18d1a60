#include "client/Api/Home/TutorialApi.h"

#include "client/Net/WebApi.h"
#include "core/Shared/Services/TutorialService.h"
#include "core/State/Account.h"

namespace Vorn {

engine::Routine<> TutorialApi::FinishTutorial(std::function<void()> callback, ErrorCallback errorCallback) {
  auto result = co_await WebApi::CallService(WebApi::Call(VORN::ITutorialService::FinishTutorialAsync));
  if (!result.IsSuccess()) co_return errorCallback();
  if (result.Response) Account::headerInfo->UserInfo = result.Response;
  if (callback) callback();
}

}
