#pragma once

// One HTTP exchange after the other, on the calling thread. Send returns as soon as the response's headers
// are in; its body is then read piece by piece from the connection, so that nothing holds a large download
// whole. Connections stay open for the next exchange, and any number of threads may send at once.
//
// Certificates are checked against the machine's own list, and only http and https are spoken, on redirects
// too.

#include <cstdint>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

#include "base/Stream.h"
#include "base/Task.h"
#include "base/Text.h"

namespace ツール {

struct HttpFailure : std::runtime_error {
  using std::runtime_error::runtime_error;
};
struct HttpTimeout : HttpFailure {
  using HttpFailure::HttpFailure;
};

// One field of a multipart form.
struct HttpPart {
  base::Text Name;
  base::Text FileName;
  base::Text Mime;
  base::List<uint8_t> Data;
  // Read instead of `Data` when set, from where it stood when the part was made.
  std::shared_ptr<base::Stream> Source;
  int64_t Start = 0;
};

// A body, as a form of several parts or as plain bytes.
struct HttpContent {
  base::Text ContentType;
  base::List<uint8_t> Bytes;
  bool IsMultipart = false;
  std::vector<HttpPart> Parts;
  // Whether a source has been read, so that the next exchange must rewind it.
  bool IsUsed = false;
};

struct HttpMessage {
  std::string Method;
  std::string Url;
  std::vector<std::pair<std::string, std::string>> Headers;
  // Null for none.
  std::shared_ptr<HttpContent> Content;
};

struct HttpHeader {
  std::string Name;
  std::vector<std::string> Values;
};

class HttpResponse {
public:
  ~HttpResponse();

  int32_t StatusCode = 0;
  std::vector<HttpHeader> Headers;
  // All values of that header, whatever the case of its name; null when the response lacks it.
  const HttpHeader* Find(std::string_view name) const;
  // −1 when the response doesn't tell.
  int64_t ContentLength() const;

  // The next bytes of the body, `most` of them at most, good until the next call; none at its end. Throws
  // HttpTimeout when nothing comes for the client's time-out, HttpFailure when the body breaks off, and
  // base::Cancelled.
  std::span<const uint8_t> Read(std::size_t most);

private:
  friend class HttpClient;
  struct Exchange;
  explicit HttpResponse(std::unique_ptr<Exchange> exchange);
  std::unique_ptr<Exchange> exchange_;
};

class HttpClient {
public:
  // How long the headers may take, and later each gap in the body.
  explicit HttpClient(base::TimeSpan timeout);

  // Throws as HttpResponse::Read does.
  std::unique_ptr<HttpResponse> Send(HttpMessage message, const base::Cancellation& cancellation);

  // Throws std::invalid_argument for what is no absolute address.
  static void CheckUrl(const std::string& url);

private:
  friend struct HttpResponse::Exchange;
  class Connections;
  std::shared_ptr<Connections> connections_;
  base::TimeSpan timeout_;
};

}
