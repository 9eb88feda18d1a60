#pragma once

#include <csignal>

#include <sys/resource.h>

// While it lives, no file that this program writes grows beyond so many bytes.
class NoRoom {
public:
  explicit NoRoom(rlim_t bytes) {
    std::signal(SIGXFSZ, SIG_IGN);
    getrlimit(RLIMIT_FSIZE, &before_);
    rlimit limit{bytes, before_.rlim_max};
    setrlimit(RLIMIT_FSIZE, &limit);
  }
  ~NoRoom() { setrlimit(RLIMIT_FSIZE, &before_); }
  NoRoom(const NoRoom&) = delete;

private:
  rlimit before_{};
};
