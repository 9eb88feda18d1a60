#pragma once

#include <memory>

#include "core/QueltoSharp/Archives/ArchiveStream.h"

namespace QueltoSharp {

// One record of an archive, read while the archive's own stream stays open behind it.
class ViolentQueltoStream : public ArchiveStream {
public:
  // Over an archive in a stream of the game: the adapter, and unless KeepInnerStream says otherwise that
  // stream too, go with this one.
  ViolentQueltoStream(native::Stream* record, std::unique_ptr<HyperQueltoStream> archive);
  // Over an archive with a native stream, which this one never disposes, but keeps from going while it reads.
  // When its owner disposes it, reads fail.
  explicit ViolentQueltoStream(native::Stream* record, std::shared_ptr<base::Stream> archive = nullptr);

  bool HashCheck() const;
  void SetHashCheck(bool check);
  void Dispose() override;

private:
  std::shared_ptr<base::Stream> archive_;
};

// A native copy in memory that needs nothing else.
class ViolentQueltoStreamSuperBuffer : public ArchiveStream {
public:
  // From the stream's position to its end; the stream stays the caller's. Throws WaveFormException when it
  // fails.
  static std::unique_ptr<ViolentQueltoStreamSuperBuffer> FromStream(base::Stream& stream, int32_t bufferSize);

  explicit ViolentQueltoStreamSuperBuffer(native::Stream* buffer)
      : ArchiveStream(std::make_unique<UltraQueltoStream>(buffer)) {}
  explicit ViolentQueltoStreamSuperBuffer(std::unique_ptr<UltraQueltoStream> stream)
      : ArchiveStream(std::move(stream)) {}

  void Dispose() override;
};

}
