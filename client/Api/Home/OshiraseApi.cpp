#include "client/Api/Home/OshiraseApi.h"

#include "client/Net/WebApi.h"

namespace Vorn {

auto OshiraseApi::GetOshiraseInfo(int32_t num) -> Asking<Notices> {
  auto notices = co_await WebApi::Ask(VORN::IOshiraseService::GetOshirasesAsync, num);
  if (notices) std::erase(*notices, nullptr);
  co_return notices;
}

}
