/*
 * Serves the files of one folder over HTTP with libmicrohttpd, and on order spoils some answers by
 * cutting them short or changing a byte. The library's threads call Answer, which maps the address
 * to a path, opens the file, asks Take whether an order applies and picks the response. Several
 * answers can run at once, so the orders are touched only under the mutex.
 */
#include "server/Content/ContentServer.h"

#include <algorithm>
#include <stdexcept>

#include <arpa/inet.h>
#include <fcntl.h>
#include <microhttpd.h>
#include <sys/stat.h>
#include <unistd.h>

#include "base/Home.h"

namespace server {

namespace {

constexpr unsigned Threads = 4;
// A connection on which nothing has moved for so long is closed. Without a limit one that broke off within
// its request would stay for ever, keep its place from others and hold up the server's end.
constexpr unsigned MostSilence = 10;
// Each may take 32 KB. Somebody who opens a thousand leaves room for the players.
constexpr unsigned MostConnections = 4000;

// A queued response is held by the library too, so this gives up only our own reference. Each
// response is thus made for one answer and must not be used after this call.
int Reply(MHD_Connection* connection, unsigned status, MHD_Response* response) {
  auto queued = MHD_queue_response(connection, status, response);
  MHD_destroy_response(response);
  return queued;
}

int ReplyEmpty(MHD_Connection* connection, unsigned status) {
  return Reply(connection, status, MHD_create_response_from_buffer(0, nullptr, MHD_RESPMEM_PERSISTENT));
}

// A file that claims its full length and ends in the middle.
MHD_Response* MakeCutResponse(int file, uint64_t size) {
  struct Source {
    int file;
    uint64_t end;
  };
  // pread takes its position from the library, so nothing depends on the file's own offset. A file
  // that has shrunk reads as 0 bytes; that is turned into an error, since 0 would only make the
  // library ask again.
  auto read = [](void* context, uint64_t position, char* buffer, size_t room) -> ssize_t {
    auto& source = *static_cast<Source*>(context);
    if (position >= source.end) return MHD_CONTENT_READER_END_WITH_ERROR;
    auto count = pread(source.file, buffer, std::min<uint64_t>(room, source.end - position), off_t(position));
    return count > 0 ? count : MHD_CONTENT_READER_END_WITH_ERROR;
  };
  auto free = [](void* context) {
    auto* source = static_cast<Source*>(context);
    close(source->file);
    delete source;
  };
  // The header gives the full size while the reader stops at half: of 1001 bytes, 500 are sent
  // before the connection breaks off.
  return MHD_create_response_from_callback(size, 32768, read, new Source{file, size / 2}, free);
}

// The content must not be empty, which Answer makes sure of. Of 5 bytes the third is changed, and
// the length stays right. The library copies the bytes because `content` ends with this call.
MHD_Response* MakeAlteredResponse(std::string content) {
  content[content.size() / 2] ^= 1;
  return MHD_create_response_from_buffer(content.size(), content.data(), MHD_RESPMEM_MUST_COPY);
}

}

ContentServer::ContentServer(std::filesystem::path folder, int32_t port) : folder_(std::move(folder)) {
  auto answer = [](void* self, MHD_Connection* connection, const char* url, const char* method, const char*,
                   const char*, size_t*, void**) {
    return MHD_Result(static_cast<ContentServer*>(self)->Answer(connection, url, method));
  };
  // Port 0 lets the system choose a free one, so the real number is read back from the daemon
  // below.
  for (int32_t wanted : {port, 0}) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(uint16_t(wanted));
    daemon_ = MHD_start_daemon(MHD_USE_AUTO_INTERNAL_THREAD, 0, nullptr, nullptr, answer, this,
                               MHD_OPTION_SOCK_ADDR, &address, MHD_OPTION_THREAD_POOL_SIZE, Threads,
                               MHD_OPTION_CONNECTION_TIMEOUT, MostSilence, MHD_OPTION_CONNECTION_LIMIT,
                               MostConnections, MHD_OPTION_END);
    if (daemon_) break;
  }
  if (!daemon_) throw std::runtime_error("The content server finds no port to listen on");
  port_ = MHD_get_daemon_info(daemon_, MHD_DAEMON_INFO_BIND_PORT)->port;
}

// Stops the threads before the members that they use are destroyed.
ContentServer::~ContentServer() { MHD_stop_daemon(daemon_); }

int ContentServer::Answer(MHD_Connection* connection, std::string_view url, std::string_view method) {
  if (method != "GET" && method != "HEAD") return ReplyEmpty(connection, MHD_HTTP_METHOD_NOT_ALLOWED);
  auto path = Find(url);
  int file = path ? open(path->c_str(), O_RDONLY | O_CLOEXEC) : -1;
  if (file < 0) return ReplyEmpty(connection, MHD_HTTP_NOT_FOUND);
  struct stat facts{};
  if (fstat(file, &facts) != 0 || !S_ISREG(facts.st_mode)) {
    close(file);
    return ReplyEmpty(connection, MHD_HTTP_NOT_FOUND);
  }
  auto size = uint64_t(facts.st_size);
  // Only a GET uses up an order, since a HEAD carries no content. If both kinds are ordered for a
  // file, the alterations come first and the cuts wait.
  if (method == "GET" && size > 0 && Take(alterations_, url)) {
    close(file);
    return Reply(connection, MHD_HTTP_OK, MakeAlteredResponse(base::ReadFile(*path)));
  }
  bool isCut = method == "GET" && Take(cuts_, url);
  // Either response closes the file.
  return Reply(connection, MHD_HTTP_OK,
               isCut ? MakeCutResponse(file, size) : MHD_create_response_from_fd64(size, file));
}

std::optional<std::filesystem::path> ContentServer::Find(std::string_view url) const {
  auto path = folder_;
  // The leading slash has to go, because appending an absolute path would replace the folder.
  // "/a/b" leads to a/b in the folder, while any ".." gives nothing.
  for (auto& part : std::filesystem::path(url).relative_path()) {
    if (part == "..") return std::nullopt;
    path /= part;
  }
  return path;
}

// Replaces what is left of an earlier order for the same ending; the numbers aren't added up.
void ContentServer::Order(Orders& orders, const std::string& ending, int32_t times) {
  std::lock_guard lock(mutex_);
  orders[ending] = times;
}

// An order for 2 answers counts down to 1, then to 0, where it is erased; both calls return true.
bool ContentServer::Take(Orders& orders, std::string_view url) {
  std::lock_guard lock(mutex_);
  auto found = std::ranges::find_if(orders, [&](auto& order) { return url.ends_with(order.first); });
  if (found == orders.end()) return false;
  if (--found->second <= 0) orders.erase(found);
  return true;
}

}
