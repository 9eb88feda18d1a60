#pragma once

// Archives, sealed files and containers, as they lie in a folder or one alone. What a file is, its first
// bytes tell, not its name. A file that fails is one fault of the outcome, and the others are still gone
// through. Nothing in them is trusted: no name leads out of the folder that is unpacked into.

#include "tools/pack/folders/Folder.h"

namespace pack {

class PackedFolder {
public:
  // Throws when there is no such file or folder.
  PackedFolder(const std::filesystem::path& path, Progress progress);

  // A line for each file with the hash that a resource list would give it, and one for each record.
  Outcome List();
  // Reads all that Unpack would, and compares the containers with the resource list beside them.
  Outcome Check();
  // An archive that is unpacked alone fills the target; one among others, a folder of its name in there.
  Outcome Unpack(const std::filesystem::path& target);

private:
  // Takes one file that has come out, under the name it is to have.
  using Taker = std::function<void(const std::string& name, base::Stream& content)>;

  void ForEachFile(const std::function<void(const FolderFile& file)>& work);
  // Does `work`; what it throws is a fault of that name.
  void Attempt(const std::string& name, const std::function<void()>& work);
  void Open(const FolderFile& file, const Taker& take);
  void OpenArchive(const FolderFile& file, const Taker& take);
  void CompareWithList();
  // To the stream's end, moving the progress on.
  void Pour(base::Stream& content, base::Stream* output);

  std::filesystem::path path_;
  bool isFolder_;
  std::vector<FolderFile> files_;
  Progress progress_;
  // The bytes of all files, and of those that are done; how many of them one byte of content stands for.
  int64_t all_ = 0;
  double done_ = 0, weight_ = 0;
  Outcome outcome_;
};

}
