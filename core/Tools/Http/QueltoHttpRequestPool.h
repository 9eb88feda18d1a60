#pragma once

#include <cstdint>
#include <mutex>
#include <unordered_set>

namespace ツール {

class QueltoHttp;

// All requests that have been made and haven't ended. The downloader holds back while there are too many, and
// aborts them all when the program ends.
class QueltoHttpRequestPool {
public:
  static QueltoHttpRequestPool& ﾃﾞｽ蔵();

  // A request enters when it is made, and leaves at the end of its first run or when it is disposed.
  void Add(QueltoHttp& request);
  void Remove(QueltoHttp& request);
  // The same for one that may have left before.
  bool Forget(QueltoHttp& request);

  int32_t Count() const;
  // Cancels every run that wasn't started with a cancellation of the caller's own.
  void AbortAll();

private:
  mutable std::mutex mutex_;
  // Each leaves before it dies.
  std::unordered_set<QueltoHttp*> requests_;
};

}
