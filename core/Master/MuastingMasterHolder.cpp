#include "core/Master/MuastingMasterHolder.h"

#include <filesystem>

#include <fmt/format.h>

#include "base/Log.h"
#include "base/Stream.h"
#include "core/Tools/DownloadResourceKey.h"

namespace Vorn {

using QueltoSharp::WaveFormReader;
using QueltoSharp::WaveFormReaderResult;

void MuastingMasterHolder::Rubynize() {
  if (Behaviour) Behaviour->Unload();
  Behaviour = std::make_shared<MuastingMasterHolder>();
}

void MuastingMasterHolder::Load(const std::string& path) {
  if (!std::filesystem::exists(path)) throw base::FileNotFoundException("Load => " + path);
  auto check = [&](std::string_view step, WaveFormReaderResult result) {
    if (result == WaveFormReaderResult::OK) return;
    throw std::runtime_error(fmt::format("{}: {} FAILED({})", step, path, base::EnumText(result)));
  };
  try {
    auto reader = std::make_unique<WaveFormReader>();
    auto stream = OpenArchive(path);
    reader->SetCryptoKey(*DownloadResourceKey::Create());
    check("OpenArchive", reader->LoadHeader(*stream));
    check("OpenArchive(Scan)", reader->ScanDataBlock(*stream));
    readers_.push_back({std::move(reader), path});
  } catch (...) {
    Unload();
    throw;
  }
}

base::List<uint8_t> MuastingMasterHolder::GetDatum(const std::string& name) {
  for (auto& [reader, path] : readers_) {
    auto record = reader->GetRecordByName(QueltoSharp::WaveFormString(name));
    if (record) return reader->ReadAllByName(record->Name, *OpenArchive(path), true);
  }
  base::Log::Warn(name + " NOT FOUND!!!");
  return nullptr;
}

}
