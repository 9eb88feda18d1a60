/*
 * Lets native code use streams and block files that the game implements as callbacks. Each adapter
 * keeps its own copy of the callback record, so the caller's may go after creation, but the object
 * it points to must outlive the adapter. Deleting a stream closes and destructs the game's object,
 * while deleting a BlockIO calls nothing in the game.
 */
#include "native/Try.h"
#include "native/api/Entries.h"
#include "native/streams/BlockIO.h"
#include "native/streams/Stream.h"

#include <algorithm>
#include <limits>

namespace native {
namespace {

// A stream that the game keeps.
class CallbackStream : public Stream {
public:
  explicit CallbackStream(const KomStream& game) : game_(game) {}
  ~CallbackStream() override {
    game_.Close(game_.obzekt);
    game_.Destruct(game_.obzekt);
  }

  int64_t Read(uint8_t* buffer, int64_t count) override {
    // Elements of size 1 make the game's count one of bytes. The cap keeps callers that advance by
    // the result inside their buffer: asked for 100, an answer of 120 counts as 100. Negative
    // answers pass through.
    return std::min(game_.Read(game_.obzekt, buffer, 1, Step(count)), count);
  }
  int64_t Write(const uint8_t* bytes, int64_t count) override {
    return std::min(game_.Write(game_.obzekt, bytes, 1, Step(count)), count);
  }
  void Flush() override { game_.Flush(game_.obzekt); }
  int64_t Seek(int64_t offset, SEEK_ORIGIN origin) override {
    return game_.Seek(game_.obzekt, offset, origin);
  }
  int64_t Position() override { return game_.Position(game_.obzekt); }
  int64_t Length() override { return game_.Length(game_.obzekt); }
  bool CanRead() const override { return game_.CanRead(game_.obzekt); }
  bool CanWrite() const override { return game_.CanWrite(game_.obzekt); }
  bool CanSeek() const override { return game_.CanSeek(game_.obzekt); }
  void Close() override { game_.Close(game_.obzekt); }

private:
  // A larger request is served in part, and ReadFully or WriteFully asks for the rest.
  static int32_t Step(int64_t count) {
    return int32_t(std::min<int64_t>(count, std::numeric_limits<int32_t>::max()));
  }

  KomStream game_;
};

}

Stream* UltraQueltoStreamCreate(const KomStream* callbacks) {
  if (!callbacks) return nullptr;
  return Try<Stream*>(nullptr, [&] { return new CallbackStream(*callbacks); });
}
void UltraQueltoStreamDispose(Stream* stream) { delete stream; }

BlockIO* UltraQueltoBlockIOCreate(const KomBlockIO* callbacks) {
  if (!callbacks) return nullptr;
  return Try<BlockIO*>(nullptr, [&] { return new BlockIO(*callbacks); });
}
void UltraQueltoBlockIODispose(BlockIO* io) { delete io; }

}
