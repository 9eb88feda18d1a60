#pragma once

// Where the local server of a home can be found. The server writes this small file when it begins to listen,
// and the players of that home, or of another one that names it by VORN_SERVER, read it. It also holds the
// key by which play and tests give the server orders, so only the owner of the home may read it.

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>

#include "core/Wire/Channel.h"

namespace Vorn {

struct ServerAddress {
  std::string Host;
  int32_t Port = 0;
  // Of the content server.
  int32_t ContentPort = 0;
  int32_t ProcessId = 0;
  std::string ControlKey;
  // The server's own certificate, the one root that its players trust.
  std::string Certificate;

  // In the home that VORN_SERVER names, else in this one.
  static std::filesystem::path File();
  // Nothing when there is no such file, or it is none.
  static std::optional<ServerAddress> Read(const std::filesystem::path& file = File());
  void Write(const std::filesystem::path& file) const;
  // Whether that process is a server. One that has ended may still be listed until its parent looks, and its
  // number may be another program's by then.
  bool IsRunning() const;
};

// Gives the server an order: "speed 10", "cut Master.wav 2", "fail IGachaService/RollGachaAsync 100 \"…\" 2",
// "stop". Returns its answer; throws RpcError when it refuses or is not there.
std::string OrderServer(const ServerAddress& server, const std::string& order);

}
