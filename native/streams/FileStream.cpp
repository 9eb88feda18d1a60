/*
 * Opens a path as an unbuffered Stream over a POSIX file descriptor. ExtraQueltoStreamFromFile
 * turns the mode bits into open flags, refuses directories, and gives the descriptor to a
 * FileStream, which owns it from then on. Reads and writes are cut to at most 1 GiB a call and
 * repeated when a signal interrupts them.
 */
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <memory>

#include "native/Try.h"
#include "native/api/Entries.h"
#include "native/streams/Stream.h"

namespace native {
namespace {

// A file without a buffer in between, so that a full disk shows in the write that meets it.
class FileStream : public Stream {
public:
  FileStream(int file, bool reads, bool writes) : file_(file), reads_(reads), writes_(writes) {}
  ~FileStream() override { Close(); }

  int64_t Read(uint8_t* buffer, int64_t count) override {
    return Repeat([&] { return ::read(file_, buffer, Step(count)); });
  }
  // All of them, unless the disk is full or broken.
  int64_t Write(const uint8_t* bytes, int64_t count) override {
    int64_t done = 0;
    while (done < count) {
      int64_t step = Repeat([&] { return ::write(file_, bytes + done, Step(count - done)); });
      // Bytes already written are reported first, and the error shows on the next call. If the
      // disk fills after 4096 of 10000, the answer is 4096; WriteFully then asks for the other
      // 5904 and gets -1.
      if (step <= 0) return done > 0 ? done : -1;
      done += step;
    }
    return done;
  }
  int64_t Seek(int64_t offset, SEEK_ORIGIN origin) override {
    int from = origin == SEEK_ORIGIN::END ? SEEK_END : origin == SEEK_ORIGIN::CURRENT ? SEEK_CUR : SEEK_SET;
    return ::lseek(file_, offset, from);
  }
  int64_t Position() override { return ::lseek(file_, 0, SEEK_CUR); }
  int64_t Length() override {
    struct stat about;
    return ::fstat(file_, &about) == 0 ? int64_t(about.st_size) : -1;
  }
  bool CanRead() const override { return file_ >= 0 && reads_; }
  bool CanWrite() const override { return file_ >= 0 && writes_; }
  // A move by 0 changes nothing, but it fails on a pipe, which can't seek.
  bool CanSeek() const override { return file_ >= 0 && ::lseek(file_, 0, SEEK_CUR) >= 0; }
  void Close() override {
    if (file_ >= 0) ::close(file_);
    // The -1 makes a second Close, such as the destructor's, do nothing, and lets later reads and
    // writes fail.
    file_ = -1;
  }

private:
  // More than this at once the system doesn't take.
  static size_t Step(int64_t count) { return size_t(std::min<int64_t>(count, 1 << 30)); }
  static int64_t Repeat(auto&& call) {
    int64_t result;
    do result = call();
    while (result < 0 && errno == EINTR);
    return result;
  }

  int file_;
  bool reads_;
  bool writes_;
};

// The bits of a FILE_MODE.
constexpr uint32_t Reads = 0x40000000, Writes = 0x20000000, Both = 0x10000000, Creates = 0x08000000,
                   Cuts = 0x04000000;

bool Has(FILE_MODE mode, uint32_t bit) { return (uint32_t(mode) & bit) != 0; }

}

Stream* ExtraQueltoStreamFromFile(const char* path, FILE_MODE mode) {
  if (!path) return nullptr;
  // Either bit of each pair is enough. A mode of 0x28000000 has Writes and Creates, and becomes
  // O_WRONLY with O_CREAT.
  bool reads = Has(mode, Reads | Both), writes = Has(mode, Writes | Both);
  if (!reads && !writes) return nullptr;
  int flags = O_CLOEXEC | (!writes ? O_RDONLY : reads ? O_RDWR : O_WRONLY);
  if (Has(mode, Creates)) flags |= O_CREAT;
  if (Has(mode, Cuts)) flags |= O_TRUNC;
  int file = ::open(path, flags, 0666);
  if (file < 0) return nullptr;
  struct stat about;
  // Opening a directory for reading succeeds, so it has to be turned away here.
  if (::fstat(file, &about) != 0 || S_ISDIR(about.st_mode)) return ::close(file), nullptr;
  Stream* stream = Try<Stream*>(nullptr, [&] { return new FileStream(file, reads, writes); });
  if (!stream) ::close(file);
  return stream;
}

void ExtraQueltoStreamDispose(Stream* stream) { delete stream; }

}
