#pragma once

#include "server/Transport/Call.h"

namespace server {

// One request with one answer. It reads, lets a worker answer, writes, and deletes itself.
class ServiceCall final : public grpc::ServerGenericBidiReactor {
public:
  ServiceCall(Shared& shared, grpc::GenericCallbackServerContext& context);

private:
  void OnReadDone(bool ok) override;
  void OnDone() override;
  void Answer();
  std::string AnswerOrThrow();

  Shared& shared_;
  grpc::GenericCallbackServerContext& context_;
  const std::string method_, client_;
  grpc::ByteBuffer request_, answer_;
  // The server has cancelled it, not the client.
  bool wasSlow_ = false;
  std::function<void()> afterwards_;
};

}
