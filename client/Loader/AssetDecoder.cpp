/*
 * Turns the sealed bytes of a download into a bundle held in memory or into a readable stream.
 * Both ways share one routine, which makes a codec from a key and lets the caller's lambda open
 * the bytes with it, a second time with another key if need be. Nothing is kept between calls.
 */
#include "client/Loader/AssetDecoder.h"

#include "base/Log.h"
#include "core/Beit/BeitConvert.h"
#include "core/QueltoSharp/Ciphers/LHC.h"
#include "core/Tools/Assets/AssetFile.h"
#include "core/Tools/Assets/DownloadResourceKey.h"

namespace Vorn {

using QueltoSharp::LHC;

namespace {

// With the file's own key, then with the one that all share.
template <class Open>
auto WithEitherKey(std::string_view hint, const Open& open) -> decltype(open(std::declval<LHC&>())) {
  try {
    LHC codec(DownloadResourceKey::Create(hint));
    // A null result counts as a failure just as an exception does: either leads on to the shared
    // key.
    if (auto opened = open(codec)) return opened;
  } catch (const std::exception&) {
    // The second attempt tells.
  }
  try {
    LHC codec(DownloadResourceKey::Create());
    return open(codec);
  } catch (const std::exception&) {
    base::Log::CurrentException("Opening " + std::string(hint));
    return nullptr;
  }
}

}

std::shared_ptr<engine::Bundle> AssetDecoder::Decode(std::string_view hint, std::span<const uint8_t> datum) {
  if (datum.empty()) return nullptr;
  return WithEitherKey(hint, [&](LHC& codec) -> std::shared_ptr<engine::Bundle> {
    auto plain = codec.Decode(datum);
    // Only the first Length bytes are the record, so the rest of the buffer must not reach the
    // parser.
    auto record = std::span<const uint8_t>(*plain.Data).first(std::size_t(plain.Length));
    auto files = BeitLeader::BeitConvert::DeserializeList<AssetFile>(record);
    // On the first attempt this leads on to the shared key, on the second it is logged and the
    // caller gets null.
    if (!files) throw std::runtime_error("This is no asset bundle");
    auto source = std::make_shared<engine::MemorySource>();
    for (auto& file : *files) source->Put(file.path, {file.content.begin(), file.content.end()});
    return std::make_shared<engine::Bundle>(source);
  });
}

std::unique_ptr<QueltoSharp::UltraQueltoStream> AssetDecoder::DecodeToStream(std::string_view hint,
                                                                             std::span<const uint8_t> datum) {
  if (datum.empty()) return nullptr;
  return WithEitherKey(hint, [&](LHC& codec) { return codec.DecodeToSteam(datum, true); });
}

}
