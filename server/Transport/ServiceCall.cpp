#include "server/Transport/ServiceCall.h"

#include <openssl/crypto.h>

#include "base/Task.h"
#include "core/Wire/Buffers.h"

namespace server {

ServiceCall::ServiceCall(Shared& shared, grpc::GenericCallbackServerContext& context)
    : shared_(shared), context_(context), method_(context.method()), client_(context.peer()) {
  shared_.running.Enter();
  shared_.intake.Begin(context_);
  StartRead(&request_);
}

void ServiceCall::OnReadDone(bool ok) {
  wasSlow_ = shared_.intake.End(context_);
  if (!ok) return Finish(ToGrpc(Unreadable()));
  base::Pool::Post([this] { Answer(); });
}

void ServiceCall::Answer() {
  try {
    answer_ = Vorn::ToBuffer(AnswerOrThrow());
  } catch (...) {
    return Finish(ToGrpc(SortFailure(method_)));
  }
  StartWriteAndFinish(&answer_, {}, grpc::Status::OK);
}

std::string ServiceCall::AnswerOrThrow() {
  auto& answers = shared_.answers;
  auto request = Vorn::ToBytes(request_);
  if (method_ == "/Control/Order") {
    auto key = FindHeader(context_, "control-key");
    if (key.size() != answers.controlKey.size() ||
        CRYPTO_memcmp(key.data(), answers.controlKey.data(), key.size()) != 0) {
      throw Refusal(PermissionDenied, "Only the owner of this home gives orders");
    }
    auto obeyed = answers.obey(request);
    afterwards_ = std::move(obeyed.afterwards);
    return obeyed.answer;
  }
  auto admission = answers.gate.Admit(method_, FindHeader(context_, TokenHeader));
  answers.failures.Meet(method_);
  Caller caller{admission.userId, FindHeader(context_, "x-application_version"), admission.sessionMark};
  auto answer =
      answers.services.Answer(method_, caller, Vorn::MessageCipher::Decipher(admission.keys, request));
  answers.failures.Meet(method_ + "/reply");
  return Vorn::MessageCipher::Encipher(admission.keys, answer);
}

void ServiceCall::OnDone() {
  auto& running = shared_.running;
  if (!wasSlow_) shared_.resets.Count(context_, client_);
  if (afterwards_) afterwards_();
  delete this;
  running.Leave();
}

}
