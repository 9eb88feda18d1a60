#pragma once

// Walks through the chunks of a RIFF file: the first Read gives the file's own chunk, each further one the
// next chunk inside.

#include <array>
#include <cstdint>
#include <filesystem>
#include <fstream>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace ツール {

struct InvalidDataException : std::runtime_error {
  using std::runtime_error::runtime_error;
};

struct RiffChunk {
  std::array<char, 4> ID;
  int32_t Size;
  // Where the chunk's data begin in the file.
  int64_t DataOffset;

  // Throws std::invalid_argument unless `id` has four characters.
  bool EqualsID(std::string_view id) const;
  std::string ToString() const { return {ID.begin(), ID.end()}; }
};

// What is no RIFF file, or is damaged, throws InvalidDataException.
class RiffReader {
public:
  explicit RiffReader(std::filesystem::path filePath) : fileInfo_(std::move(filePath)) {}

  // None at the end.
  std::optional<RiffChunk> Read();
  std::vector<uint8_t> ReadData(const RiffChunk& chunk);
  void Dispose() { stream_.close(); }

private:
  std::optional<RiffChunk> ReadChunk();

  std::filesystem::path fileInfo_;
  std::ifstream stream_;
  // From here to the next header.
  int64_t nextChunk_ = 0;
  bool isOpen_ = false;
};

}
