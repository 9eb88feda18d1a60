/*
 * One thread accepts connections on a loopback port and gives each a thread of its own, which
 * reads whole requests and passes them to the callback until that returns false, the client leaves
 * or the server ends. Waiting for input goes through Await, which looks at isOver_ between short
 * polls, so the destructor can join the threads. The callback may run on several threads at once,
 * so whatever it shares needs its own guard.
 */
#pragma once

// An HTTP server that answers with the very bytes that a test gives it, at the moment it says.

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <functional>
#include <list>
#include <mutex>
#include <string>
#include <thread>

class TestServer {
public:
  // Answers one request, given with its body, through the socket. False closes the connection.
  using Answer = std::function<bool(int socket, const std::string& request)>;

  explicit TestServer(Answer answer) : answer_(std::move(answer)) {
    listener_ = ::socket(AF_INET, SOCK_STREAM, 0);
    // The port stays zero, so the system picks a free one, and getsockname reads it back for the
    // URL.
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    ::bind(listener_, reinterpret_cast<sockaddr*>(&address), size);
    ::listen(listener_, 64);
    ::getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
    url_ = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
    thread_ = std::thread([this] { Accept(); });
  }
  ~TestServer() {
    // The accepting thread is joined first, because it alone adds to connections_; after that the
    // list can be walked. A callback still running is waited for, not interrupted.
    isOver_ = true;
    thread_.join();
    for (auto& thread : connections_) thread.join();
    ::close(listener_);
  }

  const std::string& Url() const { return url_; }
  // Counts connections, not requests: several requests over one kept-open connection count once.
  int Connections() const { return accepted_; }

  static bool Send(int socket, std::string_view text) {
    while (!text.empty()) {
      // send may take only part of the text, hence the loop. MSG_NOSIGNAL turns a closed peer into
      // an error result instead of a signal that ends the process.
      auto done = ::send(socket, text.data(), text.size(), MSG_NOSIGNAL);
      if (done <= 0) return false;
      text.remove_prefix(std::size_t(done));
    }
    return true;
  }
  static std::string Ok(std::string_view body) {
    return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" +
           std::string(body);
  }

private:
  // Whether there is something to read before the server ends.
  bool Await(int socket) const {
    while (!isOver_) {
      // The 20 ms limit bounds how late the end is noticed. A hang-up also counts as ready, and
      // recv then reports it.
      pollfd waiting{socket, POLLIN, 0};
      if (::poll(&waiting, 1, 20) > 0) return true;
    }
    return false;
  }
  void Accept() {
    while (Await(listener_)) {
      int socket = ::accept(listener_, nullptr, nullptr);
      ++accepted_;
      connections_.emplace_back([this, socket] {
        std::string request;
        while (ReadRequest(socket, request) && answer_(socket, request)) request.clear();
        ::close(socket);
      });
    }
  }
  bool ReadRequest(int socket, std::string& request) const {
    char buffer[4096];
    while (Await(socket)) {
      auto count = ::recv(socket, buffer, sizeof buffer, 0);
      if (count <= 0) return false;
      request.append(buffer, std::size_t(count));
      auto head = request.find("\r\n\r\n");
      if (head == request.npos) continue;
      auto length = request.find("Content-Length: ");
      // A missing header gives npos, which is never below head, so the body length is 0. With head
      // at 40 and a length of 5, the request is complete at 40 + 4 + 5 = 49 bytes.
      std::size_t body = length < head ? std::stoul(request.substr(length + 16)) : 0;
      bool isChunked = request.find("chunked") < head;
      if (isChunked ? request.ends_with("0\r\n\r\n") : request.size() >= head + 4 + body) return true;
    }
    return false;
  }

  Answer answer_;
  int listener_;
  std::string url_;
  std::atomic<bool> isOver_ = false;
  std::atomic<int> accepted_ = 0;
  std::list<std::thread> connections_;
  std::thread thread_;
};
