#pragma once

// For a lock that is taken before the database's. Two threads that took the two in opposite orders would wait
// for each other for ever, so within a change or a read it can't be taken.

#include <mutex>
#include <stdexcept>

#include "server/State/Database.h"

namespace server {

class OuterMutex {
public:
  void lock() {
    if (Database::IsHeld())
      throw std::logic_error("This lock comes before the database's: take it outside of the change or read");
    mutex_.lock();
  }
  void unlock() { mutex_.unlock(); }

private:
  std::mutex mutex_;
};

}
