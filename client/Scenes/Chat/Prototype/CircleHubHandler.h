#pragma once

// The owner of the first prototype's hub. The game's server has no such hub, so whoever uses the handler
// supplies the function that connects. Each routine waits a frame, makes its call and ends with it, also when
// the call fails.

#include <functional>
#include <memory>

#include "core/Shared/Hubs/PrototypeHubs.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class CircleHubHandler : public VORN::Hubs::ICircleHubReceiver {
public:
  using KeepsRoutines = void;
  using Hub = std::shared_ptr<VORN::Hubs::ICircleHub>;
  // Runs on a worker. Pushes must reach the receiver on the main thread.
  using Connect = std::function<Hub(const std::vector<uint8_t>& accessToken, ICircleHubReceiver& receiver)>;

  // The one that ChatController uses.
  static inline std::shared_ptr<CircleHubHandler> instance;

  explicit CircleHubHandler(Connect connect) : connect_(std::move(connect)) {}

  std::function<void(const VORN::Hubs::ChatMessageInfo&)> getMessage;
  std::function<void(const VORN::Hubs::Member&)> joinMessage, leaveMessage;
  // None until Create has ended.
  Hub circleHub;
  VORN::Hubs::ChatMessageList chatMessageList;

  void OnJoin(VORN::Hubs::Member member) override;
  void OnLeave(VORN::Hubs::Member member) override;
  void OnMessageReceived(VORN::Hubs::ChatMessageInfo messageInfo) override;
  void OnError(int32_t statusCode, base::Text message) override;
  void OnInvited(base::Text, base::Text, base::Text, VORN::Hubs::Member) override {}

  engine::Routine<> Create(std::vector<uint8_t> accessToken);
  engine::Routine<> Join(int32_t id);
  engine::Routine<> SendText(base::Text text, std::function<void()> OnFinish);
  engine::Routine<> SendStamp(int64_t id);
  engine::Routine<> SendSystemMessage(base::Text text);
  // Into chatMessageList.
  engine::Routine<> MessageLogs(int32_t count);
  base::Task<> DisposeAsync() { return circleHub->DisposeAsync(); }

private:
  Connect connect_;
};

}
