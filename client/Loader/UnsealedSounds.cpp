#include "client/Loader/UnsealedSounds.h"

#include "base/Home.h"
#include "client/Loader/AssetDecoder.h"
#include "client/Loader/CacheNameResolver.h"

namespace Vorn {

namespace {

std::unique_ptr<base::Stream> Unseal(const std::string& name) {
  auto sealed = base::ReadFile(CacheNameResolver::Resolve(name));
  return AssetDecoder::DecodeToStream(name, {reinterpret_cast<const uint8_t*>(sealed.data()), sealed.size()});
}

}

std::unique_ptr<base::Stream> UnsealedSounds::Take(const std::string& name) {
  {
    std::lock_guard lock(mutex_);
    if (auto prepared = prepared_.extract(name)) return std::move(prepared.mapped());
  }
  return Unseal(name);
}

void UnsealedSounds::Prepare(const std::string& name) {
  auto sound = Unseal(name);
  std::lock_guard lock(mutex_);
  prepared_.insert_or_assign(name, std::move(sound));
}

void UnsealedSounds::Clear() {
  std::lock_guard lock(mutex_);
  prepared_.clear();
}

}
