#pragma once

#include "server/Transport/Call.h"

namespace server {

// One request with one answer. It reads, lets a worker answer, writes, and deletes itself.
class ServiceCall final : public grpc::ServerGenericBidiReactor {
public:
  ServiceCall(Shared& shared, const grpc::GenericCallbackServerContext& context);

private:
  void OnReadDone(bool ok) override;
  void OnDone() override;
  void Answer();
  std::string AnswerOrThrow();

  Shared& shared_;
  const grpc::GenericCallbackServerContext& context_;
  const std::string method_;
  grpc::ByteBuffer request_, answer_;
  std::function<void()> afterwards_;
};

}
