/*
 * Runs HTTP requests through libcurl on the caller's own thread. Send builds an Exchange, which
 * takes a connection from the pool and sets up the request; Work then drives the transfer until
 * the final headers are in, and Read drives it further for the body. The library's callbacks run
 * inside these calls and leave headers and bytes in the Exchange. Its end returns the connection
 * to the pool only after a complete transfer.
 */
#include "core/Tools/Http/HttpClient.h"

#include <curl/curl.h>

#include <algorithm>
#include <chrono>
#include <mutex>
#include <utility>

#include "base/Enum.h"
#include "base/ParseNumber.h"
#include "base/Utf.h"

namespace ツール {
namespace {

// Machine time: the network goes no faster when a test turns the clock.
using Steady = std::chrono::steady_clock;

// What the library reads from the network at once.
constexpr long ReadSize = 64 * 1024;
// Left to itself it reads a hundred times in a row. It is held up at this much, which is still in the
// processor's cache when the caller takes it.
constexpr std::size_t MostAhead = 256 * 1024;

struct Close {
  struct Multi {
    void operator()(CURLM* multi) const { curl_multi_cleanup(multi); }
  };
  struct Easy {
    void operator()(CURL* easy) const { curl_easy_cleanup(easy); }
  };
  struct Mime {
    void operator()(curl_mime* mime) const { curl_mime_free(mime); }
  };
  struct List {
    void operator()(curl_slist* list) const { curl_slist_free_all(list); }
  };
  struct Url {
    void operator()(CURLU* url) const { curl_url_cleanup(url); }
  };
};

// A handle of the library, with the connections that it has kept open.
struct Connection {
  // Declared before the easy handle, so that it is closed after it.
  std::unique_ptr<CURLM, Close::Multi> multi;
  std::unique_ptr<CURL, Close::Easy> easy;
};

// Reads one part of a form. The library may begin again, after a redirect for instance.
struct PartReader {
  HttpPart* part;
  // Counts for Data only; a Source keeps its own position.
  std::size_t position = 0;

  // Returning 0 tells the library that the part has ended. No exception may pass through its C
  // code, so one becomes an abort, as does a negative count.
  static std::size_t Read(char* buffer, std::size_t size, std::size_t count, void* reader) {
    auto& self = *static_cast<PartReader*>(reader);
    std::span room(reinterpret_cast<uint8_t*>(buffer), size * count);
    if (!self.part->Source) {
      auto rest = std::span(self.part->Data).subspan(self.position);
      rest = rest.first(std::min(rest.size(), room.size()));
      std::ranges::copy(rest, room.begin());
      self.position += rest.size();
      return rest.size();
    }
    try {
      int64_t done = self.part->Source->Read(room);
      return done < 0 ? CURL_READFUNC_ABORT : std::size_t(done);
    } catch (...) {
      return CURL_READFUNC_ABORT;
    }
  }
  static int Seek(void* reader, curl_off_t offset, int origin) {
    auto& self = *static_cast<PartReader*>(reader);
    if (origin != SEEK_SET) return CURL_SEEKFUNC_CANTSEEK;
    return self.Rewind(offset) ? CURL_SEEKFUNC_OK : CURL_SEEKFUNC_FAIL;
  }
  // The offset counts from the part's beginning: with Start = 100, offset 20 sets a Source to 120.
  // For Data it stops at the end, which keeps the subspan in Read valid.
  bool Rewind(int64_t offset = 0) try {
    position = std::min(std::size_t(offset), part->Data.size());
    if (part->Source) {
      if (!part->Source->CanSeek()) return false;
      part->Source->SetPosition(part->Start + offset);
    }
    return true;
  } catch (...) {
    return false;
  }
  int64_t Length() const {
    if (!part->Source) return int64_t(part->Data.size());
    // With -1 the length is unknown, and the library sends the form in chunks.
    return part->Source->CanSeek() ? part->Source->Length() - part->Start : -1;
  }
};

}

// The idle connections of a client, the last returned being taken first. Exchanges share
// ownership, so a response may outlive its client and still give its connection back.
class HttpClient::Connections {
public:
  Connection Take() {
    {
      std::lock_guard lock(mutex_);
      if (!idle_.empty()) {
        auto connection = std::move(idle_.back());
        idle_.pop_back();
        return connection;
      }
    }
    Connection connection{decltype(Connection::multi)(curl_multi_init()),
                          decltype(Connection::easy)(curl_easy_init())};
    if (!connection.multi || !connection.easy) throw HttpFailure("The HTTP library has no more handles");
    return connection;
  }
  void GiveBack(Connection connection) {
    // The options still point into the exchange that is ending. A reset drops them but leaves open
    // connections alone.
    curl_easy_reset(connection.easy.get());
    std::lock_guard lock(mutex_);
    if (idle_.size() < MostIdle) idle_.push_back(std::move(connection));
  }

private:
  // More than run at once in a usual session.
  static constexpr std::size_t MostIdle = 8;
  std::mutex mutex_;
  std::vector<Connection> idle_;
};

struct HttpResponse::Exchange {
  // A tick is 100 nanoseconds, so 10,000,000 ticks make one second.
  Exchange(const HttpClient& client, HttpMessage sent, const base::Cancellation& cancellation)
      : connections(client.connections_), timeout(client.timeout_.ticks * 100), message(std::move(sent)),
        cancellation(cancellation), connection(connections->Take()) {
    Prepare();
    curl_multi_add_handle(connection.multi.get(), connection.easy.get());
    // Work may be asleep in its poll when another thread cancels; curl_multi_wakeup is made for
    // calls from other threads and ends that sleep.
    wake = cancellation.OnCancel([multi = connection.multi.get()] { curl_multi_wakeup(multi); });
  }
  ~Exchange() {
    // Forgotten first, since the callback holds the bare handle, which may soon be closed or serve
    // another exchange.
    cancellation.Forget(wake);
    curl_multi_remove_handle(connection.multi.get(), connection.easy.get());
    form = nullptr;
    // What broke off may leave the library's handle in any state.
    if (isDone && result == CURLE_OK) connections->GiveBack(std::move(connection));
  }

  template <class Value> void Set(CURLoption option, Value value) {
    if (auto code = curl_easy_setopt(connection.easy.get(), option, value); code != CURLE_OK)
      throw HttpFailure(curl_easy_strerror(code));
  }
  void AddHeader(const std::string& line) {
    // Whatever a caller passes on, it can't begin a header of its own.
    if (line.find_first_of("\r\n") != line.npos) throw HttpFailure("A header has a line break");
    auto* longer = curl_slist_append(lines.get(), line.c_str());
    if (!longer) throw std::bad_alloc();
    (void)lines.release();
    // Appending returns the list's head, mostly the pointer already held. Without the release
    // before it, reset would free the very list that it takes over.
    lines.reset(longer);
  }
  void Prepare();
  void PrepareMethod();
  void PrepareForm();

  // Goes on until `isReady` or the end of the exchange.
  void Work(auto&& isReady) {
    // The limit starts afresh with each call: at 30 seconds the headers may take 30, and so may
    // each Read that has to wait.
    auto end = Steady::now() + timeout;
    while (!isReady() && !isDone) {
      cancellation.ThrowIfCancelled();
      int running = 0, left = 0;
      if (auto code = curl_multi_perform(connection.multi.get(), &running); code != CURLM_OK)
        throw HttpFailure(curl_multi_strerror(code));
      while (auto* news = curl_multi_info_read(connection.multi.get(), &left)) {
        if (news->msg == CURLMSG_DONE) isDone = true, result = news->data.result;
      }
      if (isReady() || isDone) break;
      // Rounded up, so that 0.4 milliseconds left become 1 and are waited for, not 0 and a
      // timeout.
      auto rest = std::chrono::ceil<std::chrono::milliseconds>(end - Steady::now()).count();
      if (rest <= 0) throw HttpTimeout("No answer in time");
      // Ends when the network stirs, a cancellation wakes it or the time is up. Steps of a minute
      // at most keep the number within an int.
      curl_multi_poll(connection.multi.get(), nullptr, 0, int(std::min<int64_t>(rest, 60'000)), nullptr);
    }
    // A broken transfer is no error yet while isReady holds: Read first hands out the bytes that
    // came before the break, and throws when it next needs more.
    if (!isReady() && result != CURLE_OK) throw HttpFailure(*error ? error : curl_easy_strerror(result));
  }

  static std::size_t TakeHeaderLine(const char* line, std::size_t size, std::size_t count, void* exchange) {
    static_cast<Exchange*>(exchange)->TakeHeader(std::string_view(line, size * count));
    return size * count;
  }
  void TakeHeader(std::string_view line);
  static std::size_t TakeBody(const char* bytes, std::size_t size, std::size_t count, void* exchange) {
    auto& self = *static_cast<Exchange*>(exchange);
    auto& body = self.arrived.bytes;
    // The refused piece stays with the library, which offers it again after Resume. With 250 KiB
    // here, 16 more would make 266 and pause. An empty buffer takes a piece of whatever size, or
    // the transfer could stall for good.
    if (!body.empty() && body.size() + size * count > MostAhead) {
      self.isHeldUp = true;
      return CURL_WRITEFUNC_PAUSE;
    }
    body.insert(body.end(), bytes, bytes + size * count);
    return size * count;
  }
  // The library hands over at once what it was holding.
  void Resume() {
    // Cleared before the call, because TakeBody may run inside it and set the flag again.
    if (!std::exchange(isHeldUp, false)) return;
    if (auto code = curl_easy_pause(connection.easy.get(), CURLPAUSE_CONT); code != CURLE_OK)
      throw HttpFailure(curl_easy_strerror(code));
  }

  std::shared_ptr<HttpClient::Connections> connections;
  std::chrono::nanoseconds timeout;
  HttpMessage message;
  base::Cancellation cancellation;
  uint64_t wake = 0;
  // Declared before the lines and the form, so that these are freed before the handle if Prepare
  // throws.
  Connection connection;
  std::unique_ptr<curl_slist, Close::List> lines;
  std::unique_ptr<curl_mime, Close::Mime> form;
  std::vector<PartReader> parts;
  char error[CURL_ERROR_SIZE] = "";

  bool isDone = false;
  CURLcode result = CURLE_OK;
  bool hasHeaders = false;
  bool isHeldUp = false;
  int32_t status = 0;
  std::vector<HttpHeader> headers;
  struct {
    std::vector<uint8_t> bytes;
    // How much of them the caller has had.
    std::size_t given = 0;
  } arrived;
};

void HttpResponse::Exchange::Prepare() {
  Set(CURLOPT_ERRORBUFFER, error);
  // Keeps the library from using signals, which would disturb other threads.
  Set(CURLOPT_NOSIGNAL, 1L);
  Set(CURLOPT_BUFFERSIZE, ReadSize);
  Set(CURLOPT_HTTP_VERSION, long(CURL_HTTP_VERSION_1_1));
  Set(CURLOPT_PROTOCOLS_STR, "http,https");
  Set(CURLOPT_FOLLOWLOCATION, 1L);
  Set(CURLOPT_MAXREDIRS, 50L);
  // Nobody is led from a safe connection to an open one.
  bool isSafe = base::SameLetters(std::string_view(message.Url).substr(0, 6), "https:");
  Set(CURLOPT_REDIR_PROTOCOLS_STR, isSafe ? "https" : "http,https");
  // Otherwise a proxy's answer to CONNECT would reach TakeHeader like the server's own.
  Set(CURLOPT_SUPPRESS_CONNECT_HEADERS, 1L);
  Set(CURLOPT_HEADERFUNCTION, &TakeHeaderLine);
  Set(CURLOPT_HEADERDATA, this);
  Set(CURLOPT_WRITEFUNCTION, &TakeBody);
  Set(CURLOPT_WRITEDATA, this);
  Set(CURLOPT_URL, message.Url.c_str());
  PrepareMethod();
  for (auto& [name, value] : message.Headers) AddHeader(name + ": " + value);
  // Comes after PrepareMethod and the loop, which both add lines. The library doesn't copy the
  // list, so it stays in `lines` until the exchange ends.
  Set(CURLOPT_HTTPHEADER, lines.get());
}

void HttpResponse::Exchange::PrepareMethod() {
  if (message.Method == "HEAD") {
    Set(CURLOPT_NOBODY, 1L);
  } else if (message.Method == "POST") {
    // The library knows which redirects turn this one into a GET.
    Set(CURLOPT_POST, 1L);
  } else if (message.Method != "GET" || message.Content) {
    // Also for a GET with content, which setting the body below would otherwise turn into a POST.
    Set(CURLOPT_CUSTOMREQUEST, message.Method.c_str());
  }
  auto* content = message.Content.get();
  if (content && content->IsMultipart) return PrepareForm();
  if (content) {
    // A name with nothing after the colon removes the header that the library would add by itself.
    AddHeader("Content-Type:" + (content->ContentType.empty() ? "" : " " + content->ContentType.Str()));
  }
  if (content || message.Method == "POST" || message.Method == "PUT") {
    static constexpr uint8_t Nothing = 0;
    Set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(content ? content->Bytes.size() : 0));
    // A null pointer would make the library ask a read callback for the body, hence the address of
    // Nothing for an empty one. The bytes aren't copied; the message keeps them alive.
    Set(CURLOPT_POSTFIELDS, content && !content->Bytes.empty() ? content->Bytes.data() : &Nothing);
    // Large bodies would wait a second for a server that doesn't answer the question.
    AddHeader("Expect:");
  }
}

void HttpResponse::Exchange::PrepareForm() {
  auto& content = *message.Content;
  form.reset(curl_mime_init(connection.easy.get()));
  // The library keeps the address of each reader, so the vector must not grow past this and move
  // them.
  parts.reserve(content.Parts.size());
  for (auto& part : content.Parts) {
    auto& reader = parts.emplace_back(&part);
    // Content that was sent before has to start again at each part's beginning, which a Source
    // without seeking can't do.
    if (content.IsUsed && !reader.Rewind()) throw HttpFailure("The body can be read only once");
    auto* field = curl_mime_addpart(form.get());
    curl_mime_name(field, part.Name.c_str());
    if (!part.FileName.IsNull()) curl_mime_filename(field, part.FileName.c_str());
    if (!part.Mime.IsNull()) curl_mime_type(field, part.Mime.c_str());
    curl_mime_data_cb(field, reader.Length(), &PartReader::Read, &PartReader::Seek, nullptr, &reader);
  }
  content.IsUsed = true;
  Set(CURLOPT_MIMEPOST, form.get());
  if (!content.ContentType.IsNull()) AddHeader("Content-Type: " + content.ContentType.Str());
  AddHeader("Expect:");
}

// Gets the lines of interim answers and redirects as well as those of the final answer. A status
// line discards what came before it, and an empty line decides whether this was the answer for the
// caller.
void HttpResponse::Exchange::TakeHeader(std::string_view line) {
  // What follows a body in chunks.
  if (hasHeaders) return;
  if (line.starts_with("HTTP/")) {
    headers.clear();
    // In "HTTP/1.1 404 Not Found" the space is at 8, and the three characters from 9 give 404.
    status =
        base::ParseNumber<int32_t>(line.substr(std::min(line.find(' ') + 1, line.size()), 3)).value_or(0);
    return;
  }
  line = base::Trim(line);
  auto find = [&](std::string_view name) {
    return std::ranges::find_if(headers, [&](auto& header) { return base::SameLetters(header.Name, name); });
  };
  if (line.empty()) {
    // The library goes on by itself after an interim answer and a redirect, but not to an empty address.
    auto location = find("Location");
    bool isRedirect = status >= 300 && status < 400 && location != headers.end() &&
                      std::ranges::any_of(location->Values, [](auto& address) { return !address.empty(); });
    // So 100, or 302 with an address, leaves this false and the next status line begins anew; 200,
    // or 304 without Location, sets it.
    hasHeaders = status >= 200 && !isRedirect;
    return;
  }
  auto colon = line.find(':');
  if (colon == line.npos) return;
  auto name = line.substr(0, colon);
  auto header = find(name);
  if (header == headers.end()) header = headers.insert(header, {std::string(name), {}});
  // Lines of the same name, in whatever case, gather in one header: two Set-Cookie lines give two
  // values, in order of arrival.
  header->Values.emplace_back(base::Trim(line.substr(colon + 1)));
}

HttpResponse::HttpResponse(std::unique_ptr<Exchange> exchange)
    : StatusCode(exchange->status), Headers(std::move(exchange->headers)), exchange_(std::move(exchange)) {}
// Defined here because unique_ptr can delete an Exchange only where the type is complete.
HttpResponse::~HttpResponse() = default;

const HttpHeader* HttpResponse::Find(std::string_view name) const {
  auto header =
      std::ranges::find_if(Headers, [&](auto& header) { return base::SameLetters(header.Name, name); });
  return header == Headers.end() ? nullptr : &*header;
}

int64_t HttpResponse::ContentLength() const {
  auto* header = Find("Content-Length");
  if (!header) return -1;
  // TakeHeader adds each header together with a value, so there is a front. Text that isn't a
  // number counts as an unknown length.
  return base::ParseNumber<int64_t>(header->Values.front()).value_or(-1);
}

// The span points into the exchange's buffer and may be gone after the next Read. Unless `most` is
// 0, an empty one means that the body has ended.
std::span<const uint8_t> HttpResponse::Read(std::size_t most) {
  auto& [body, given] = exchange_->arrived;
  exchange_->cancellation.ThrowIfCancelled();
  if (given == body.size()) {
    // Emptied before Resume, which may run TakeBody at once: only an empty buffer is sure to
    // accept the piece held back.
    body.clear();
    given = 0;
    exchange_->Resume();
    exchange_->Work([&] { return !body.empty(); });
  }
  auto bytes = std::span(body).subspan(given);
  bytes = bytes.first(std::min(bytes.size(), most));
  given += bytes.size();
  return bytes;
}

HttpClient::HttpClient(base::TimeSpan timeout)
    : connections_(std::make_shared<Connections>()), timeout_(timeout) {
  // Runs once for the process, even when several threads create clients together. The code is
  // kept, so after a failure later clients throw too.
  static const CURLcode started = curl_global_init(CURL_GLOBAL_DEFAULT);
  if (started != CURLE_OK) throw HttpFailure(curl_easy_strerror(started));
}

std::unique_ptr<HttpResponse> HttpClient::Send(HttpMessage message, const base::Cancellation& cancellation) {
  auto exchange = std::make_unique<HttpResponse::Exchange>(*this, std::move(message), cancellation);
  exchange->Work([&] { return exchange->hasHeaders; });
  // A transfer can end without an error and still bring no final headers.
  if (!exchange->hasHeaders) throw HttpFailure("The answer has no headers");
  return std::unique_ptr<HttpResponse>(new HttpResponse(std::move(exchange)));
}

void HttpClient::CheckUrl(const std::string& url) {
  std::unique_ptr<CURLU, Close::Url> parsed(curl_url());
  auto code = curl_url_set(parsed.get(), CURLUPART_URL, url.c_str(), CURLU_NON_SUPPORT_SCHEME);
  if (code != CURLUE_OK) throw std::invalid_argument(url + ": " + curl_url_strerror(code));
}

}
