#include "client/Net/HubOwner.h"

#include "base/Log.h"
#include "client/Net/WebApi.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "core/Tools/InchikiDispatcher.h"

namespace Vorn {

namespace {

// A connection on its way. Once nobody waits for it any more it is unwanted, and ends as soon as it stands.
struct Coming {
  base::Task<std::shared_ptr<HubConnection>> task;
  int& count;

  Coming(base::Task<std::shared_ptr<HubConnection>> task, int& count) : task(std::move(task)), count(count) {
    ++count;
  }
  Coming(const Coming&) = delete;
  ~Coming() {
    --count;
    if (task.IsEmpty()) return;
    task.Then([task = task] {
      if (!task.Error()) task.Result()->DisposeAsync();
    });
  }
  std::shared_ptr<HubConnection> Take() { return std::exchange(task, {}).Result(); }
};

}

base::Task<> HubOwner::WaitForDisconnect() const {
  if (hub_) return hub_->WaitForDisconnect();
  base::Promise<> ended;
  ended.Set();
  return ended.GetTask();
}

std::shared_ptr<HubConnection> HubOwner::GiveUp() {
  isGivenUp_ = true;
  return hub_;
}

base::Task<> HubOwner::DisposeAsync() {
  GiveUp();
  return Drop();
}

engine::Routine<std::exception_ptr> HubOwner::Establish() {
  auto connection = WebApi::Current();
  if (!connection) co_return std::make_exception_ptr(HubDisposed());
  Coming coming(Open(*connection), connecting_);
  co_await engine::Until([task = coming.task] { return task.IsDone(); });
  if (auto error = coming.task.Error()) co_return error;
  // The player has logged out meanwhile.
  if (connection != WebApi::Current()) co_return std::make_exception_ptr(HubDisposed());
  // A screen and the watcher may connect at the same time. The first stays: two would hear everything twice.
  if (!hub_ || hub_->IsDisposed()) hub_ = coming.Take();
  isGivenUp_ = false;
  co_return nullptr;
}

engine::Routine<bool> HubOwner::ReConnect() { co_return !co_await Establish(); }

engine::Routine<bool> HubOwner::Connect(base::Text title, std::function<void()> onClose) {
  if (hub_) co_await DisposeAsync();
  auto error = co_await Establish();
  if (!error) co_return true;
  base::Text text;
  try {
    std::rethrow_exception(error);
  } catch (const RpcError& refusal) {
    base::Log::CurrentException("connecting a hub");
    text = FailureText(&refusal.Status);
  } catch (...) {
    text = FailureText(nullptr);
  }
  if (auto dialogs = DialogManager::Instance()) {
    dialogs->OpenMessage(title, text, [onClose](Dialog&) {
      if (onClose) onClose();
    });
  }
  co_return false;
}

base::Text HubOwner::FailureText(const RpcStatus*) const { return "通信に失敗しました。"; }

PostJob HubOwner::Post() const {
  return [held = held_](std::function<void()> push) {
    ツール::InchikiDispatcher::Invoke([held, push = std::move(push)] {
      if (*held) return (*held)->push_back(push);
      push();
    });
  };
}

void HubOwner::ReleasePushes() {
  auto pushes = std::exchange(*held_, std::nullopt);
  if (!pushes) return;
  for (auto& push : *pushes) push();
}

}
