#include "core/QueltoSharp/Binding/Stub.h"

#include <dlfcn.h>

#include <mutex>
#include <string>

namespace QueltoSharp {

void* ResolveEntry(const char* exportName) {
  static std::mutex lock;
  static void* library = nullptr;
  std::lock_guard hold(lock);
  if (!library) {
    std::string file = std::string("lib") + Symbol::libquelto_so + ".so";
    library = dlopen(file.c_str(), RTLD_NOW | RTLD_LOCAL);
    if (!library) throw DllNotFoundException(std::string(Symbol::libquelto_so) + ": " + dlerror());
  }
  void* entry = dlsym(library, exportName);
  if (!entry) throw EntryPointNotFoundException(std::string(exportName) + " in " + Symbol::libquelto_so);
  return entry;
}

}
