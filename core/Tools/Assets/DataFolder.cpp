/*
 * Keeps one folder path behind a lock and hands out copies, so a later Set doesn't change a path
 * that somebody already holds.
 */
#include "core/Tools/Assets/DataFolder.h"

#include <mutex>

namespace Vorn {
namespace {

struct Place {
  std::mutex mutex;
  std::filesystem::path path = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "data";
};

// Made at the first call, by Path or Set.
Place& ThePlace() {
  static Place place;
  return place;
}

}

std::filesystem::path DataFolder::Path() {
  std::lock_guard lock(ThePlace().mutex);
  return ThePlace().path;
}
void DataFolder::Set(std::filesystem::path path) {
  std::lock_guard lock(ThePlace().mutex);
  ThePlace().path = std::move(path);
}

}
