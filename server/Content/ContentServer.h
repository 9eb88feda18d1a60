#pragma once

// Hands out the files that the packer has published, over HTTP on a free port of the loopback address.
// Clients check what they get by its hash, so the files travel in the clear.

#include <cstdint>
#include <filesystem>
#include <map>
#include <mutex>
#include <optional>
#include <string>

struct MHD_Connection;
struct MHD_Daemon;

namespace server {

class ContentServer {
public:
  // Everything in `folder` and below, as it is at the moment of asking. Takes `port` if it is free, else
  // another.
  ContentServer(std::filesystem::path folder, int32_t port);
  ~ContentServer();
  ContentServer(const ContentServer&) = delete;

  int32_t Port() const { return port_; }
  std::string Address() const { return "http://127.0.0.1:" + std::to_string(port_); }
  // The next `times` answers with a file whose path ends so break off in the middle, or have a wrong byte
  // there.
  void Cut(const std::string& ending, int32_t times) { Order(cuts_, ending, times); }
  void Alter(const std::string& ending, int32_t times) { Order(alterations_, ending, times); }

private:
  // How many times more, by ending.
  using Orders = std::map<std::string, int32_t>;

  int Answer(MHD_Connection* connection, std::string_view url, std::string_view method);
  // Nothing for an address that leads out of the folder.
  std::optional<std::filesystem::path> Find(std::string_view url) const;
  void Order(Orders& orders, const std::string& ending, int32_t times);
  bool Take(Orders& orders, std::string_view url);

  const std::filesystem::path folder_;
  std::mutex mutex_;
  Orders cuts_, alterations_;
  MHD_Daemon* daemon_ = nullptr;
  int32_t port_ = 0;
};

}
