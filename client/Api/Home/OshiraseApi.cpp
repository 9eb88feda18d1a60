#include "client/Api/Home/OshiraseApi.h"

#include "client/Net/WebApi.h"

namespace Vorn {

engine::Routine<> OshiraseApi::GetOshiraseInfo(Callback<Notices> callback, int32_t num,
                                               ErrorCallback errorCallback) {
  auto result = co_await WebApi::AskInDetail(VORN::IOshiraseService::GetOshirasesAsync, num);
  if (!result.IsSuccess()) co_return errorCallback();
  std::erase(result.Response, nullptr);
  if (callback) callback(result.Response);
}

}
