#pragma once

#include <filesystem>

namespace base {

// Held while a program makes or changes files in a folder that it shares with others, so that they take
// turns. The system lets go of it however the program ends.
class FolderLock {
public:
  // Waits for whoever holds it. Where the folder can't be read, nobody is waited for.
  explicit FolderLock(const std::filesystem::path& folder);
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;

private:
  int file_;
};

}
