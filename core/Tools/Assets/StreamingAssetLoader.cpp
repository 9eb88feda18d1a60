#include "core/Tools/Assets/StreamingAssetLoader.h"

#include <stdexcept>
#include <utility>

#include "base/Log.h"
#include "core/Tools/Assets/DataFolder.h"
#include "core/Tools/Assets/DownloadResourceKey.h"

namespace Vorn {

using namespace QueltoSharp;

const StreamingAssetLoader& StreamingAssetLoader::Instance() {
  static const StreamingAssetLoader instance(DataFolder::Path(FileName));
  return instance;
}

StreamingAssetLoader::StreamingAssetLoader(std::filesystem::path archive) : archive_(std::move(archive)) {
  auto log = [&](const std::string& result) {
    base::Log::Info("OpenArchive: " + archive_.filename().string() + " " + result);
  };
  try {
    auto file = UltraQueltoStream::OpenRead(archive_);
    auto reader = std::make_unique<WaveFormReader>();
    reader->SetCryptoKey(*DownloadResourceKey::Create());
    reader->LoadHeader(*file);
    reader_ = std::move(reader);
    log("OK");
  } catch (const WaveFormException& failure) {
    // The message ends in the result's name.
    std::string message = failure.what();
    log("FAILED(" + message.substr(message.find(' ') + 1) + ")");
  } catch (const base::IOException& failure) {
    base::Log::Warn("[StreamingAssetsに存在しないStream]" + archive_.filename().string() + ", " +
                    failure.what());
    log("FILE NOT FOUND");
  }
}

bool StreamingAssetLoader::Contains(const base::Text& name) const {
  std::lock_guard lock(mutex_);
  return reader_ && reader_->GetRecordByName(name);
}

template <class Read> auto StreamingAssetLoader::Look(const base::Text& name, const Read& read) const {
  std::invoke_result_t<Read, base::Stream&> found = nullptr;
  if (!Contains(name)) return found;
  try {
    std::lock_guard lock(mutex_);
    found = read(*UltraQueltoStream::OpenRead(archive_));
  } catch (const std::runtime_error&) {
    base::Log::CurrentException("Reading the built-in " + name.Str());
  }
  return found;
}

std::unique_ptr<ViolentQueltoStreamSuperBuffer>
StreamingAssetLoader::GetStream(const base::Text& name) const {
  return Look(name, [&](base::Stream& file) { return reader_->GetSuperBufferStreamByName(name, file); });
}
base::List<uint8_t> StreamingAssetLoader::GetDatum(const base::Text& name) const {
  return Look(name, [&](base::Stream& file) { return reader_->ReadAllByName(name, file, true); });
}

}
