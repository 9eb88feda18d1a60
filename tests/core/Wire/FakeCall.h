#pragma once

#include "core/Wire/Channel.h"
#include "core/Wire/MessageCipher.h"

// The server's end of a hub connection, played by the test: it sees the frames in the clear and sends what it
// likes.
struct FakeCall : Vorn::DuplexCall {
  const Vorn::KeyPair keys{std::string(32, 'k'), std::string(16, 'v')};
  Events events;
  std::vector<std::string> frames;

  void Start(Events started) override {
    events = std::move(started);
    events.opened({});
  }
  void Write(std::string message, std::function<void(bool)> written) override {
    frames.push_back(Vorn::MessageCipher::Decipher(keys, message));
    if (written) written(true);
  }
  void Close() override { End({1, "closed"}); }

  void Send(std::string_view frame) { events.message(Vorn::MessageCipher::Encipher(keys, frame)); }
  void End(const Vorn::RpcStatus& status) {
    if (auto ended = std::exchange(events, {}).ended) ended(status);
  }
};
