#include "core/Wire/ServerAddress.h"

#include <cstdlib>
#include <sstream>
#include <system_error>

#include <fmt/format.h>

#include "base/Home.h"

namespace Vorn {

std::filesystem::path ServerAddress::File() {
  const char* other = std::getenv("VORN_SERVER");
  return (other && *other ? std::filesystem::path(other) : base::Home::Path()) / "server.address";
}

std::optional<ServerAddress> ServerAddress::Read(const std::filesystem::path& file) {
  std::string text;
  try {
    text = base::ReadFile(file);
  } catch (const std::system_error&) {
    return std::nullopt;
  }
  ServerAddress address;
  std::istringstream lines(text);
  auto read = [&](const char* name, auto& value) {
    std::string found;
    return lines >> found >> value && found == name;
  };
  if (!read("host", address.Host) || !read("port", address.Port) || !read("content", address.ContentPort) ||
      !read("process", address.ProcessId) || !read("control", address.ControlKey)) {
    return std::nullopt;
  }
  lines.ignore();
  address.Certificate.assign(std::istreambuf_iterator<char>(lines), {});
  return address;
}

void ServerAddress::Write(const std::filesystem::path& file) const {
  base::ReplaceFile(file,
                    fmt::format("host {}\nport {}\ncontent {}\nprocess {}\ncontrol {}\n{}", Host, Port,
                                ContentPort, ProcessId, ControlKey, Certificate),
                    true);
}

bool ServerAddress::IsRunning() const {
  std::error_code error;
  auto program = std::filesystem::read_symlink(fmt::format("/proc/{}/exe", ProcessId), error);
  return program.filename().string().starts_with("vorn-server");
}

std::string OrderServer(const ServerAddress& server, const std::string& order) {
  Channel channel(server.Host, server.Port, ChannelCredentials::Tls(server.Certificate));
  base::Promise<Channel::Reply> promise;
  channel.Call("/Control/Order", {.Headers = {{"control-key", server.ControlKey}}}, order,
               [promise](Channel::Reply reply) { promise.Set(std::move(reply)); });
  auto reply = promise.GetTask().Result();
  if (reply.status.Code != 0) throw RpcError(reply.status);
  return reply.body;
}

}
