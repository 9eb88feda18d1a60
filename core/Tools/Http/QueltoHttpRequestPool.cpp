#include "core/Tools/Http/QueltoHttpRequestPool.h"

#include <vector>

#include "base/Format.h"
#include "base/Log.h"
#include "core/Tools/Http/QueltoHttp.h"

namespace ツール {

QueltoHttpRequestPool& QueltoHttpRequestPool::ﾃﾞｽ蔵() {
  // Requests may still be on their way while the program ends.
  static auto& pool = *new QueltoHttpRequestPool;
  return pool;
}

void QueltoHttpRequestPool::Add(QueltoHttp& request) {
  std::lock_guard lock(mutex_);
  if (!requests_.insert(&request).second)
    base::Log::Error(base::Format("やばい: 重複httpが来た {0}", request.Uri));
}
bool QueltoHttpRequestPool::Forget(QueltoHttp& request) {
  std::lock_guard lock(mutex_);
  return requests_.erase(&request) > 0;
}
void QueltoHttpRequestPool::Remove(QueltoHttp& request) {
  if (!Forget(request)) base::Log::Error(base::Format("やばい: 非管理httpが来た {0}", request.Uri));
}

int32_t QueltoHttpRequestPool::Count() const {
  std::lock_guard lock(mutex_);
  return int32_t(requests_.size());
}

void QueltoHttpRequestPool::AbortAll() {
  std::vector<base::Cancellation> sources;
  {
    std::lock_guard lock(mutex_);
    for (auto* request : requests_) {
      if (auto source = request->Source()) sources.push_back(*source);
    }
  }
  // Outside, since whoever is cancelled leaves this list.
  for (auto& source : sources) source.Cancel();
}

}
