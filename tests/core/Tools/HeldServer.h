#pragma once

// Publishes a folder. Of each file the first half comes at once, the second when the test lets it go.

#include <condition_variable>
#include <filesystem>
#include <set>

#include "base/Home.h"
#include "tests/core/Tools/TestServer.h"

class HeldServer {
public:
  explicit HeldServer(std::filesystem::path folder) : folder_(std::move(folder)) {}
  ~HeldServer() { ReleaseAll(); }

  const std::string& Url() const { return server_.Url(); }
  // The files whose second half is being waited for.
  std::set<std::string> Held() const {
    std::lock_guard lock(mutex_);
    return held_;
  }
  // Also when it is asked for later.
  void Release(const std::string& path) {
    std::lock_guard lock(mutex_);
    released_.insert(path);
    held_.erase(path);
    changed_.notify_all();
  }
  void ReleaseAll() {
    std::lock_guard lock(mutex_);
    isOpen_ = true;
    held_.clear();
    changed_.notify_all();
  }

private:
  bool Answer(int socket, const std::string& request) {
    auto begin = request.find('/') + 1;
    auto path = request.substr(begin, request.find(' ', begin) - begin);
    auto body = base::ReadFile(folder_ / path);
    auto answer = TestServer::Ok(body);
    auto middle = answer.size() - body.size() / 2;
    TestServer::Send(socket, answer.substr(0, middle));
    {
      std::unique_lock lock(mutex_);
      auto isFree = [&] { return isOpen_ || released_.contains(path); };
      if (!isFree()) held_.insert(path);
      changed_.wait(lock, isFree);
    }
    return TestServer::Send(socket, answer.substr(middle));
  }

  const std::filesystem::path folder_;
  mutable std::mutex mutex_;
  std::condition_variable changed_;
  std::set<std::string> held_, released_;
  bool isOpen_ = false;
  TestServer server_{[this](int socket, const std::string& request) { return Answer(socket, request); }};
};
