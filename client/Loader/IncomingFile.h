#pragma once

// A file that is still coming over the line. It grows out of sight, and only a whole one is moved to its
// place: whoever looks there finds the old file or the new one, even if the program is killed. What isn't
// moved goes with this object.

#include <filesystem>

#include "base/Stream.h"
#include "core/QueltoSharp/Ciphers/QueltoHash.h"
#include "core/Tools/Assets/DownloadResource.h"
#include "core/Tools/Http/QueltoHttp.h"

namespace Vorn {

class IncomingFile final : public base::Stream {
public:
  // Deletes what a run that was killed has left.
  static void RemoveLeftovers();
  // What the request receives from now on goes into a new file.
  static std::shared_ptr<IncomingFile> Of(ツール::QueltoHttp& http);

  IncomingFile();
  ~IncomingFile() override;
  IncomingFile(const IncomingFile&) = delete;

  // Compares what has come with the published digest.
  bool IsWhole(const DownloadResource& resource) const;
  // Throws NotSaved.
  void MoveTo(const std::filesystem::path& place);
  // The disk, not the line, was what failed.
  bool HasFailed() const { return bool(failure_); }
  // It has no room, or none for this user, or none for a file of this size.
  bool IsDiskFull() const;

  struct NotSaved : base::IOException {
    explicit NotSaved(std::error_code error);
  };

  bool CanRead() const override { return false; }
  bool CanWrite() const override { return true; }
  bool CanSeek() const override { return false; }
  int64_t Length() const override { return length_; }
  int64_t Position() const override { return length_; }
  int64_t Read(std::span<uint8_t>) override { throw base::NotImplementedException("It is being written"); }
  int64_t Seek(int64_t, base::SeekOrigin) override {
    throw base::NotImplementedException("It is being written");
  }
  // Throws NotSaved.
  void Write(std::span<const uint8_t> bytes) override;
  void Dispose() override;

private:
  void Open();
  [[noreturn]] void Fail(std::error_code error);

  std::filesystem::path path_;
  int file_ = -1;
  int64_t length_ = 0;
  std::error_code failure_;
  QueltoSharp::QueltoHash hash_;
};

}
