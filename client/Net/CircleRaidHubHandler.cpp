#include "client/Net/CircleRaidHubHandler.h"

#include "base/Format.h"

namespace Vorn {

CircleRaidHubHandler::CircleRaidHubHandler() {
  receiver_->On(VORN::ICircleRaidHubReceiver::OnUpdateInfo, [this](int64_t circleId, auto&& info) {
    if (OnUpdateInfoDelgaty) OnUpdateInfoDelgaty(circleId, info);
  });
}

engine::Routine<bool> CircleRaidHubHandler::Create() {
  co_await engine::NextFrame();
  co_return co_await Connect("CircleRaidHub", nullptr);
}

engine::Routine<bool> CircleRaidHubHandler::Rejoin() {
  return Succeeds(Call(VORN::ICircleRaidHub::JoinAsync));
}

base::Text CircleRaidHubHandler::FailureText(const RpcStatus* status) const {
  constexpr const char* text = "TODO 接続に失敗しました。";
  return status ? base::Format("{0}\nStatusCode:{1}", text, status->Code) : text;
}

}
