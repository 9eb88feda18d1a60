/*
 * Reads the header of the bundled archive on first use and answers lookups by name from it. The
 * constructor keeps a reader only once the header has loaded. A missing or unreadable archive is
 * logged and leaves reader_ null, so Contains is false and both getters return null.
 */
#include "core/Tools/StreamingAssetLoader.h"

#include "base/Log.h"
#include "core/Tools/DataFolder.h"
#include "core/Tools/DownloadResourceKey.h"

namespace Vorn {

using namespace QueltoSharp;

namespace {

std::unique_ptr<UltraQueltoStream> OpenFile() {
  return UltraQueltoStream::OpenRead(DataFolder::Path(StreamingAssetLoader::FileName));
}

}

const StreamingAssetLoader& StreamingAssetLoader::Instance() {
  static const StreamingAssetLoader instance;
  return instance;
}

StreamingAssetLoader::StreamingAssetLoader() {
  auto log = [](const std::string& result) {
    base::Log::Info(std::string("OpenArchive: ") + FileName + " " + result);
  };
  try {
    auto file = OpenFile();
    auto reader = std::make_unique<WaveFormReader>();
    reader->SetCryptoKey(*DownloadResourceKey::Create());
    reader->LoadHeader(*file);
    // Comes last, so that a throw from the key or the header leaves reader_ null and not half
    // prepared.
    reader_ = std::move(reader);
    log("OK");
  } catch (const base::FileNotFoundException&) {
    log("FILE NOT FOUND");
  } catch (const WaveFormException& failure) {
    log(std::string("FAILED(") + failure.what() + ")");
  }
}

bool StreamingAssetLoader::Contains(const base::Text& name) const {
  return reader_ && reader_->GetRecordByName(name);
}

std::unique_ptr<ViolentQueltoStreamSuperBuffer>
StreamingAssetLoader::GetStream(const base::Text& name) const {
  // A hit opens the archive anew, so concurrent calls don't share one file position.
  return Contains(name) ? reader_->GetSuperBufferStreamByName(name, *OpenFile()) : nullptr;
}
base::List<uint8_t> StreamingAssetLoader::GetDatum(const base::Text& name) const {
  return Contains(name) ? reader_->ReadAllByName(name, *OpenFile(), true) : nullptr;
}

}
