/*
 * Keeps the addresses of all living objects, so that the entry points can test a handle before
 * they touch it. Construction enters an object and destruction removes it; an unknown handle
 * yields null, false or 0.
 */
#include "native/Object.h"

#include <mutex>
#include <random>
#include <unordered_set>

#include "native/api/Entries.h"

namespace native {
namespace {

// One lock guards both the set and the random numbers.
struct Living {
  std::mutex lock;
  std::unordered_set<void*> objects;
  std::mt19937_64 chance{std::random_device{}()};
};

// Never destroyed, since objects may outlive the library's other globals.
Living& TheLiving() {
  static auto& living = *new Living;
  return living;
}

PUID_REF NewIdentity() {
  auto& living = TheLiving();
  std::lock_guard hold(living.lock);
  uint64_t first = living.chance();
  // The first number is split into 32, 16 and 16 bits; the second fills the rest.
  return {uint32_t(first), uint16_t(first >> 32), uint16_t(first >> 48), living.chance()};
}

}

// NewIdentity has let go of the lock before the body takes it; one thread can't lock it twice.
Object::Object() : identity(NewIdentity()) {
  std::lock_guard hold(TheLiving().lock);
  TheLiving().objects.insert(this);
}
Object::~Object() {
  std::lock_guard hold(TheLiving().lock);
  TheLiving().objects.erase(this);
}

// The lock covers only the lookup, so the caller has to keep the object alive while using it.
Object* Object::Find(void* handle) {
  std::lock_guard hold(TheLiving().lock);
  return TheLiving().objects.contains(handle) ? static_cast<Object*>(handle) : nullptr;
}

const PUID_REF* QltGetPUID(void* handle) {
  auto* object = Object::Find(handle);
  return object ? &object->identity : nullptr;
}
// Two unknown handles are never equal, even if they are the same.
bool QltEqualsPUID(void* handle, void* other) {
  auto *a = Object::Find(handle), *b = Object::Find(other);
  return a && b && a->identity == b->identity;
}
int32_t QltGetPuidRef(void* handle) {
  auto* object = Object::Find(handle);
  return object ? object->references.load() : 0;
}
int32_t QltRetainPuidRef(void* handle) {
  auto* object = Object::Find(handle);
  return object ? ++object->references : 0;
}
// Only counts: reaching 0 destroys nothing here.
int32_t QltReleasePuidRef(void* handle) {
  auto* object = Object::Find(handle);
  return object ? --object->references : 0;
}
void QltSetPuidRef(void* handle, int32_t count) {
  if (auto* object = Object::Find(handle)) object->references = count;
}

}
