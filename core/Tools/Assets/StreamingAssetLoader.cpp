/*
 * Opens one archive of built-in assets and hands out its entries by name. The constructor sets
 * reader_ only once the header has been read, so a null reader_ stands for each failure that it
 * catches, and lookups then find nothing. Lookups share the reader and the open file and take the
 * mutex around them.
 */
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

StreamingAssetLoader::StreamingAssetLoader(const std::filesystem::path& archive) {
  auto log = [&](const std::string& result) {
    base::Log::Info("OpenArchive: " + archive.filename().string() + " " + result);
  };
  try {
    file_ = UltraQueltoStream::OpenRead(archive);
    auto reader = std::make_unique<WaveFormReader>();
    reader->SetCryptoKey(*DownloadResourceKey::Create());
    reader->LoadHeader(*file_);
    reader_ = std::move(reader);
    log("OK");
  } catch (const WaveFormException& failure) {
    // The message ends in the result's name.
    std::string message = failure.what();
    // Without a space find gives npos, npos + 1 wraps to 0, and the whole message is logged.
    log("FAILED(" + message.substr(message.find(' ') + 1) + ")");
  } catch (const base::IOException& failure) {
    base::Log::Warn("[StreamingAssetsに存在しないStream]" + archive.filename().string() + ", " +
                    failure.what());
    log("FILE NOT FOUND");
  }
}

bool StreamingAssetLoader::Contains(const base::Text& name) const {
  std::lock_guard lock(mutex_);
  return reader_ && reader_->GetRecordByName(name);
}

std::unique_ptr<ViolentQueltoStreamSuperBuffer>
StreamingAssetLoader::GetStream(const base::Text& name) const {
  // Contains locks the mutex itself and has let go of it on return. A std::mutex can't be locked
  // twice by one thread, so the lock below has to come after this call.
  if (!Contains(name)) return nullptr;
  try {
    std::lock_guard lock(mutex_);
    return reader_->GetSuperBufferStreamByName(name, *file_);
  } catch (const std::runtime_error&) {
    base::Log::CurrentException("Reading the built-in " + name.Str());
    return nullptr;
  }
}
base::List<uint8_t> StreamingAssetLoader::GetDatum(const base::Text& name) const {
  return WaveFormReader::ReadStreamToByteArray(GetStream(name).get());
}

}
