#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/Text.h"
#include "core/QueltoSharp/Archives/WaveFormReader.h"
#include "core/QueltoSharp/Streams/UltraQueltoStream.h"

namespace Vorn {

struct ReaderHolder {
  std::unique_ptr<QueltoSharp::WaveFormReader> Reader;
  std::string ArchivePath;
};

// The opened master archive, from which the tables take their records. Only the archive's index is kept; a
// record is read from the file each time it is asked for. One worker opens it and fills the tables, and
// nobody else uses it.
class MuastingMasterHolder {
public:
  // The archive in use; null before the first Rubynize.
  static inline std::shared_ptr<MuastingMasterHolder> Behaviour;

  // Closes what is open and begins anew.
  static void Rubynize();

  // Checks the whole file. Throws when it is missing, damaged or sealed otherwise; everything is closed then.
  void Load(const std::string& path);
  // Absent when no archive has such a record.
  base::List<uint8_t> GetDatum(const std::string& name);
  void Unload() { readers_.clear(); }
  static std::unique_ptr<QueltoSharp::UltraQueltoStream> OpenArchive(const std::string& path) {
    return QueltoSharp::UltraQueltoStream::OpenRead(path);
  }

private:
  std::vector<ReaderHolder> readers_;
};

}
