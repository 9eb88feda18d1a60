#include "client/Loader/IncomingFile.h"

#include <atomic>
#include <cerrno>
#include <system_error>

#include <fcntl.h>
#include <unistd.h>

#include "client/Loader/DownloadResourceCacheController.h"
#include "core/Tools/DownloadResourceKey.h"

namespace Vorn {

namespace fs = std::filesystem;

// Few large pieces are written in half the time that many small ones take.
constexpr int32_t PieceSize = 256 * 1024;

IncomingFile::NotSaved::NotSaved(int error)
    : IOException("File Not Saved: " + std::generic_category().message(error)) {}

std::shared_ptr<IncomingFile> IncomingFile::Of(ツール::QueltoHttp& http) {
  auto file = std::make_shared<IncomingFile>();
  http.OutputStream = file;
  http.RecieveBufferSize = PieceSize;
  return file;
}

IncomingFile::IncomingFile() : hash_(DownloadResourceKey::HashSeed) {
  // Numbers begin anew with every run, and so take the place of what a killed one has left.
  static std::atomic<int> last = 0;
  path_ = fs::path(DownloadResourceCacheController::CachePath()) / "incoming" / std::to_string(++last);
}
IncomingFile::~IncomingFile() {
  IncomingFile::Dispose();
  std::error_code ignored;
  fs::remove(path_, ignored);
}

void IncomingFile::Write(std::span<const uint8_t> bytes) {
  if (file_ < 0) {
    std::error_code ignored;
    fs::create_directories(path_.parent_path(), ignored);
    file_ = open(path_.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0666);
    if (file_ < 0) Fail(errno);
  }
  hash_.Update(bytes);
  length_ += int64_t(bytes.size());
  while (!bytes.empty()) {
    auto count = write(file_, bytes.data(), bytes.size());
    if (count < 0 && errno != EINTR) Fail(errno);
    if (count > 0) bytes = bytes.subspan(std::size_t(count));
  }
}

void IncomingFile::Fail(int error) {
  hasFailed_ = true;
  throw NotSaved(error);
}

void IncomingFile::Dispose() {
  if (file_ >= 0) close(std::exchange(file_, -1));
}

bool IncomingFile::IsWhole(const DownloadResource& resource) const {
  return length_ > 0 && hash_.Digest() == resource.crc;
}

void IncomingFile::MoveTo(const fs::path& place) {
  std::error_code error;
  fs::create_directories(place.parent_path(), error);
  if (!error) fs::rename(path_, place, error);
  if (error) Fail(error.value());
}

}
