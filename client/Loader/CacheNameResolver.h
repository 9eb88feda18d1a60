#pragma once

// Where a downloaded file lies. Its name there tells nothing about it: the hashes of its path and folder, in
// one of sixteen folders.

#include <mutex>
#include <string>
#include <string_view>
#include <unordered_map>

namespace Vorn {

// A resource as the published list calls it: in lower case, with forward slashes and the ending ".lzh".
// Screens leave the ending out and write capitals as they like.
std::string ResourcePath(std::string_view name);

class CacheNameResolver {
public:
  struct CacheName {
    // The hashes of the folder and of the whole name, and the full path made of them.
    std::string DirectoryName, FileName, CachePath;
  };

  // Throws std::runtime_error when another name has the same place.
  static std::string Resolve(std::string_view name);
  static CacheName GenerateName(std::string_view name);
  // Forgets which names there were.
  static void Initialize();

private:
  static inline std::mutex mutex_;
  static inline std::unordered_map<std::string, std::string> nameResolveTable_;
  // By place.
  static inline std::unordered_map<std::string, std::string> locals_;
};

}
