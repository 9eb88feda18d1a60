#pragma once

// One request over the shared client: sent by a worker thread, repeated while its answer is rejected, and
// received in pieces into memory or into a stream.
//
//   auto http = std::make_shared<QueltoHttp>(url);
//   http->OnProgress(…).OnComplete([](auto& event) { use(event.Sender.Content); }).OnError(…);
//   http->Get();
//
// Handlers are called on worker threads, one after the other; what touches the screen goes through the
// InchikiDispatcher. A run keeps its request alive, so nobody needs to hold it. Every run ends in ﾃﾞｽ蔵.
//
//   success                       PrepareSend, HeaderRecieved, PrepareRecieve, Progress…, Complete
//   a failure, or a bad status    PrepareSend, what was reached, Error
//   Cancel set by a handler       what was reached; no Error. In Progress it means: enough, complete it so

#include <memory>
#include <mutex>
#include <optional>

#include "base/Any.h"
#include "base/Dictionary.h"
#include "base/Enum.h"
#include "base/Task.h"
#include "core/Tools/Handlers.h"
#include "core/Tools/Http/QueltoContent.h"

namespace ツール {

ENUM(QueltoHttpError, None, Unknown, Timeout, Aborted, SendFailed, RecieveFailed, ServerError,
     MaxRetriesExceeded)

class QueltoHttpWait;

class QueltoHttp : public std::enable_shared_from_this<QueltoHttp> {
public:
  MEMBER_ENUM(HttpMethod, Get, Delete, Head, Options, Post, Put, Trace)
  MEMBER_ENUM_OF(RequestState, uint32_t, None = 0, Sending = 2, Progress = 4, Retry = 8,
                 Complete = 0x40000000, Failed = 0x80000000, Aborted = 0x80000010)

  struct EventObzekt {
    QueltoHttp& Sender;
    // Set by a handler that wants the request to stop.
    bool Cancel = false;
  };
  struct ValidateResponseDatum {
    int32_t State;
    base::Text ContentType;
  };
  struct AuthenticationHeader {
    std::string Scheme, Parameter;
  };

  using StatusDelegaty = std::function<void(EventObzekt& obzekt, int32_t code)>;
  using ValidateResponseDelegaty =
      std::function<bool(EventObzekt& obzekt, const ValidateResponseDatum& datum)>;
  using PrepareSendDelegaty = std::function<void(EventObzekt& obzekt)>;
  using PrepareRecieveDelegaty = std::function<void(EventObzekt& obzekt)>;
  // The bytes of this piece, of all so far, and the announced length (−1 when there is none).
  using ProgressDelegaty =
      std::function<void(EventObzekt& obzekt, int64_t current, int64_t recieved, int64_t total)>;
  using ErrorDelegaty =
      std::function<void(EventObzekt& obzekt, QueltoHttpError error, const std::string& massage)>;
  using CompleteDelegaty = std::function<void(EventObzekt& obzekt)>;
  using ProcessCompleteDelegaty = std::function<void(EventObzekt& obzekt)>;

  // What new requests begin with: how often one start sends at most, and the milliseconds after a rejected
  // answer.
  static inline std::atomic<int32_t> AutoRetryCountDefault = 10;
  static inline std::atomic<int32_t> RetryIntervalDefault = 1000;

  // Makes the shared client, with the time-out that WebRequestDictator has then. Once; the first request does
  // it otherwise.
  static void Rubynize() { Client(); }
  static HttpClient& Client();

  // Throws std::invalid_argument for what is no absolute address.
  explicit QueltoHttp(const std::string& url = "", HttpMethod method = HttpMethod::Get);
  ~QueltoHttp();
  QueltoHttp(const QueltoHttp&) = delete;

  QueltoHttp& OnHeaderRecieved(StatusDelegaty handler) {
    return HeaderRecieved.Add(std::move(handler)), *this;
  }
  // Decides which answers are accepted; without one those from 200 to 299 are.
  QueltoHttp& OnValidateResponse(ValidateResponseDelegaty handler) {
    return ValidateResponse.Add(std::move(handler)), *this;
  }
  QueltoHttp& OnPrepareSend(PrepareSendDelegaty handler) {
    return PrepareSend.Add(std::move(handler)), *this;
  }
  QueltoHttp& OnPrepareRecieve(PrepareRecieveDelegaty handler) {
    return PrepareRecieve.Add(std::move(handler)), *this;
  }
  QueltoHttp& OnProgress(ProgressDelegaty handler) { return Progress.Add(std::move(handler)), *this; }
  QueltoHttp& OnError(ErrorDelegaty handler) { return Error.Add(std::move(handler)), *this; }
  QueltoHttp& OnComplete(CompleteDelegaty handler) { return Complete.Add(std::move(handler)), *this; }
  QueltoHttp& Onﾃﾞｽ蔵(ProcessCompleteDelegaty handler) { return ﾃﾞｽ蔵.Add(std::move(handler)), *this; }

  // These return as soon as a worker has the request. They throw while a run is under way, and for a method
  // that doesn't exist. After a run the request may be started again.
  void Request(HttpMethod method) { Start(method, std::nullopt); }
  void Request() { Request(Method); }
  void Get() { Request(HttpMethod::Get); }
  void Post() { Request(HttpMethod::Post); }
  QueltoHttpWait Request_Routine();
  // The task ends after ﾃﾞｽ蔵, whatever became of the request; it fails where the others throw. A run with a
  // cancellation of the caller's own is out of Abort's reach.
  base::Task<> RequestAsync(HttpMethod method, std::optional<base::Cancellation> token = std::nullopt);
  base::Task<> RequestAsync(std::optional<base::Cancellation> token = std::nullopt) {
    return RequestAsync(Method, std::move(token));
  }

  // Until the run under way has ended.
  void Wait() const;
  void Abort() const;
  // What Abort cancels; none without a run.
  std::optional<base::Cancellation> Source() const;
  // Whether the last start has run to its end, whatever State says since.
  bool HasEnded() const;

  RequestState State() const;
  bool Completed() const;
  bool IsError() const;
  QueltoHttpError LastError() const;
  void SetLastError(QueltoHttpError error);
  int64_t RecievedSize() const;

  // The first value that a header gets stays.
  void SetRequestHeader(const base::Text& key, const base::Text& value) { RequestHeaders.Add(key, value); }
  // All values of that header, a line each; absent without one.
  base::Text GetResponseHeader(const base::Text& header) const;
  base::Text ContentAsString() const;

  // Content stays.
  void Reset();
  // Lets go of body and content. During a run, this and Dispose take effect at its end.
  void Cleanup();
  void Dispose();

  Handlers<void(EventObzekt&, int32_t)> HeaderRecieved;
  Handlers<bool(EventObzekt&, const ValidateResponseDatum&)> ValidateResponse;
  Handlers<void(EventObzekt&)> PrepareSend, PrepareRecieve;
  Handlers<void(EventObzekt&, int64_t, int64_t, int64_t)> Progress;
  Handlers<void(EventObzekt&, QueltoHttpError, const std::string&)> Error;
  Handlers<void(EventObzekt&)> Complete, ﾃﾞｽ蔵;

  std::string Uri;
  HttpMethod Method;
  // A key's value may have several lines: each is sent as a value of its own.
  base::Dictionary<base::Text, base::Text> RequestHeaders;
  std::optional<AuthenticationHeader> Authorization;
  std::shared_ptr<IQueloContent> RequestBody;
  int32_t AutoRetryCount = AutoRetryCountDefault;
  int32_t RetryInterval = RetryIntervalDefault;
  int32_t RecieveBufferSize = 8192;
  // When set, the body of a good answer goes here instead of into Content, and the stream is disposed.
  std::shared_ptr<base::Stream> OutputStream;
  bool AutoCleanup = false;
  // The caller's own.
  base::Any StateDatum;
  bool VeraVera = false;

  // Of the accepted answer.
  int32_t StatusCode = 0;
  std::vector<HttpHeader> ResponseHeaders;
  int64_t ContentLength = 0;
  base::Text ContentType;
  base::List<uint8_t> Content;

private:
  struct Run;
  using Keep = std::function<void(std::span<const uint8_t> piece)>;

  base::Task<> Start(HttpMethod method, std::optional<base::Cancellation> token);
  // On the worker, from the outside in.
  void Work(const Run& run);
  void Finish(const Run& run);
  void ExecuteRequest(const Run& run);
  void Exchange(const Run& run);
  std::unique_ptr<HttpResponse> SendAsyncInternal(const Run& run);
  HttpMessage AssembleRequest(const Run& run) const;
  bool CheckResponse(const HttpResponse& response);
  void Recieve(HttpResponse& response);
  void RecieveSized(HttpResponse& response);
  void RecieveStreaming(HttpResponse& response);
  // Tells of each piece once it is kept. False when a handler has had enough before the end.
  bool RecievePieces(HttpResponse& response, const Keep& keep);
  int64_t AnnouncedLength() const;
  void CloseOutput();

  void SetState(RequestState state);
  void ResetLocked();
  void CleanupNow(std::unique_lock<std::mutex>& lock);

  mutable std::mutex mutex_;
  RequestState innerState_ = RequestState::None;
  QueltoHttpError lastError_ = QueltoHttpError::None;
  int64_t recievedSize_ = 0;
  std::optional<base::Cancellation> tokenSource_;
  // Of the last start. A clean-up leaves it, or Wait would return while that run still ends.
  std::shared_ptr<base::ManualResetEvent> resetEvent_;
  bool isRunning_ = false;
  bool hasEnded_ = false;
  bool cleansUp_ = false;
  // How much of Content came from the server; the array may be longer.
  int64_t contentSize_ = 0;
};

class QueltoHttpException : public std::runtime_error {
public:
  // By default the request's last error, and its name.
  explicit QueltoHttpException(QueltoHttp& sender) : QueltoHttpException(sender, sender.LastError()) {}
  QueltoHttpException(QueltoHttp& sender, const std::string& message)
      : QueltoHttpException(sender, sender.LastError(), message) {}
  QueltoHttpException(QueltoHttp& sender, QueltoHttpError error)
      : QueltoHttpException(sender, error, base::EnumText(error)) {}
  QueltoHttpException(QueltoHttp& sender, QueltoHttpError error, const std::string& message)
      : std::runtime_error(message), Error(error), Sender(sender.shared_from_this()) {}

  const QueltoHttpError Error;
  const std::shared_ptr<QueltoHttp> Sender;
};

// Asked once a frame by a routine that waits for a request.
class QueltoHttpWait {
public:
  explicit QueltoHttpWait(std::shared_ptr<QueltoHttp> http) : mak_(std::move(http)) {}
  bool KeepWaiting() const { return !mak_->HasEnded(); }

private:
  std::shared_ptr<QueltoHttp> mak_;
};

}
