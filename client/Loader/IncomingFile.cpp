#include "client/Loader/IncomingFile.h"

#include <atomic>
#include <cerrno>
#include <system_error>

#include <fcntl.h>
#include <fmt/format.h>
#include <unistd.h>

#include "client/Loader/DownloadResourceCacheController.h"
#include "core/Tools/Assets/DownloadResourceKey.h"

namespace Vorn {

namespace fs = std::filesystem;

namespace {

// Few large pieces are written in half the time that many small ones take.
constexpr int32_t PieceSize = 256 * 1024;

fs::path Folder() { return fs::path(DownloadResourceCacheController::CachePath()) / "incoming"; }
std::error_code LastError() { return {errno, std::generic_category()}; }

}

IncomingFile::NotSaved::NotSaved(std::error_code error) : IOException("File Not Saved: " + error.message()) {}

void IncomingFile::RemoveLeftovers() {
  std::error_code ignored;
  fs::remove_all(Folder(), ignored);
}

std::shared_ptr<IncomingFile> IncomingFile::Of(ツール::QueltoHttp& http) {
  auto file = std::make_shared<IncomingFile>();
  http.OutputStream = file;
  http.RecieveBufferSize = PieceSize;
  return file;
}

IncomingFile::IncomingFile() : hash_(DownloadResourceKey::HashSeed) {
  // The digest is taken on the way, so a second program writing into the same file would go unnoticed.
  static std::atomic<int> last = 0;
  path_ = Folder() / fmt::format("{}-{}", getpid(), ++last);
}
IncomingFile::~IncomingFile() {
  IncomingFile::Dispose();
  std::error_code ignored;
  fs::remove(path_, ignored);
}

void IncomingFile::Open() {
  std::error_code error;
  fs::create_directories(path_.parent_path(), error);
  if (error) Fail(error);
  file_ = open(path_.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0666);
  if (file_ < 0) Fail(LastError());
}

void IncomingFile::Write(std::span<const uint8_t> bytes) {
  if (file_ < 0) Open();
  hash_.Update(bytes);
  length_ += int64_t(bytes.size());
  while (!bytes.empty()) {
    auto count = write(file_, bytes.data(), bytes.size());
    if (count < 0 && errno != EINTR) Fail(LastError());
    if (count > 0) bytes = bytes.subspan(std::size_t(count));
  }
}

void IncomingFile::Fail(std::error_code error) {
  failure_ = error;
  throw NotSaved(error);
}

bool IncomingFile::IsDiskFull() const {
  return failure_.value() == ENOSPC || failure_.value() == EDQUOT || failure_.value() == EFBIG;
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
  if (error) Fail(error);
}

}
