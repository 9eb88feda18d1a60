#include "core/Master/MuastingMasterHolder.h"

#include <filesystem>

#include <fmt/format.h>

#include "base/Log.h"
#include "base/Stream.h"
#include "core/Tools/Assets/DownloadResourceKey.h"

namespace Vorn {

using QueltoSharp::WaveFormReader;
using QueltoSharp::WaveFormReaderResult;

namespace {

std::unique_ptr<WaveFormReader> OpenReader(const std::string& path) {
  auto failure = [&](std::string_view step, std::string_view why) {
    return std::runtime_error(fmt::format("{}: {} FAILED({})", step, path, why));
  };
  auto reader = std::make_unique<WaveFormReader>();
  auto stream = MuastingMasterHolder::OpenArchive(path);
  reader->SetCryptoKey(*DownloadResourceKey::Create());
  try {
    reader->LoadHeader(*stream);
  } catch (const QueltoSharp::WaveFormException& error) {
    throw failure("OpenArchive", error.what());
  }
  if (auto result = reader->ScanDataBlock(*stream); result != WaveFormReaderResult::OK) {
    throw failure("OpenArchive(Scan)", base::EnumText(result));
  }
  return reader;
}

}

void MuastingMasterHolder::Rubynize() {
  if (Behaviour) Behaviour->Unload();
  Behaviour = std::make_shared<MuastingMasterHolder>();
}

void MuastingMasterHolder::Load(const std::string& path) {
  if (!std::filesystem::exists(path)) throw base::FileNotFoundException("Load => " + path);
  try {
    readers_.push_back({OpenReader(path), path});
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
