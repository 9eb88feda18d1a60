#pragma once

// What writing and reading packed folders share.

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/Stream.h"

namespace pack {

inline constexpr std::string_view SealedEnding = ".sealed";
// An archive knows its records by hashes only. So that it can be unpacked, each name is kept in such a tag.
inline constexpr const char* NameTag = "TNAM";

// In bytes of what is read.
using Progress = std::function<void(int64_t done, int64_t all)>;

// What a command has to tell.
struct Outcome {
  // How many went well; each record of an archive counts.
  std::size_t files = 0;
  std::vector<std::string> lines;
  std::vector<std::string> faults;
};

struct FolderFile {
  std::filesystem::path path;
  // From the folder on: "sprite/item.png".
  std::string name;
  int64_t size = 0;
};

// By name, without those at or below `target`: what a command writes is never what it reads.
std::vector<FolderFile> FilesOf(const std::filesystem::path& folder,
                                const std::filesystem::path& target = {});
int64_t SizeOf(const std::vector<FolderFile>& files);

// For the codecs, which work on whole buffers. Throws for a file that is too large for them.
base::List<uint8_t> ReadWhole(const FolderFile& file);

// As base::ReplaceFile, for content of any size: `write` fills a file beside the old one, which stays whole
// when it throws.
void ReplaceFileBy(const std::filesystem::path& path,
                   const std::function<void(std::shared_ptr<base::Stream> file)>& write);

}
