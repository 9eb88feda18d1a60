/*
 * Connects to the circle hub and makes its calls from routines, so that the blocking wait happens
 * on a worker and not in the routine. Finished runs the work and hands back its task; CallOn adds
 * the check for a hub and is what every call after Create goes through. Pushed events take the
 * other way, through the receiver methods to whichever callbacks are set.
 */
#include "client/Scenes/Chat/Prototype/CircleHubHandler.h"

#include "base/Format.h"
#include "base/Log.h"

namespace Vorn {

namespace {

// Runs `work` on a worker in the next frame. Ends with its task, failed or not.
template <class Work> auto Finished(Work work) -> engine::Routine<decltype(base::Run(work))> {
  co_await engine::NextFrame();
  auto task = base::Run(work);
  co_await engine::Until([task] { return task.IsDone(); });
  // The task itself is returned, not its result, so a caller can look at Error() before it asks
  // for a value.
  co_return task;
}

template <class Call> auto CallOn(CircleHubHandler::Hub hub, Call call) {
  // The hub is captured by value: the shared pointer keeps it alive while the worker uses it, even
  // if circleHub is replaced meanwhile.
  return Finished([hub, call] {
    // Thrown inside the work, so a missing hub ends as a failed task like any other failed call.
    if (!hub) throw std::runtime_error("The circle hub is not connected");
    return call(*hub).Result();
  });
}

}

void CircleHubHandler::OnJoin(VORN::Hubs::Member member) {
  if (joinMessage) joinMessage(member);
}

void CircleHubHandler::OnLeave(VORN::Hubs::Member member) {
  if (leaveMessage) leaveMessage(member);
}

void CircleHubHandler::OnMessageReceived(VORN::Hubs::ChatMessageInfo messageInfo) {
  if (getMessage) getMessage(messageInfo);
}

void CircleHubHandler::OnError(int32_t statusCode, base::Text message) {
  base::Log::Error(base::Format("code:{0} message:{1}", statusCode, message));
}

engine::Routine<> CircleHubHandler::Create(std::vector<uint8_t> accessToken) {
  auto task = co_await Finished([this, accessToken] { return connect_(accessToken, *this); });
  // After a failure circleHub keeps what it had, which is none on the first attempt.
  if (!task.Error()) circleHub = task.Result();
}

engine::Routine<> CircleHubHandler::Join(int32_t id) {
  co_await CallOn(circleHub, [id](auto& hub) { return hub.JoinAsync(id); });
}

engine::Routine<> CircleHubHandler::SendText(base::Text text, std::function<void()> OnFinish) {
  co_await CallOn(circleHub, [text](auto& hub) { return hub.SendTextMessageAsync(text); });
  // Called whether or not the message was sent; the task's error is not passed on.
  if (OnFinish) OnFinish();
}

engine::Routine<> CircleHubHandler::SendStamp(int64_t id) {
  co_await CallOn(circleHub, [id](auto& hub) { return hub.SendStampMessageAsync(int32_t(id)); });
}

engine::Routine<> CircleHubHandler::SendSystemMessage(base::Text text) {
  co_await CallOn(circleHub, [text](auto& hub) { return hub.SendSystemMessageAsync(text); });
}

engine::Routine<> CircleHubHandler::MessageLogs(int32_t count) {
  auto task = co_await CallOn(circleHub, [count](auto& hub) { return hub.GetMessageLogsAsync(count); });
  // A failed request leaves the list fetched before.
  if (!task.Error()) chatMessageList = task.Result();
}

}
