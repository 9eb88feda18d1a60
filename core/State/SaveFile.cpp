/*
 * Turns a record's bytes into a picture file and back. Write seals the bytes, puts them into a PNG
 * under the tag and version, and replaces the file; Read undoes these steps in reverse order with
 * the same key, tag and version, so a change on one side needs its counterpart on the other.
 */
#include "core/State/SaveFile.h"

#include "base/Home.h"
#include "base/Log.h"
#include "core/QueltoSharp/Ciphers/Sidecar.h"
#include "core/QueltoSharp/Pictures/Png.h"
#include "core/State/SaveSettings.h"
#include "core/Tools/KeyTable.h"
#include "core/Tools/Settings.h"

namespace Vorn {

using namespace QueltoSharp;

namespace {

constexpr int32_t Version = 1;
// Set in every result that is a failure.
constexpr uint32_t FailedFlag = 0x80000000;

struct Key : Ck {
  Key()
      : Ck(FirstBlock(Settings::Of<SaveSettings>().KeyTable, "KeyTable"),
           FirstBlock(Settings::Of<SaveSettings>().VectorTable, "VectorTable")) {}
};

}

void SaveFileInfo::Read(const std::function<void(const base::List<uint8_t>&)>& parse) const {
  auto path = base::Home::Path(FileName);
  if (!std::filesystem::exists(path)) return;
  // This and the key stay outside the try: a failure here isn't the file's fault, and
  // BrokenSaveFile would get the file deleted by LoadOne.
  auto content = base::ReadFile(path);
  Key key;
  try {
    base::MemoryStream picture(base::List<uint8_t>(content.begin(), content.end()));
    auto sealed = PngReader::Read({Tag, Version}, picture);
    if (sealed.IsNull()) return;
    auto record = Sidecar(key).Decode(sealed);
    // Only the first Length bytes are the record.
    record.Data.resize(std::size_t(record.Length));
    parse(record.Data);
  } catch (const std::bad_alloc&) {
    // Too little memory proves nothing about the file, so it mustn't become a BrokenSaveFile.
    throw;
  } catch (const std::exception& error) {
    throw BrokenSaveFile(std::string(FileName) + " is broken: " + error.what());
  }
}

void SaveFileInfo::Write(std::span<const uint8_t> record) const {
  Key key;
  auto sealed = Sidecar(key).Encode(record, ENCODE::OSTREY).Data;
  base::MemoryStream picture;
  auto result = PngWriter::Write({Tag, Version}, sealed, picture);
  // Tests the top bit alone: 0x80000001 is a failure, 1 isn't.
  if (uint32_t(result) & FailedFlag)
    throw std::runtime_error("A save file can't be made: " + FlagsText(result));
  base::ReplaceFile(base::Home::Path(FileName), std::span<const uint8_t>(picture.Bytes()));
}

void SaveFileInfo::Remove() const {
  // With an error code nothing is thrown, and a file that is already gone is no error.
  std::error_code error;
  std::filesystem::remove(base::Home::Path(FileName), error);
  if (error) base::Log::Warn(std::string(FileName) + " can't be deleted: " + error.message());
}

}
