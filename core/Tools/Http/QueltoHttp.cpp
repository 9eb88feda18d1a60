#include "core/Tools/Http/QueltoHttp.h"

#include <algorithm>
#include <limits>

#include "base/Format.h"
#include "base/Log.h"
#include "base/Utf.h"
#include "core/Tools/Http/HttpStatus.h"
#include "core/Tools/Http/QueltoHttpBuffer.h"
#include "core/Tools/Http/QueltoHttpRequestPool.h"
#include "core/Tools/Http/WebRequestDictator.h"

namespace ツール {
namespace {

using Code = QueltoHttpError;

// Bodies in memory are counted in 32 bits.
constexpr int64_t LongestContent = std::numeric_limits<int32_t>::max();
// Room is made for this much on a server's word; a longer body gets more as it comes.
constexpr int64_t MostOnTrust = 128 << 20;

bool IsSuccess(int32_t status) { return status >= 200 && status <= 299; }

// A header that belongs to the body and is told with it.
bool IsContentHeader(std::string_view name) {
  return base::SameLetters(name.substr(0, 8), "Content-") || base::SameLetters(name, "Allow") ||
         base::SameLetters(name, "Expires") || base::SameLetters(name, "Last-Modified");
}

// Nothing that could end the line or the name.
bool IsHeader(std::string_view name, std::string_view value) {
  return !name.empty() && std::ranges::all_of(name, [](char c) { return c > ' ' && c < 0x7F && c != ':'; }) &&
         std::ranges::none_of(value, [](unsigned char c) { return (c < ' ' && c != '\t') || c == 0x7F; });
}

}

// All that a run needs of its own, so that whatever is called meanwhile can't take it away.
struct QueltoHttp::Run {
  std::shared_ptr<QueltoHttp> self;
  std::string method;
  base::Cancellation token;
  std::shared_ptr<base::ManualResetEvent> ended;
  base::Promise<> promise;
};

HttpClient& QueltoHttp::Client() {
  static auto& httpClienty = *new HttpClient(WebRequestDictator::CreateHttpClient());
  return httpClienty;
}

QueltoHttp::QueltoHttp(const std::string& url, HttpMethod method) : Uri(url), Method(method) {
  if (!url.empty()) HttpClient::CheckUrl(url);
  QueltoHttpRequestPool::ﾃﾞｽ蔵().Add(*this);
}
QueltoHttp::~QueltoHttp() { Dispose(); }

base::Task<> QueltoHttp::RequestAsync(HttpMethod method, std::optional<base::Cancellation> token) {
  try {
    return Start(method, std::move(token));
  } catch (...) {
    base::Promise<> promise;
    promise.Fail(std::current_exception());
    return promise.GetTask();
  }
}
QueltoHttpWait QueltoHttp::Request_Routine() {
  Request(Method);
  return QueltoHttpWait(shared_from_this());
}

base::Task<> QueltoHttp::Start(HttpMethod method, std::optional<base::Cancellation> token) {
  auto name = base::EnumName(method);
  Run run{shared_from_this(), base::ToUpper(name), {}, std::make_shared<base::ManualResetEvent>(), {}};
  {
    std::lock_guard lock(mutex_);
    if (isRunning_) throw std::runtime_error("HTTP通信中");
    if (name.empty()) throw std::runtime_error(base::Format("{0} => なにそれこわい", method));
    isRunning_ = true;
    hasEnded_ = false;
    lastError_ = Code::None;
    ResetLocked();
    resetEvent_ = run.ended;
    tokenSource_.reset();
    if (!token) tokenSource_ = run.token;
    Method = method;
  }
  if (token) run.token = *token;
  auto task = run.promise.GetTask();
  base::Pool::Post([run = std::move(run)] {
    run.self->Work(run);
    run.self->Finish(run);
  });
  return task;
}

void QueltoHttp::Work(const Run& run) {
  try {
    EventObzekt event{*this};
    PrepareSend(event);
    if (event.Cancel) return SetState(RequestState::Aborted);
    ExecuteRequest(run);
  } catch (...) {
    // A handler failed that nobody can be told about.
    base::Log::CurrentException("A handler of a request failed");
    SetState(RequestState::Failed);
  }
}

// Whoever learns that the run has ended may start the next one at once, so everything is put away first.
void QueltoHttp::Finish(const Run& run) {
  QueltoHttpRequestPool::ﾃﾞｽ蔵().Remove(*this);
  {
    std::unique_lock lock(mutex_);
    tokenSource_.reset();
    cleansUp_ = cleansUp_ || AutoCleanup;
    // One that is asked for meanwhile belongs to this run too, not to the next.
    while (std::exchange(cleansUp_, false)) CleanupNow(lock);
    isRunning_ = false;
    hasEnded_ = true;
  }
  run.ended->Set();
  try {
    EventObzekt event{*this};
    ﾃﾞｽ蔵(event);
    run.promise.Set();
  } catch (...) {
    base::Log::CurrentException("A handler of a request failed");
    run.promise.Fail(std::current_exception());
  }
}

void QueltoHttp::ExecuteRequest(const Run& run) {
  auto report = [&](Code error, const char* message, RequestState state) {
    EventObzekt event{*this};
    Error(event, error, message);
    SetState(state);
  };
  SetState(RequestState::Sending);
  try {
    Exchange(run);
  } catch (const QueltoHttpException& failure) {
    report(failure.Error, failure.what(), RequestState::Failed);
  } catch (const base::Cancelled& cancelled) {
    report(Code::Aborted, cancelled.what(), RequestState::Aborted);
  } catch (const std::exception& failure) {
    base::Log::CurrentException("A request failed");
    report(Code::Unknown, failure.what(), RequestState::Failed);
  }
}

void QueltoHttp::Exchange(const Run& run) {
  auto response = SendAsyncInternal(run);
  StatusCode = response->StatusCode;
  ResponseHeaders = response->Headers;
  EventObzekt event{*this};
  auto isCancelled = [&] {
    if (event.Cancel) SetLastError(Code::Aborted), SetState(RequestState::Failed);
    return event.Cancel;
  };
  HeaderRecieved(event, StatusCode);
  if (isCancelled()) return;

  if (IsSuccess(StatusCode)) {
    ContentLength = response->ContentLength();
    ContentType = GetResponseHeader("Content-Type");
    PrepareRecieve(event);
    if (isCancelled()) return;
    SetState(RequestState::Progress);
    try {
      Recieve(*response);
      CloseOutput();
    } catch (const std::exception& failure) {
      SetLastError(Code::RecieveFailed);
      throw QueltoHttpException(*this, failure.what());
    }
    SetState(RequestState::Complete);
    Complete(event);
    return;
  }

  // The text of an error is there to be read; it doesn't belong in the caller's stream.
  try {
    CloseOutput();
    Recieve(*response);
  } catch (const std::exception& failure) {
    base::Log::Error(base::Format("ForceRecieveAsync: {0}", failure.what()));
  }
  SetLastError(Code::ServerError);
  Error(event, Code::ServerError, base::EnumText(HttpStatus(StatusCode)));
  SetState(RequestState::Failed);
}

std::unique_ptr<HttpResponse> QueltoHttp::SendAsyncInternal(const Run& run) {
  for (int32_t k = 0; k < AutoRetryCount; ++k) {
    run.token.ThrowIfCancelled();
    auto fail = [&](Code error, const char* reason) {
      base::Log::Error(base::Format("SendAsyncInternal {0}", reason));
      SetLastError(error);
      return QueltoHttpException(*this, reason);
    };
    auto message = AssembleRequest(run);
    std::unique_ptr<HttpResponse> response;
    try {
      response = Client().Send(std::move(message), run.token);
    } catch (const base::Cancelled& cancelled) {
      throw fail(Code::Timeout, cancelled.what());
    } catch (const HttpTimeout& timeout) {
      throw fail(Code::Timeout, timeout.what());
    } catch (const std::exception& failure) {
      throw fail(Code::SendFailed, failure.what());
    }
    if (CheckResponse(*response)) return response;
    response = nullptr;
    SetState(RequestState::Retry);
    if (!run.token.Sleep(base::TimeSpan::FromMilliseconds(RetryInterval))) throw base::Cancelled();
  }
  SetLastError(Code::MaxRetriesExceeded);
  throw QueltoHttpException(*this);
}

bool QueltoHttp::CheckResponse(const HttpResponse& response) {
  if (ValidateResponse.Empty()) return IsSuccess(response.StatusCode);
  EventObzekt event{*this};
  auto* type = response.Find("Content-Type");
  return ValidateResponse(event, {response.StatusCode, type ? base::Text(type->Values.front()) : nullptr});
}

HttpMessage QueltoHttp::AssembleRequest(const Run& run) const {
  HttpMessage message{run.method, Uri, {}, nullptr};
  std::string mediaType;
  for (auto& [key, value] : RequestHeaders) {
    if (base::SameLetters(key, "Content-Type")) mediaType = base::Trim(value.substr(0, value.find(';')));
    if (IsContentHeader(key) || (Authorization && base::SameLetters(key, "Authorization"))) continue;
    for (auto& line : base::Split(value, "\n")) {
      auto text = base::Trim(line);
      if (!text.empty() && IsHeader(key, text)) message.Headers.emplace_back(key, text);
    }
  }
  if (Authorization) {
    message.Headers.emplace_back("Authorization", Authorization->Scheme + " " + Authorization->Parameter);
  }
  if (RequestBody && (message.Content = RequestBody->ToContent()) && !RequestBody->ContentType.IsNull())
    message.Content->ContentType = mediaType.empty() ? RequestBody->ContentType : base::Text(mediaType);
  return message;
}

void QueltoHttp::Recieve(HttpResponse& response) {
  if (OutputStream) {
    Content = base::List<uint8_t>::Empty();
    contentSize_ = 0;
    RecievePieces(response, [&](auto piece) { OutputStream->Write(piece); });
  } else if (ContentLength >= 0) {
    RecieveSized(response);
  } else {
    RecieveStreaming(response);
  }
}

// The array is as long as was announced, also when a handler has had enough before the end.
void QueltoHttp::RecieveSized(HttpResponse& response) {
  int64_t announced = AnnouncedLength();
  if (announced > LongestContent) throw std::length_error("The body is too long for the memory");
  Content = base::List<uint8_t>::Empty(std::size_t(std::min(announced, MostOnTrust)));
  contentSize_ = 0;
  RecievePieces(response, [&](auto piece) {
    auto count = int64_t(piece.size());
    if (contentSize_ + count <= announced) {
      Content.insert(Content.end(), piece.begin(), piece.end());
    } else {
      EnsureCapacity(Content, contentSize_, count);
      std::ranges::copy(piece, Content.begin() + contentSize_);
    }
    contentSize_ += count;
  });
  if (contentSize_ < announced) Content.resize(std::size_t(announced));
}

// Content changes only once all is there.
void QueltoHttp::RecieveStreaming(HttpResponse& response) {
  auto gathered = base::List<uint8_t>::Empty();
  bool isWhole = RecievePieces(response, [&](auto piece) {
    if (int64_t(gathered.size() + piece.size()) > LongestContent)
      throw std::length_error("The body is too long for the memory");
    gathered.insert(gathered.end(), piece.begin(), piece.end());
  });
  if (!isWhole) return;
  contentSize_ = int64_t(gathered.size());
  Content = std::move(gathered);
}

bool QueltoHttp::RecievePieces(HttpResponse& response, const Keep& keep) {
  EventObzekt event{*this};
  int64_t total = 0;
  while (true) {
    auto piece = response.Read(std::size_t(std::max(RecieveBufferSize, 1)));
    if (piece.empty()) break;
    keep(piece);
    total += int64_t(piece.size());
    {
      std::lock_guard lock(mutex_);
      recievedSize_ = total;
    }
    Progress(event, int64_t(piece.size()), total, ContentLength);
    if (event.Cancel) return false;
  }
  // The library notices a connection that breaks, but not a body in chunks that is shorter than its word.
  if (total < AnnouncedLength())
    throw HttpFailure(base::Format("The body ended after {0} of {1} bytes", total, ContentLength));
  return true;
}

// The answer to HEAD tells the length of a body that it doesn't bring.
int64_t QueltoHttp::AnnouncedLength() const { return Method == HttpMethod::Head ? 0 : ContentLength; }

void QueltoHttp::CloseOutput() {
  if (auto output = std::exchange(OutputStream, nullptr)) output->Dispose();
}

void QueltoHttp::Wait() const {
  std::unique_lock lock(mutex_);
  auto ended = resetEvent_;
  lock.unlock();
  if (ended) ended->Wait();
}
void QueltoHttp::Abort() const {
  if (auto source = Source()) source->Cancel();
}
std::optional<base::Cancellation> QueltoHttp::Source() const {
  std::lock_guard lock(mutex_);
  return tokenSource_;
}
bool QueltoHttp::HasEnded() const {
  std::lock_guard lock(mutex_);
  return hasEnded_;
}

QueltoHttp::RequestState QueltoHttp::State() const {
  std::lock_guard lock(mutex_);
  return innerState_;
}
void QueltoHttp::SetState(RequestState state) {
  std::lock_guard lock(mutex_);
  innerState_ = state;
}
bool QueltoHttp::IsError() const { return (uint32_t(State()) & uint32_t(RequestState::Failed)) != 0; }
bool QueltoHttp::Completed() const {
  return (uint32_t(State()) & (uint32_t(RequestState::Failed) | uint32_t(RequestState::Complete))) != 0;
}
QueltoHttpError QueltoHttp::LastError() const {
  std::lock_guard lock(mutex_);
  return lastError_;
}
void QueltoHttp::SetLastError(QueltoHttpError error) {
  std::lock_guard lock(mutex_);
  lastError_ = error;
}
int64_t QueltoHttp::RecievedSize() const {
  std::lock_guard lock(mutex_);
  return recievedSize_;
}

base::Text QueltoHttp::GetResponseHeader(const base::Text& header) const {
  for (auto& [name, values] : ResponseHeaders) {
    if (!base::SameLetters(name, header)) continue;
    std::string text;
    for (auto& value : values) text += "\n" + value;
    return base::Trim(text);
  }
  return nullptr;
}
base::Text QueltoHttp::ContentAsString() const {
  if (Content.IsNull()) return nullptr;
  // Whoever took the content away has left an empty array.
  auto size = std::min(std::size_t(contentSize_), Content.size());
  return base::ValidUtf8({reinterpret_cast<const char*>(Content.data()), size});
}

void QueltoHttp::Reset() {
  std::lock_guard lock(mutex_);
  ResetLocked();
}
void QueltoHttp::ResetLocked() {
  ContentLength = 0;
  recievedSize_ = 0;
  innerState_ = RequestState::None;
}

void QueltoHttp::Cleanup() {
  std::unique_lock lock(mutex_);
  if (isRunning_) {
    cleansUp_ = true;
  } else {
    CleanupNow(lock);
  }
}
// All is taken away in one hold of the lock, so that no start comes between. Only the body is closed outside
// it: its streams are the caller's code.
void QueltoHttp::CleanupNow(std::unique_lock<std::mutex>& lock) {
  ResetLocked();
  Content = nullptr;
  contentSize_ = 0;
  auto body = std::exchange(RequestBody, nullptr);
  if (!body) return;
  lock.unlock();
  body->Dispose();
  lock.lock();
}

void QueltoHttp::Dispose() {
  Cleanup();
  {
    std::lock_guard lock(mutex_);
    // The run's end takes it out.
    if (isRunning_) return;
  }
  QueltoHttpRequestPool::ﾃﾞｽ蔵().Forget(*this);
}

}
