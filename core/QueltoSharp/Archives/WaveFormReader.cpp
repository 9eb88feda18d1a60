/*
 * Loads the index of a record archive into a native reader, copies it into records_, and then
 * opens, copies or scans records from a stream handed in with each call. Streams with a native
 * handle go straight to the library. Others get an adapter, which lasts for one call or, in Open,
 * moves into the record stream that is returned. Native callbacks find their C++ objects through
 * tokens, which are added before the call and removed after it.
 */
#include "core/QueltoSharp/Archives/WaveFormReader.h"

#include <exception>
#include <utility>

#include "core/QueltoSharp/Binding/Results.h"
#include "core/QueltoSharp/Binding/Tokens.h"
#include "core/QueltoSharp/Streams/LargeRead.h"

namespace QueltoSharp {
namespace {

using RecordList = std::vector<WaveFormRecord>;

// Called by the library during LoadHeader's enumeration, with the token as `client`. The record is
// copied into the list; if the token leads to no list, it is skipped.
bool QltEnumRecordDelegaty(const WaveFormRecord* record, void* client) {
  if (auto records = Tokens<RecordList>::Find(client)) records->push_back(*record);
  return true;
}

// One scan's way back to its caller. What the caller throws must not cross the library, and comes out of the
// scan instead.
struct WaveFormProgressHandler {
  // Only a reference, so the handler must not be used after the scan that was given the delegate.
  const WaveFormProgressDelegaty& delegaty;
  std::exception_ptr failure;

  static void WaveFormProgressCallback(int64_t current, int64_t total, void* client) {
    auto handler = Tokens<WaveFormProgressHandler>::Find(client);
    // After the first exception the delegate isn't called again. The callback returns nothing, so
    // it can't ask the library to stop, and the first failure is the one that is kept.
    if (!handler || handler->failure) return;
    try {
      handler->delegaty(current, total);
    } catch (...) {
      handler->failure = std::current_exception();
    }
  }
};

// What becomes of a stream of the game after one call. A native one always stays open.
enum class Afterwards { StaysOpen, IsDisposed };

Afterwards DisposedIf(bool closeStram) { return closeStram ? Afterwards::IsDisposed : Afterwards::StaysOpen; }

// Calls `work` with a handle that the library can read `stream` through.
auto WithHandle(base::Stream& stream, Afterwards afterwards, auto&& work) {
  // The handle belongs to the stream itself, so there is nothing to set up or dispose, and
  // `afterwards` plays no part.
  if (StreamExtension::IsObzektable(&stream)) return work(StreamExtension::GetRawObzekt(&stream));
  HyperQueltoStream adapter(stream);
  adapter.SetKeepInnerStream(afterwards == Afterwards::StaysOpen);
  // The adapter is gone once this function returns, so `work` must not return anything that still
  // reads through the handle. Bytes and memory copies are fine; a record stream is not, which is
  // why Open manages its adapter itself.
  auto result = work(adapter.Obzekt());
  adapter.Dispose();
  return result;
}

// A null handle stays a null pointer, so a missing record never becomes a stream.
template <class Wrapper> std::unique_ptr<Wrapper> Wrap(native::Stream* stream) {
  return stream ? std::make_unique<Wrapper>(stream) : nullptr;
}

// Copying frees the caller from the lifetime of the library's record.
std::optional<WaveFormRecord> CopyOf(const WaveFormRecord* record) {
  return record ? std::optional(*record) : std::nullopt;
}

}

WaveFormReader::WaveFormReader() : obzekt_(NativeMethods::QltWaveFormReaderCreate()) {}

void WaveFormReader::Dispose() {
  if (auto* obzekt = std::exchange(obzekt_, nullptr)) NativeMethods::QltWaveFormReaderDispose(obzekt);
  // The tag reader was built on the native reader, so it can't outlast it. The records are copies
  // and can.
  tagReader_.reset();
}

WaveFormReaderResult WaveFormReader::SetCryptoKey(const Ck& key) {
  return NativeMethods::QltWaveFormReaderSetCryptoKey(obzekt_, key.Obzekt());
}

WaveFormReaderResult WaveFormReader::LoadHeader(base::Stream& stream) {
  // Used for both the loading and the enumeration, so either failure throws with the same prefix.
  auto require = [](WaveFormReaderResult result) {
    if (native::Failed(result)) throw WaveFormException("LoadHeader: " + FlagsText(result));
  };
  require(WithHandle(stream, Afterwards::StaysOpen, [&](auto* archive) {
    return NativeMethods::QltWaveFormReaderLoadHeader(obzekt_, archive);
  }));
  // The new records are gathered apart and moved into records_ only when both steps have
  // succeeded. That is how a failure leaves the former records and tags in place.
  auto records = std::make_shared<RecordList>();
  records->reserve(std::size_t(RecordCount()));
  void* token = Tokens<RecordList>::Add(records);
  auto result = NativeMethods::QltWaveFormReaderEnumRecord(obzekt_, QltEnumRecordDelegaty, token);
  // Comes before the check, which may throw and would otherwise leave the token registered.
  Tokens<RecordList>::Remove(token);
  require(result);
  records_ = std::move(*records);
  tagReader_.emplace(obzekt_);
  return result;
}

WaveFormReaderResult WaveFormReader::ScanDataBlock(base::Stream& stream,
                                                   const WaveFormProgressDelegaty& delegaty) {
  return WithHandle(stream, Afterwards::StaysOpen,
                    [&](auto* archive) { return ScanDataBlock(archive, delegaty); });
}

WaveFormReaderResult WaveFormReader::ScanDataBlock(native::Stream* stream,
                                                   const WaveFormProgressDelegaty& delegaty) {
  // Without a delegate there is nothing to report to, so neither a callback nor a token is needed.
  if (!delegaty) return NativeMethods::QltWaveFormReaderScanDataBlock(obzekt_, stream, nullptr, nullptr);
  auto handler = std::make_shared<WaveFormProgressHandler>(delegaty);
  void* token = Tokens<WaveFormProgressHandler>::Add(handler);
  auto result = NativeMethods::QltWaveFormReaderScanDataBlock(
      obzekt_, stream, WaveFormProgressHandler::WaveFormProgressCallback, token);
  Tokens<WaveFormProgressHandler>::Remove(token);
  // The library has returned by now, so the exception can go on to the caller. It takes precedence
  // over the scan's result.
  if (handler->failure) std::rethrow_exception(handler->failure);
  return result;
}

std::optional<WaveFormRecord> WaveFormReader::GetRecord(int32_t index) const {
  return CopyOf(NativeMethods::QltWaveFormReaderGetRecord(obzekt_, index));
}
std::optional<WaveFormRecord> WaveFormReader::GetRecordByName(uint64_t name) const {
  return CopyOf(NativeMethods::QltWaveFormReaderGetRecordByName(obzekt_, name));
}

// `entry` is the native function that opens a record, and `key` the index or name it expects. Both
// branches ask for the record first and move the ownership of the input afterwards, because the
// handle is taken from that input.
WaveFormReader::RecordStream WaveFormReader::Open(auto& entry, auto key,
                                                  std::shared_ptr<base::Stream> input) {
  if (StreamExtension::IsObzektable(input.get())) {
    auto* record = entry(obzekt_, key, StreamExtension::GetRawObzekt(input.get()));
    // The record stream shares ownership of a native archive. When there is no record, the
    // reference is merely dropped.
    return record ? std::make_unique<ViolentQueltoStream>(record, std::move(input)) : nullptr;
  }
  auto adapter = std::make_unique<HyperQueltoStream>(std::move(input));
  auto* record = entry(obzekt_, key, adapter->Obzekt());
  // No record stream will take over the adapter, so it is disposed here before null is returned.
  if (!record) return adapter->Dispose(), nullptr;
  return std::make_unique<ViolentQueltoStream>(record, std::move(adapter));
}

WaveFormReader::RecordStream WaveFormReader::GetStream(int32_t index, std::shared_ptr<base::Stream> input) {
  return Open(NativeMethods::QltWaveFormReaderGetStream, index, std::move(input));
}
WaveFormReader::RecordStream WaveFormReader::GetStreamByName(uint64_t name,
                                                             std::shared_ptr<base::Stream> input) {
  return Open(NativeMethods::QltWaveFormReaderGetStreamByName, name, std::move(input));
}

// The stream gets only the bare handle and holds no reference to the archive, so the caller must
// keep the archive open as long as it reads.
WaveFormReader::RecordStream WaveFormReader::GetStreamObzektable(int32_t index, native::Stream* input) {
  return Wrap<ViolentQueltoStream>(NativeMethods::QltWaveFormReaderGetStream(obzekt_, index, input));
}
WaveFormReader::RecordStream WaveFormReader::GetStreamByNameObzektable(uint64_t name, native::Stream* input) {
  return Wrap<ViolentQueltoStream>(NativeMethods::QltWaveFormReaderGetStreamByName(obzekt_, name, input));
}

// The copy is complete before WithHandle lets go of its adapter, so the buffer doesn't depend on
// it.
WaveFormReader::RecordBuffer WaveFormReader::GetSuperBufferStream(int32_t index, base::Stream& input) {
  return WithHandle(input, Afterwards::StaysOpen,
                    [&](auto* archive) { return GetSuperBufferStreamObzektable(index, archive); });
}
WaveFormReader::RecordBuffer WaveFormReader::GetSuperBufferStreamByName(uint64_t name, base::Stream& input) {
  return WithHandle(input, Afterwards::StaysOpen,
                    [&](auto* archive) { return GetSuperBufferStreamByNameObzektable(name, archive); });
}
WaveFormReader::RecordBuffer WaveFormReader::GetSuperBufferStreamByName(const WaveFormString& name,
                                                                        base::Stream& input) {
  // Unlike the two functions above, this one disposes an input that isn't native, so the caller
  // can't use that stream again.
  return WithHandle(input, Afterwards::IsDisposed,
                    [&](auto* archive) { return GetSuperBufferStreamByNameObzektable(name, archive); });
}
WaveFormReader::RecordBuffer WaveFormReader::GetSuperBufferStreamObzektable(int32_t index,
                                                                            native::Stream* input) {
  return Wrap<ViolentQueltoStreamSuperBuffer>(
      NativeMethods::QltWaveFormReaderGetSuperBuffer(obzekt_, index, input));
}
WaveFormReader::RecordBuffer WaveFormReader::GetSuperBufferStreamByNameObzektable(uint64_t name,
                                                                                  native::Stream* input) {
  return Wrap<ViolentQueltoStreamSuperBuffer>(
      NativeMethods::QltWaveFormReaderGetSuperBufferByName(obzekt_, name, input));
}

WaveFormReader::Bytes WaveFormReader::ReadAll(int32_t index, base::Stream& input, bool closeStram) {
  return WithHandle(input, DisposedIf(closeStram), [&](auto* archive) {
    // The temporary record stream lives until its bytes are read and is destroyed before
    // WithHandle disposes the adapter below it. For a missing record the pointer is null and the
    // bytes are absent, but the input is still treated as `closeStram` says.
    return ReadStreamToByteArray(GetStreamObzektable(index, archive).get());
  });
}
WaveFormReader::Bytes WaveFormReader::ReadAllByName(uint64_t name, base::Stream& input, bool closeStram) {
  return WithHandle(input, DisposedIf(closeStram), [&](auto* archive) {
    return ReadStreamToByteArray(GetStreamByNameObzektable(name, archive).get());
  });
}
WaveFormReader::Bytes WaveFormReader::ReadStreamToByteArray(base::Stream* stream) {
  // Null is what the lookups give for a missing record, so it is passed on as an absent list and
  // not thrown.
  return stream ? ReadLarge(*stream) : nullptr;
}

}
