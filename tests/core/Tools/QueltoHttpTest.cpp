/*
 * Drives QueltoHttp against a TestServer that sends raw answers over sockets, and compares the
 * handlers that ran, the final state and error, and the bytes on both sides. The helper Http
 * writes a run down as one line, such as "send, header 200, recieve, progress 5/5/5, complete,
 * end". Runs share one client with its open connections and one QueltoHttpRequestPool, so a test
 * that swaps the client puts a usual one back, and a request left in the pool upsets the counts of
 * later tests. Shorter tests of the buffer, UrlTool and WebRequestDictator follow.
 */
#include "core/Tools/Http/QueltoHttp.h"

#include <filesystem>

#include <gmock/gmock.h>

#include "base/Format.h"
#include "core/Tools/Http/QueltoHttpBuffer.h"
#include "core/Tools/Http/QueltoHttpRequestPool.h"
#include "core/Tools/Http/UrlTool.h"
#include "core/Tools/Http/WebRequestDictator.h"
#include "tests/core/Tools/TestServer.h"

using namespace ツール;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using HttpMethod = QueltoHttp::HttpMethod;
using State = QueltoHttp::RequestState;
using Bytes = base::List<uint8_t>;

namespace {

// A request that writes down which handlers were called, and how.
struct Http {
  explicit Http(const std::string& url, HttpMethod method = HttpMethod::Get)
      : request(std::make_shared<QueltoHttp>(url, method)) {
    // Keeps the pause between attempts short, as many tests have their answers rejected.
    request->RetryInterval = 1;
    // The handlers capture this, so an Http must neither be copied nor die while its request can
    // still run.
    request->OnPrepareSend([this](auto& event) { Note("send", event); })
        .OnHeaderRecieved(
            [this](auto& event, int32_t code) { Note(base::Format("header {0}", code), event); })
        .OnPrepareRecieve([this](auto& event) { Note("recieve", event); })
        .OnProgress([this](auto& event, int64_t current, int64_t recieved, int64_t total) {
          Note(base::Format("progress {0}/{1}/{2}", current, recieved, total), event);
        })
        .OnError([this](auto& event, QueltoHttpError error, const std::string& message) {
          lastMessage = message;
          Note("error " + base::EnumText(error), event);
        })
        .OnComplete([this](auto& event) { Note("complete", event); })
        .Onﾃﾞｽ蔵([this](auto& event) { Note("end", event); });
  }
  void Note(const std::string& step, QueltoHttp::EventObzekt& event) {
    steps += (steps.empty() ? "" : ", ") + step;
    // Compares only the beginning, so "progress" fits "progress 2/2/5" and "header" fits "header
    // 200".
    if (!cancelAt.empty() && step.starts_with(cancelAt)) event.Cancel = true;
  }
  Http& Run() {
    steps.clear();
    // Result waits for the end of the run, so the caller reads steps when this run no longer
    // writes to it.
    request->RequestAsync().Result();
    return *this;
  }

  std::shared_ptr<QueltoHttp> request;
  std::string steps, cancelAt, lastMessage;
};

TestServer::Answer Always(std::string answer, bool keepsOpen = true) {
  // The returned value tells the server whether to keep the connection. False closes it after the
  // answer, which is the only end mark of a body with neither length nor chunks.
  return [=](int socket, auto&) { return TestServer::Send(socket, answer) && keepsOpen; };
}

TEST(QueltoHttp, ASuccessCallsItsHandlersInOrder) {
  TestServer server(Always("HTTP/1.1 200 OK\r\nContent-Length: 5\r\nContent-Type: text/plain; charset=x\r\n"
                           "X-A: 1\r\nx-a: 2\r\n\r\nhello"));
  Http http(server.Url());
  http.request->RecieveBufferSize = 3;
  // A buffer of 3 splits the five bytes into 3 and 2. The numbers are the size of the piece, the
  // sum so far and the announced total.
  EXPECT_EQ(http.Run().steps, "send, header 200, recieve, progress 3/3/5, progress 2/5/5, complete, end");
  EXPECT_EQ(http.request->ContentAsString(), "hello");
  EXPECT_EQ(http.request->State(), State::Complete);
  EXPECT_EQ(http.request->ContentType, "text/plain; charset=x");
  // Header names are compared without case, and the values of a repeated header are joined by a
  // line feed.
  EXPECT_EQ(http.request->GetResponseHeader("X-a"), "1\n2");
  EXPECT_TRUE(http.request->GetResponseHeader("none").IsNull());
  EXPECT_EQ(QueltoHttpRequestPool::ﾃﾞｽ蔵().Count(), 0);

  EXPECT_EQ(http.Run().request->ContentAsString(), "hello") << "it may run again";
  EXPECT_EQ(server.Connections(), 1) << "the connection stays open for the next";
}

TEST(QueltoHttp, BodiesWithoutALength) {
  for (std::string answer :
       {"HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n3\r\nabc\r\n2\r\nde\r\n0\r\n\r\n",
        "HTTP/1.1 200 OK\r\nConnection: close\r\n\r\nabcde"}) {
    TestServer server(Always(answer, false));
    Http http(server.Url());
    http.Run();
    // Chunks and a closing connection announce no total, so the length stays -1, and so does the
    // last number of each progress step.
    EXPECT_EQ(http.request->ContentLength, -1);
    EXPECT_EQ(http.request->Content.size(), 5u);
    EXPECT_EQ(http.request->ContentAsString(), "abcde");
    EXPECT_THAT(http.steps, HasSubstr("/5/-1, complete"));
  }
}

void ExpectWholeAndInOrder(const std::string& body) {
  std::string chunks;
  for (std::size_t at = 0; at < body.size(); at += 1000) {
    // Chunk sizes are written in hexadecimal: a full chunk of 1000 bytes starts with 3e8. The last
    // one may be shorter.
    auto chunk = body.substr(at, 1000);
    chunks += fmt::format("{:x}\r\n{}\r\n", chunk.size(), chunk);
  }
  for (auto& answer : {TestServer::Ok(body), "HTTP/1.1 200 OK\r\nConnection: close\r\n\r\n" + body,
                       "HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n" + chunks + "0\r\n\r\n"}) {
    TestServer server(Always(answer, false));
    Http http(server.Url());
    // The server gets ahead, so that the library has to be held up.
    http.request->OnPrepareRecieve([](auto&) { std::this_thread::sleep_for(std::chrono::milliseconds(20)); });
    EXPECT_THAT(http.Run().steps, testing::EndsWith("complete, end")) << http.lastMessage;
    EXPECT_TRUE(http.request->ContentAsString() == body) << body.size();
  }
}

TEST(QueltoHttp, LongBodiesComeWholeAndInOrder) {
  std::string body;
  // Each number added is the offset at which it stands, so a lost, doubled or swapped piece
  // changes the text. The size grows by a quarter, 240'000, 300'000, 375'000 and so on, so that
  // the buffers fill at different points.
  for (std::size_t size = 240'000; size < 3'000'000; size += size / 4) {
    while (body.size() < size) body += std::to_string(body.size());
    ExpectWholeAndInOrder(body);
  }
}

TEST(QueltoHttp, RejectedAnswersAreTriedAgain) {
  std::atomic<int> count = 0;
  TestServer server([&](int socket, auto&) {
    // The second leads nowhere.
    const std::string answers[] = {"HTTP/1.1 503 X\r\nContent-Length: 0\r\n\r\n",
                                   "HTTP/1.1 302 X\r\nLocation:\r\nContent-Length: 0\r\n\r\n",
                                   TestServer::Ok("a")};
    // count runs on over all runs of this test. From the third answer on the server is content, so
    // later failures come from the validator alone.
    return TestServer::Send(socket, answers[std::min(count++, 2)]);
  });
  Http http(server.Url());
  EXPECT_THAT(http.Run().steps, HasSubstr("complete"));
  EXPECT_EQ(count, 3);

  http.request->OnValidateResponse([](auto&, auto&) { return false; });
  // AutoRetryCount is the number of attempts with the first included: 4 takes count from 3 to 7,
  // and 0 fails before anything is sent.
  http.request->AutoRetryCount = 4;
  EXPECT_EQ(http.Run().steps, "send, error MaxRetriesExceeded, end");
  EXPECT_EQ(http.lastMessage, "MaxRetriesExceeded");
  EXPECT_EQ(count, 7);
  http.request->AutoRetryCount = 0;
  EXPECT_EQ(http.Run().steps, "send, error MaxRetriesExceeded, end");
  EXPECT_EQ(count, 7) << "nothing was sent";
  EXPECT_EQ(http.request->State(), State::Failed);

  http.request->OnValidateResponse([](auto&, auto&) { return true; });
  http.request->AutoRetryCount = 1;
  EXPECT_THAT(http.Run().steps, HasSubstr("complete")) << "the last check decides";
  EXPECT_EQ(http.request->LastError(), QueltoHttpError::None);
}

TEST(QueltoHttp, AnAcceptedErrorShowsItsText) {
  TestServer server(Always("HTTP/1.1 404 X\r\nContent-Length: 20\r\n\r\n01234567890123456789"));
  Http http(server.Url());
  auto output = std::make_shared<base::MemoryStream>();
  http.request->OutputStream = output;
  // Accepting the 404 stops the retries but doesn't make it a success: the run still ends with
  // ServerError, and recieve and complete are left out.
  http.request->OnValidateResponse([](auto&, auto& datum) { return datum.State == 404; });
  EXPECT_EQ(http.Run().steps, "send, header 404, progress 20/20/0, error ServerError, end");
  EXPECT_EQ(http.lastMessage, "NotFound");
  EXPECT_EQ(http.request->ContentAsString(), "01234567890123456789");
  // The text of an error goes into a buffer that grows ahead of need, so Content is 256 bytes long
  // though only 20 are text. ContentAsString knows where the text ends; Content.size() doesn't.
  EXPECT_EQ(http.request->Content.size(), 256u);
  // The error's text must not end up in the caller's output, but the stream is closed all the
  // same.
  EXPECT_EQ(output->Length(), 0);
  EXPECT_FALSE(output->CanWrite());
}

TEST(QueltoHttp, TheBodyGoesIntoAStream) {
  TestServer server(Always(TestServer::Ok("hello")));
  Http http(server.Url());
  http.Run();
  auto output = std::make_shared<base::MemoryStream>();
  http.request->OutputStream = output;
  http.Run();
  EXPECT_EQ(http.request->ContentAsString(), "") << "nothing of the run before";
  EXPECT_THAT(output->Bytes(), ElementsAre('h', 'e', 'l', 'l', 'o'));
  EXPECT_FALSE(output->CanWrite());
  // A stream serves one run: it is closed and let go at the end, and the next run needs a new one.
  EXPECT_EQ(http.request->OutputStream, nullptr);
  EXPECT_EQ(http.request->RecievedSize(), 5);

  // A failure of the caller's own stream counts as a failure to recieve, and its text is passed on
  // as the message.
  struct Full : base::MemoryStream {
    void Write(std::span<const uint8_t>) override { throw base::IOException("Full"); }
  };
  http.request->OutputStream = std::make_shared<Full>();
  EXPECT_EQ(http.Run().steps, "send, header 200, recieve, error RecieveFailed, end");
  EXPECT_EQ(http.lastMessage, "Full");
}

TEST(QueltoHttp, HandlersMayCancel) {
  struct Case {
    std::string at, steps;
    State state;
    QueltoHttpError error;
  };
  TestServer server(Always(TestServer::Ok("hello")));
  // The effect of Cancel depends on the handler. At send the run is Aborted without an error; at
  // header and recieve it is Failed with the error Aborted, and no error handler runs. At progress
  // only the reading stops and the run completes: Content already has its 5 bytes, but only "he"
  // counts as text.
  for (auto& [at, steps, state, error] : std::vector<Case>{
           {"send", "send, end", State::Aborted, QueltoHttpError::None},
           {"header", "send, header 200, end", State::Failed, QueltoHttpError::Aborted},
           {"recieve", "send, header 200, recieve, end", State::Failed, QueltoHttpError::Aborted},
           {"progress", "send, header 200, recieve, progress 2/2/5, complete, end", State::Complete,
            QueltoHttpError::None}}) {
    Http http(server.Url());
    http.request->RecieveBufferSize = 2;
    http.cancelAt = at;
    EXPECT_EQ(http.Run().steps, steps);
    EXPECT_EQ(http.request->State(), state);
    EXPECT_EQ(http.request->LastError(), error);
    if (at != "progress") continue;
    EXPECT_EQ(http.request->Content.size(), 5u);
    EXPECT_EQ(http.request->ContentAsString(), "he");
  }
}

TEST(QueltoHttp, FailuresAreToldApart) {
  struct Case {
    std::string name, answer, error;
  };
  // The headers are the border: what breaks before they are whole is SendFailed, what breaks later
  // is RecieveFailed. 2147483648 is one more than an int32_t holds, so that body is refused after
  // recieve without a progress step. The redirect to a file address must fail too, or a server
  // could make the client read local files.
  for (auto& [name, answer, error] : std::vector<Case>{
           {"no answer", "", "error SendFailed, end"},
           {"no HTTP", "hello\r\n\r\n", "error SendFailed, end"},
           {"cut headers", "HTTP/1.1 200 OK\r\nContent-Le", "error SendFailed, end"},
           {"cut body", "HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nhell", "error RecieveFailed, end"},
           {"chunks short of the length",
            "HTTP/1.1 200 OK\r\nContent-Length: 5\r\nTransfer-Encoding: chunked\r\n\r\n2\r\nhe\r\n0\r\n\r\n",
            "error RecieveFailed, end"},
           {"too long for the memory", "HTTP/1.1 200 OK\r\nContent-Length: 2147483648\r\n\r\nhe",
            "recieve, error RecieveFailed, end"},
           {"cut chunk", "HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n5\r\nhel",
            "error RecieveFailed, end"},
           {"other scheme", "HTTP/1.1 302 X\r\nLocation: file:///etc/passwd\r\n\r\n",
            "error SendFailed, end"}}) {
    TestServer server(Always(answer, false));
    Http http(server.Url());
    EXPECT_THAT(http.Run().steps, HasSubstr(error)) << name;
    EXPECT_EQ(http.request->State(), State::Failed);
  }
  // The constructor throws, and the refused request must not stay counted in the pool.
  EXPECT_THROW(QueltoHttp("no address"), std::invalid_argument);
  EXPECT_EQ(QueltoHttpRequestPool::ﾃﾞｽ蔵().Count(), 0);
}

TEST(QueltoHttp, AnAnnouncedLengthAloneGetsLittleMemory) {
  TestServer server(Always("HTTP/1.1 200 OK\r\nContent-Length: 2000000000\r\n\r\nhe", false));
  Http http(server.Url());
  EXPECT_THAT(http.Run().steps, HasSubstr("error RecieveFailed"));
  // Memory has to follow the bytes that arrive, not the header: two bytes come, although two
  // thousand million are announced.
  EXPECT_LT(http.request->Content.capacity(), 200'000'000u);
}

TEST(QueltoHttp, HeadBringsNoBodyWhateverItAnnounces) {
  TestServer server(Always("HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\n"));
  Http http(server.Url(), HttpMethod::Head);
  // An answer to HEAD has a length but no body; waiting for the five bytes would hold up the run
  // until the time-out.
  EXPECT_EQ(http.Run().steps, "send, header 200, recieve, complete, end");
  EXPECT_EQ(http.request->ContentLength, 5);
  EXPECT_TRUE(http.request->Content.empty());
}

TEST(QueltoHttp, RedirectsAreFollowed) {
  TestServer server([](int socket, const std::string& request) {
    return TestServer::Send(socket,
                            request.starts_with("GET /there ")
                                ? TestServer::Ok("hello")
                                : "HTTP/1.1 302 X\r\nLocation: /there\r\nContent-Length: 4\r\n\r\naway");
  });
  Http http(server.Url());
  // The redirect itself stays hidden: neither a header 302 nor the four bytes of "away" reach the
  // handlers.
  EXPECT_EQ(http.Run().steps, "send, header 200, recieve, progress 5/5/5, complete, end");
  EXPECT_EQ(http.request->ContentAsString(), "hello");
}

// The servers of the next two tests keep their connections open and say no more.
constexpr const char* HalfABody = "HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nhell";

TEST(QueltoHttp, AServerThatStallsIsGivenUp) {
  // The client is shared by later runs, so the short time-out has to be taken back at the end of
  // the test.
  QueltoHttp::Client() = WebRequestDictator::CreateHttpClient(base::TimeSpan::FromMilliseconds(200));
  TestServer silent(Always("")), halting(Always(HalfABody));
  EXPECT_EQ(Http(silent.Url()).Run().steps, "send, error Timeout, end");
  Http http(halting.Url());
  // On a busy machine the time may be up before the headers are in.
  while (http.Run().request->LastError() == QueltoHttpError::Timeout) continue;
  // The same silence has two names: Timeout while the headers are awaited, RecieveFailed once the
  // body has begun.
  EXPECT_THAT(http.steps, testing::EndsWith("error RecieveFailed, end"));
  QueltoHttp::Client() = WebRequestDictator::CreateHttpClient();
}

TEST(QueltoHttp, AbortReachesEveryPhase) {
  struct Case {
    std::string answer;
    State waiting, state;
    std::string error;
  };
  // An abort takes the error of the phase that it interrupts, so it looks like a time-out while
  // sending and like a broken body in progress. Only lastMessage, the text of base::Cancelled, is
  // the same in the three cases and tells an abort from a real time-out.
  for (auto& [answer, waiting, state, error] : std::vector<Case>{
           {"", State::Sending, State::Failed, "error Timeout"},
           {HalfABody, State::Progress, State::Failed, "error RecieveFailed"},
           {"HTTP/1.1 503 X\r\nContent-Length: 0\r\n\r\n", State::Retry, State::Aborted, "error Aborted"}}) {
    base::ManualResetEvent arrived;
    TestServer server([&](int socket, auto&) {
      arrived.Set();
      return TestServer::Send(socket, answer);
    });
    Http http(server.Url());
    // Long enough for the Retry state to be still there when AbortAll comes. The task then ends
    // soon only if the abort breaks this pause as well.
    http.request->RetryInterval = 600'000;
    auto task = http.request->RequestAsync();
    QueltoHttpWait wait(http.request);
    // The state is polled only after the server has seen the request, so that the abort meets a
    // connection in use.
    arrived.Wait();
    while (http.request->State() != waiting) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_TRUE(wait.KeepWaiting());
    EXPECT_THAT([&] { http.request->Get(); }, testing::ThrowsMessage<std::runtime_error>("HTTP通信中"));
    QueltoHttpRequestPool::ﾃﾞｽ蔵().AbortAll();
    task.Result();
    EXPECT_FALSE(wait.KeepWaiting());
    EXPECT_EQ(http.request->State(), state);
    EXPECT_THAT(http.steps, HasSubstr(error));
    EXPECT_EQ(http.lastMessage, base::Cancelled().what()) << "and not the time-out";
  }
}

TEST(QueltoHttp, ACallersOwnCancellationIsOutOfAbortsReach) {
  TestServer server(Always(TestServer::Ok("hello")));
  Http http(server.Url());
  // Abort and AbortAll are called in the midst of a run that has the caller's token, and it
  // completes regardless. Only the token ends such a run; without one, the same handler aborts it.
  http.request->OnPrepareSend([](auto& event) {
    event.Sender.Abort();
    QueltoHttpRequestPool::ﾃﾞｽ蔵().AbortAll();
  });
  base::Cancellation token;
  http.request->RequestAsync(token).Result();
  EXPECT_EQ(http.request->State(), State::Complete);
  token.Cancel();
  http.request->RequestAsync(token).Result();
  EXPECT_EQ(http.request->State(), State::Aborted);
  EXPECT_EQ(http.Run().steps, "send, error Aborted, end") << "a run without one is reached";
}

TEST(QueltoHttp, AHandlerThatFailsEndsOnlyItsRun) {
  TestServer server(Always(TestServer::Ok("hello")));
  auto fail = [](auto&&...) { throw std::runtime_error("no"); };
  Http early(server.Url()), late(server.Url()), last(server.Url());
  // Handlers add up, and fail runs after the one that notes the step, so "send" is still written.
  // A failure there sets the error state without calling the error handler; one in OnComplete is
  // told as Unknown, after complete. After the last handler nobody is left to tell, so the
  // exception goes to whoever waits for the result.
  early.request->OnPrepareSend(fail);
  EXPECT_EQ(early.Run().steps, "send, end");
  EXPECT_TRUE(early.request->IsError());
  late.request->OnComplete(fail);
  EXPECT_THAT(late.Run().steps, testing::EndsWith("complete, error Unknown, end"));
  EXPECT_EQ(late.request->State(), State::Failed);
  last.request->Onﾃﾞｽ蔵(fail);
  EXPECT_THROW(last.Run(), std::runtime_error);
}

TEST(QueltoHttp, TheEndOfARunIsOneStep) {
  TestServer server(Always(TestServer::Ok("hello")));
  auto request = std::make_shared<QueltoHttp>(server.Url());
  // Its body is closed in the midst of the run's end, where another thread may call Cleanup too.
  struct Body : QueloContent {
    using QueloContent::QueloContent;
    void Dispose() override { meanwhile(); }
    std::function<void()> meanwhile;
  };
  auto body = std::make_shared<Body>(Bytes{'b'});
  // Calls Cleanup from within the end of the run, which must bear this without waiting for itself
  // or cleaning up twice.
  body->meanwhile = [&] { request->Cleanup(); };
  request->RequestBody = body;
  request->AutoCleanup = true;
  auto wait = request->Request_Routine();
  request->Wait();
  EXPECT_FALSE(wait.KeepWaiting()) << "though the state is None again";

  request->AutoCleanup = false;
  request->RequestAsync().Result();
  EXPECT_EQ(request->ContentAsString(), "hello") << "the clean-up belonged to the run before";
  // Reset takes the size back to 0 but leaves the content readable, unlike a clean-up, after which
  // Content is null.
  request->Reset();
  EXPECT_EQ(request->RecievedSize(), 0);
  EXPECT_EQ(request->ContentAsString(), "hello");
}

TEST(QueltoHttp, ARunOutlivesWhateverIsDoneToItsRequest) {
  TestServer server(Always(TestServer::Ok("hello")));
  std::string content;
  base::ManualResetEvent done;
  {
    auto http = std::make_shared<QueltoHttp>(server.Url());
    http->AutoCleanup = true;
    // Disposing the request in the middle of its body must not stop the run. The content has to be
    // read in OnComplete, because AutoCleanup empties it before the last handler is called.
    http->OnProgress([](auto& event, auto...) { event.Sender.Dispose(); })
        .OnComplete([&](auto& event) { content = event.Sender.ContentAsString(); })
        .Onﾃﾞｽ蔵([&](auto& event) {
          EXPECT_TRUE(event.Sender.Content.IsNull()) << "cleaned up before";
          EXPECT_EQ(event.Sender.State(), State::None);
          EXPECT_TRUE(event.Sender.HasEnded());
          EXPECT_EQ(QueltoHttpRequestPool::ﾃﾞｽ蔵().Count(), 0);
          done.Set();
        });
    // Get returns at once and the end of the block drops the caller's only pointer, so the run
    // itself has to keep the request alive. The handlers use content and done after that, which is
    // why both stand outside the block.
    http->Get();
  }
  done.Wait();
  EXPECT_EQ(content, "hello");
}

TEST(QueltoHttp, RefusedStartsChangeNothing) {
  TestServer server(Always(TestServer::Ok("hello")));
  Http http(server.Url());
  EXPECT_EQ(QueltoHttpRequestPool::ﾃﾞｽ蔵().Count(), 1) << "counts before it starts";
  try {
    // 7 is no method of the enumeration. The start is refused with an exception before a run
    // begins.
    http.request->Request(HttpMethod(7));
    FAIL();
  } catch (std::runtime_error& error) {
    EXPECT_STREQ(error.what(), "7 => なにそれこわい");
  }
  // Would wait for ever if the refused start had marked a run as begun.
  http.request->Wait();
  // The asynchronous start reports the same refusal through its task instead of throwing.
  EXPECT_TRUE(http.request->RequestAsync(HttpMethod(7)).IsFaulted());
  EXPECT_THAT(http.Run().steps, HasSubstr("complete"));
  QueltoHttp never(server.Url());
  never.Dispose();
  EXPECT_EQ(QueltoHttpRequestPool::ﾃﾞｽ蔵().Count(), 0) << "disposed without a run";
}

TEST(QueltoHttp, HeadersAndBodiesAsTheyAreSent) {
  std::string request;
  TestServer server([&](int socket, auto& text) {
    request = text;
    return TestServer::Send(socket, TestServer::Ok(""));
  });
  Http http(server.Url() + "path", HttpMethod::Post);
  auto& headers = http.request->RequestHeaders;
  // A value is cut at its line ends, trimmed and sent as several headers, here "X-Lines: a" and
  // "X-Lines: b"; empty lines vanish. A name with a line break, or a value with a lone \r, isn't
  // sent at all, since it could start a header of its own.
  headers["X-Lines"] = "a\r\n b \r\n\r\n";
  headers["Content-Type"] = "text/x; charset=utf-8";
  headers["X-Bad\r\nX-Evil"] = "1";
  headers["X-Evil"] = "a\rb";
  http.request->SetRequestHeader("X-Lines", "other");
  http.request->Authorization = {"Bearer", "token"};
  // The second argument is the number of bytes to send, so c stays behind.
  http.request->RequestBody = std::make_shared<QueloContent>(Bytes{'a', 'b', 'c'}, 2);
  http.Run();
  EXPECT_THAT(request, testing::StartsWith("POST /path HTTP/1.1\r\n"));
  EXPECT_THAT(request, HasSubstr("\r\nX-Lines: a\r\nX-Lines: b\r\n"));
  EXPECT_THAT(request, HasSubstr("\r\nAuthorization: Bearer token\r\n"));
  EXPECT_THAT(request, HasSubstr("\r\nContent-Type: text/x\r\n"));
  EXPECT_THAT(request, Not(HasSubstr("Evil")));
  EXPECT_THAT(request, Not(HasSubstr("Accept-Encoding")));
  EXPECT_TRUE(request.ends_with("\r\n\r\nab"));

  // A line break in the content type isn't dropped silently like a bad header; it fails the run.
  headers["Content-Type"] = "text/x\r\nX-Evil: 1";
  EXPECT_EQ(http.Run().steps, "send, error SendFailed, end");

  // Promises two bytes from a list that holds one.
  http.request->RequestBody = std::make_shared<QueloContent>(Bytes{'a'}, 2);
  EXPECT_EQ(http.Run().steps, "send, error Unknown, end") << "the caller's fault, not the network's";

  http.request->RequestBody = std::make_shared<QueltoFormContent>(
      std::vector<std::pair<base::Text, base::Text>>{{"a b", "1&2"}, {"名", ""}});
  http.Run();
  EXPECT_THAT(request, HasSubstr("Content-Type: application/x-www-form-urlencoded\r\n"));
  // In a form a blank becomes +, & becomes %26, and 名 its three UTF-8 bytes. An empty value keeps
  // its "=".
  EXPECT_TRUE(request.ends_with("\r\n\r\na+b=1%262&%E5%90%8D="));

  for (auto [method, name] : {std::pair(HttpMethod::Delete, "DELETE"),
                              {HttpMethod::Put, "PUT"},
                              {HttpMethod::Head, "HEAD"},
                              {HttpMethod::Options, "OPTIONS"}}) {
    // Makes Content null again, so the check below shows that this run has set it to an empty
    // list, not that one was left over.
    http.request->Cleanup();
    http.request->Method = method;
    http.Run();
    EXPECT_THAT(request, testing::StartsWith(name));
    EXPECT_TRUE(!http.request->Content.IsNull() && http.request->Content.empty());
  }
}

TEST(QueltoHttp, PartsAreReadAgainForARetry) {
  std::vector<std::string> requests;
  TestServer server([&](int socket, auto& text) {
    requests.push_back(text);
    // Odd requests get a 500 and even ones succeed, so each run needs two attempts and the whole
    // body goes out twice.
    return TestServer::Send(socket, requests.size() % 2 ? "HTTP/1.1 500 X\r\nContent-Length: 0\r\n\r\n"
                                                        : TestServer::Ok(""));
  });
  auto stream = std::make_shared<base::MemoryStream>(Bytes{'x', 'a', 'b'});
  // The part begins where the stream stands, so x is never sent. For the second attempt the stream
  // has to go back to 1, not to 0.
  stream->SetPosition(1);
  auto body = std::make_shared<QueltoPartContent>();
  body->Add("text", "値");
  body->Add("data", "f.bin", "a/b", Bytes{'d'});
  body->Add("stream", nullptr, nullptr, stream);
  // A bad type or a file that isn't there throws in Add already and leaves no part behind, as the
  // count of 3 further down shows.
  EXPECT_THROW(body->Add("bad", nullptr, "a/b; c=d", Bytes()), std::invalid_argument);
  EXPECT_THROW(body->Add("bad", nullptr, nullptr, std::filesystem::path("/none")),
               base::FileNotFoundException);
  Http http(server.Url(), HttpMethod::Post);
  http.request->RequestBody = body;
  EXPECT_THAT(http.Run().steps, HasSubstr("complete"));
  ASSERT_EQ(requests.size(), 2u);
  for (auto& request : requests) {
    EXPECT_THAT(request, HasSubstr("Content-Type: multipart/form-data; boundary="));
    EXPECT_THAT(request, HasSubstr("name=\"text\"\r\nContent-Type: text/plain; charset=utf-8\r\n\r\n値\r\n"));
    EXPECT_THAT(request, HasSubstr("name=\"data\"; filename=\"f.bin\"\r\nContent-Type: a/b\r\n\r\nd\r\n"));
    // Without a file name and a type, neither the filename nor the Content-Type line is written.
    EXPECT_THAT(request, HasSubstr("name=\"stream\"\r\n\r\nab\r\n"));
  }
  // The parts are settled by the first run; what is added later is left out without an error.
  body->Add("late", "ignored");
  EXPECT_EQ(body->ToContent()->Parts.size(), 3u);

  struct Pipe : base::MemoryStream {
    using MemoryStream::MemoryStream;
    // The first attempt can still send p, but the retry can't go back to the start, so the run
    // fails instead of sending an empty part.
    bool CanSeek() const override { return false; }
  };
  body = std::make_shared<QueltoPartContent>();
  body->Add("pipe", nullptr, nullptr, std::make_shared<Pipe>(Bytes{'p'}));
  http.request->RequestBody = body;
  EXPECT_EQ(http.Run().steps, "send, error SendFailed, end");
  EXPECT_THAT(requests.back(), HasSubstr("p\r\n"));

  struct Stuck : base::MemoryStream {
    using MemoryStream::MemoryStream;
    void Dispose() override { throw base::IOException("Can't close"); }
  };
  body = std::make_shared<QueltoPartContent>();
  body->Add("stuck", nullptr, nullptr, std::make_shared<Stuck>(Bytes{'s'}));
  http.request->RequestBody = body;
  http.request->AutoCleanup = true;
  EXPECT_THAT(http.Run().steps, HasSubstr("complete, end")) << "the clean-up can't hold up the end";
}

TEST(QueltoHttp, AThousandRequestsLeaveNothingBehind) {
  auto count = [](const char* folder) {
    // The iterator holds a descriptor of its own while it counts, but it does so each time, so the
    // differences stay right.
    return std::distance(std::filesystem::directory_iterator(folder), {});
  };
  // A new client has no connection open.
  QueltoHttp::Client() = WebRequestDictator::CreateHttpClient();
  auto files = count("/proc/self/fd"), threads = count("/proc/self/task");
  {
    TestServer good(Always(TestServer::Ok("hello"))), cutting(Always(HalfABody, false));
    for (int i = 0; i < 1000; ++i) {
      auto request = std::make_shared<QueltoHttp>(i % 10 == 0 ? cutting.Url() : good.Url());
      // Of the 1000 requests, 100 go to the cutting server and another 100 cancel at the header on
      // the good one. The good server thus loses about 100 connections; 300 leaves room, yet would
      // show a new connection for each request.
      if (i % 10 == 5) request->OnHeaderRecieved([](auto& event, auto) { event.Cancel = true; });
      request->RequestAsync().Wait();
    }
    EXPECT_LT(good.Connections(), 300) << "only what broke off needs a new one";
  }
  EXPECT_LE(count("/proc/self/fd"), files + 4) << "the one connection that waits for the next request";
  QueltoHttp::Client() = WebRequestDictator::CreateHttpClient();
  EXPECT_LE(count("/proc/self/fd"), files) << "a connection of the test before may have closed since";
  EXPECT_LT(count("/proc/self/task"), threads + 20) << "the pool's few, which go when they have idled";
  EXPECT_EQ(QueltoHttpRequestPool::ﾃﾞｽ蔵().Count(), 0);
}

TEST(QueltoHttpBuffer, GrowsInSteps) {
  QueltoHttpBuffer buffer;
  EXPECT_TRUE(buffer.Data().IsNull());
  buffer.Append("0123456789");
  EXPECT_EQ(buffer.Data().size(), 10u);
  buffer.Append("abcde");
  // The first append takes exactly its 10 bytes. From the second on there is room to spare: 15
  // bytes get 256, and 15 + 242 = 257, one too many, get 512.
  EXPECT_EQ(buffer.Data().size(), 256u);
  EXPECT_EQ(buffer.ToString(), "0123456789abcde");
  buffer.Append(std::string(242, 'x'));
  EXPECT_EQ(buffer.Data().size(), 512u);
  buffer.Clear();
  EXPECT_EQ(buffer.ToString(), "");
  // Clear forgets the text but keeps the memory for the next use.
  EXPECT_EQ(buffer.Data().size(), 512u);
  Bytes bytes(std::vector<uint8_t>(10));
  // Together 2'200'000'000, more than the 2'147'483'647 of an int32_t, so it has to throw before
  // the list grows.
  EXPECT_THROW(EnsureCapacity(bytes, 2'000'000'000, 200'000'000), std::length_error);
}

TEST(UrlTool, JoinsWithOneSlash) {
  EXPECT_EQ(UrlTool::Combine("a/", "/b"), "a/b");
  EXPECT_EQ(UrlTool::Combine("a//", " //b "), "a///b") << "a blank keeps its slashes";
  EXPECT_EQ(UrlTool::Combine("a", " "), "a");
  // An empty part adds nothing, not even a slash, whereas a blank start is refused.
  EXPECT_EQ(UrlTool::Combine("a", {"b", "", "c"}), "a/b/c");
  EXPECT_THROW(UrlTool::Combine(" ", "b"), std::invalid_argument);
}

TEST(WebRequest, KeepsTheTimeOutOfItsMaking) {
  TestServer server([](int socket, const std::string& request) {
    return request.starts_with("DELETE /silent") || TestServer::Send(socket, TestServer::Ok("gone"));
  });
  auto patient = WebRequestDictator::Create(server.Url(), "DELETE");
  // exchange sets the default to 1 and returns the old value. The time-out is read in Create, not
  // in Send: hasty keeps its 1 after the default is restored, and patient its 60.
  int32_t usual = WebRequestDictator::DefaultTimeout.exchange(1);
  auto hasty = WebRequestDictator::Create(server.Url() + "silent", "DELETE");
  WebRequestDictator::DefaultTimeout = usual;

  EXPECT_EQ(patient.Timeout, 60);
  EXPECT_EQ(hasty.Timeout, 1);
  EXPECT_THROW(hasty.Send(), HttpTimeout);
  auto response = patient.Send();
  EXPECT_THAT(response->Read(1), ElementsAre('g')) << "the answer outlives its client";
}

}
