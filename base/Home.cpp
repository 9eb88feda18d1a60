#include "base/Home.h"

#include <cerrno>
#include <cstdlib>
#include <mutex>
#include <system_error>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace base {

namespace {

namespace fs = std::filesystem;

struct HomeState {
  std::mutex mutex;
  fs::path path;
};

HomeState& TheHome() {
  static HomeState& state = *new HomeState;
  return state;
}

fs::path Chosen() {
  auto variable = [](const char* name) {
    const char* value = std::getenv(name);
    return fs::path(value ? value : "");
  };
  if (auto home = variable("VORN_HOME"); !home.empty()) return fs::absolute(home);
  if (auto data = variable("XDG_DATA_HOME"); data.is_absolute()) return data / "vorn";
  if (auto user = variable("HOME"); !user.empty()) return fs::absolute(user) / ".local/share/vorn";
  throw std::system_error(std::make_error_code(std::errc::no_such_file_or_directory),
                          "Neither VORN_HOME nor HOME names a folder");
}

[[noreturn]] void Fail(const fs::path& path, const char* what) {
  throw std::system_error(errno, std::generic_category(), path.string() + " " + what);
}

struct Descriptor {
  int number;
  explicit Descriptor(int number) : number(number) {}
  Descriptor(const Descriptor&) = delete;
  ~Descriptor() {
    if (number >= 0) close(number);
  }
};

// Opens the file beside `path` that is to replace it, and keeps other writers of the same path waiting.
int OpenBeside(const fs::path& beside, mode_t mode) {
  for (;;) {
    int file = open(beside.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC | O_NOFOLLOW, mode);
    if (file < 0) return file;
    flock(file, LOCK_EX);
    // Whoever held the lock before has renamed this file: it is no longer ours to write.
    struct stat mine, there;
    if (fstat(file, &mine) == 0 && stat(beside.c_str(), &there) == 0 && mine.st_ino == there.st_ino)
      return file;
    close(file);
  }
}

}

fs::path Home::Path() {
  std::lock_guard lock(TheHome().mutex);
  auto& path = TheHome().path;
  if (path.empty()) path = Chosen();
  std::error_code fault;
  if (!fs::exists(path, fault)) {
    fs::create_directories(path, fault);
    if (!fault) fs::permissions(path, fs::perms::owner_all, fault);
    if (fault) throw std::system_error(fault, "The folder " + path.string() + " can't be made");
  }
  return path;
}

void Home::Set(fs::path path) {
  std::lock_guard lock(TheHome().mutex);
  TheHome().path = path.empty() ? path : fs::absolute(path);
}

std::string ReadFile(const fs::path& path) {
  Descriptor file(open(path.c_str(), O_RDONLY | O_CLOEXEC));
  if (file.number < 0) Fail(path, "can't be opened");
  struct stat about;
  std::string content;
  // One byte more, so that finding the end doesn't move all that has been read.
  if (fstat(file.number, &about) == 0 && about.st_size > 0) content.resize(size_t(about.st_size) + 1);
  size_t size = 0;
  // The size is a hint: the file may grow meanwhile, and some files have none.
  for (;;) {
    if (size == content.size()) content.resize(size + 4096);
    ssize_t count = read(file.number, content.data() + size, content.size() - size);
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) Fail(path, "can't be read");
    if (count == 0) break;
    size += size_t(count);
  }
  content.resize(size);
  return content;
}

void ReplaceFile(const fs::path& path, std::string_view content, bool isPrivate) {
  if (path.has_parent_path()) fs::create_directories(path.parent_path());
  fs::path beside = path;
  beside += ".new";
  Descriptor file(OpenBeside(beside, isPrivate ? 0600 : 0666));
  if (file.number < 0) Fail(path, "can't be written");
  auto fail = [&] {
    int error = errno;
    unlink(beside.c_str());
    errno = error;
    Fail(path, "can't be written");
  };
  // A writer that was killed may have left its half behind.
  if (ftruncate(file.number, 0) || (isPrivate && fchmod(file.number, 0600))) fail();
  for (auto rest = content; !rest.empty();) {
    ssize_t count = write(file.number, rest.data(), rest.size());
    if (count < 0 && errno != EINTR) fail();
    if (count > 0) rest.remove_prefix(size_t(count));
  }
  if (fsync(file.number) || rename(beside.c_str(), path.c_str())) fail();
  // The new name is safe only when its folder is.
  Descriptor folder(
      open(path.has_parent_path() ? path.parent_path().c_str() : ".", O_RDONLY | O_DIRECTORY | O_CLOEXEC));
  if (folder.number >= 0) fsync(folder.number);
}

}
