#pragma once

#include <condition_variable>
#include <mutex>
#include <vector>

#include "core/Wire/HubClient.h"
#include "tests/base/Patience.h"

// A player on a hub, who notes every push that somebody thought worth a line.
template <class Contract> struct HubPlayer {
  std::shared_ptr<Vorn::Connection> connection;
  std::shared_ptr<Vorn::HubReceiver> receiver = std::make_shared<Vorn::HubReceiver>();
  std::shared_ptr<Vorn::HubClient<Contract>> hub;

  explicit HubPlayer(std::shared_ptr<Vorn::Connection> player) : connection(std::move(player)) {}
  ~HubPlayer() { Disconnect(); }

  void Connect() {
    hub = Vorn::HubClient<Contract>::ConnectAsync(*connection, receiver, [](auto job) { job(); }).Result();
  }
  void Disconnect() {
    if (hub) hub->DisposeAsync().Wait();
    hub = nullptr;
  }
  // The answer, or a failure of the test.
  template <class Row, class... Arguments> auto Ask(const Row& method, const Arguments&... arguments) {
    return hub->Call(method, arguments...).Result();
  }
  template <class Row, class... Arguments> bool Refuses(const Row& method, const Arguments&... arguments) {
    try {
      hub->Call(method, arguments...).Result();
      return false;
    } catch (const Vorn::RpcError&) {
      return true;
    }
  }

  void Note(std::string line) {
    std::lock_guard lock(mutex_);
    lines_.push_back(std::move(line));
    changed_.notify_all();
  }
  // What came since the last time, once there are so many.
  std::vector<std::string> Heard(size_t count) {
    std::unique_lock lock(mutex_);
    for (Patience patience; lines_.size() < count && !patience.IsOver();) {
      changed_.wait_for(lock, std::chrono::milliseconds(4));
    }
    return std::exchange(lines_, {});
  }

private:
  std::mutex mutex_;
  std::condition_variable changed_;
  std::vector<std::string> lines_;
};
