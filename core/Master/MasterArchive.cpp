/*
 * Packs the tables' records into one compressed, encrypted archive in memory, and makes the
 * information that describes such an archive.
 */
#include "core/Master/MasterArchive.h"

#include <fmt/format.h>

#include "base/Stream.h"
#include "core/QueltoSharp/Archives/WaveFormWriter.h"
#include "core/QueltoSharp/Ciphers/QueltoHash.h"
#include "core/Tools/Assets/DownloadResourceKey.h"

namespace Vorn {

using QueltoSharp::WAVEFORM_WRITER_RESULT;

base::List<uint8_t>
MasterArchive::Write(const std::vector<std::pair<std::string, base::List<uint8_t>>>& records) {
  // The writer reports failure by its result; throwing here keeps a partly written archive from
  // being returned.
  auto check = [](WAVEFORM_WRITER_RESULT result) {
    if (result != WAVEFORM_WRITER_RESULT::OK) {
      throw std::runtime_error(
          fmt::format("The master archive can't be written: {}", base::EnumText(result)));
    }
  };
  auto key = DownloadResourceKey::Create();
  auto stream = std::make_shared<base::MemoryStream>();
  QueltoSharp::WaveFormWriter writer(stream);
  writer.Compression = true;
  check(writer.SetCryptoKey(*key, QueltoSharp::ENCODE::HALVORNE_CBC));
  check(writer.BeginTransaction());
  for (auto& [name, record] : records) check(writer.WriteRecord(name, record));
  check(writer.CommitTransaction());
  writer.Dispose();
  // The stream is shared with the writer, so it is still there after `Dispose`.
  return stream->Take();
}

ArchiveInfo MasterArchive::Describe(std::span<const uint8_t> archive, const std::string& fileName,
                                    const std::string& timestamp) {
  // Hash and size cover the finished archive's bytes, not the records in it.
  QueltoSharp::QueltoHash hash(0);
  hash.Update(archive);
  ArchiveInfo info;
  // "abc.bin" gives "abc"; a name without a dot is taken whole.
  info.Guid = fileName.substr(0, fileName.find('.'));
  info.Hash = hash.Digest();
  info.FileSize = int64_t(archive.size());
  info.Timestamp = timestamp;
  info.MasterDatum = fileName;
  return info;
}

}
