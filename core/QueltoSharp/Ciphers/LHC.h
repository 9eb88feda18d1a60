#pragma once

#include <memory>
#include <span>

#include "base/Text.h"
#include "core/QueltoSharp/Ciphers/Ck.h"
#include "core/QueltoSharp/Streams/UltraQueltoStream.h"

namespace QueltoSharp {

using native::LHC_RESULT;

// Seals and opens the containers that the client downloads. Failures throw std::runtime_error with the
// result's name: INVALID_KEY for the wrong key, CHECKSUM_INCORRECT for damaged data, INVALID_STREAM_LENGTH
// for a cut file.
class LHC {
public:
  using Bytes = base::List<uint8_t>;
  struct Result {
    std::shared_ptr<Bytes> Data;
    int32_t Length = 0;
  };

  // The codec owns the key context: disposing it disposes the context.
  explicit LHC(std::shared_ptr<Ck> halvorne);
  ~LHC() { Dispose(); }
  LHC(const LHC&) = delete;

  void SetKey(std::shared_ptr<Ck> halvorne) { halvorne_ = std::move(halvorne); }

  Result Encode(std::span<const uint8_t> data, ENCODE encode);
  Result Decode(std::span<const uint8_t> data, bool calcSum = true);
  // The same into one buffer that every call reuses: the result is good until the next call of its kind.
  Result EncodeEx(std::span<const uint8_t> data, ENCODE encode);
  Result DecodeEx(std::span<const uint8_t> data, bool calcSum = true);
  // The content as a stream that outlives the codec.
  std::unique_ptr<UltraQueltoStream> DecodeToSteam(std::span<const uint8_t> data, bool calcSum);

  // Checks the header of a sealed buffer without its key. Never throws.
  static LHC_RESULT ScanDataBlock(std::span<const uint8_t> data);

  void Dispose();

private:
  Result Copy() const;
  void Require(LHC_RESULT result) const;
  native::KeyContext* Key() const { return halvorne_ ? halvorne_->Obzekt() : nullptr; }

  std::shared_ptr<Ck> halvorne_;
  native::LhcCodec* context_;
  std::shared_ptr<Bytes> encodeBuffer_;
  std::shared_ptr<Bytes> decodeBuffer_;
};

}
