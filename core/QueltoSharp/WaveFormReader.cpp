/*
 * Loads an archive's header, scans its data and hands out records as streams, memory copies or
 * byte lists. Each operation takes the archive's stream from the caller and turns it into a native
 * handle, directly or through an adapter that has to live as long as the library reads from it.
 * Callbacks get a token instead of a pointer, and find their target through Tokens. LoadHeader
 * fills records_ and tagReader_, while the lookups by index or name ask the native reader.
 */
#include "core/QueltoSharp/WaveFormReader.h"

#include <exception>
#include <utility>

#include "core/QueltoSharp/LargeRead.h"
#include "core/QueltoSharp/Results.h"
#include "core/QueltoSharp/Tokens.h"

namespace QueltoSharp {
namespace {

using RecordList = std::vector<WaveFormRecord>;

bool QltEnumRecordDelegaty(const WaveFormRecord* record, void* client) {
  // The record is copied into the list, which therefore doesn't depend on how long the library
  // keeps its own. A token that finds nothing is passed over.
  if (auto records = Tokens<RecordList>::Find(client)) records->push_back(*record);
  return true;
}

// One scan's way back to its caller. What the caller throws must not cross the library, and comes out of the
// scan instead.
struct WaveFormProgressHandler {
  // Only a reference, good for the length of the scan, during which the caller's argument stays
  // alive.
  const WaveFormProgressDelegaty& delegaty;
  std::exception_ptr failure;

  static void WaveFormProgressCallback(int64_t current, int64_t total, void* client) {
    auto handler = Tokens<WaveFormProgressHandler>::Find(client);
    // After the first exception the caller isn't called again, so a later one can't replace it.
    // The native scan itself isn't stopped from here.
    if (!handler || handler->failure) return;
    try {
      handler->delegaty(current, total);
    } catch (...) {
      handler->failure = std::current_exception();
    }
  }
};

// What a native operation reads `stream` through. An adapter disposes the stream with itself when it
// `closes`.
native::Stream* HandleOf(base::Stream& stream, std::optional<HyperQueltoStream>& adapter,
                         bool closes = false) {
  if (StreamExtension::IsObzektable(&stream)) return StreamExtension::GetRawObzekt(&stream);
  // The adapter is built in the caller's variable, because the returned handle is usable only
  // while the adapter exists. For a stream with its own handle that variable stays empty.
  adapter.emplace(stream);
  adapter->SetKeepInnerStream(!closes);
  return adapter->Obzekt();
}

std::optional<WaveFormRecord> CopyOf(const WaveFormRecord* record) {
  // The caller gets its own copy, or nothing where the library answered null.
  return record ? std::optional(*record) : std::nullopt;
}

}

WaveFormReader::WaveFormReader() : obzekt_(NativeMethods::QltWaveFormReaderCreate()) {}

void WaveFormReader::Dispose() {
  if (auto* obzekt = std::exchange(obzekt_, nullptr)) NativeMethods::QltWaveFormReaderDispose(obzekt);
  // It was built on the handle just disposed, so it can't stay. The records copied by LoadHeader
  // remain.
  tagReader_.reset();
}

WaveFormReaderResult WaveFormReader::SetCryptoKey(const Ck& key) {
  return NativeMethods::QltWaveFormReaderSetCryptoKey(obzekt_, key.Obzekt());
}

WaveFormReaderResult WaveFormReader::LoadHeader(base::Stream& stream) {
  auto require = [](WaveFormReaderResult result) {
    if (native::Failed(result)) throw WaveFormException("LoadHeader: " + FlagsText(result));
  };
  // Declared out here so that it outlives both native calls below.
  std::optional<HyperQueltoStream> adapter;
  require(NativeMethods::QltWaveFormReaderLoadHeader(obzekt_, HandleOf(stream, adapter)));
  auto records = std::make_shared<RecordList>();
  // With the room made beforehand, the callback needn't allocate, and running out of memory shows
  // here instead of inside the library.
  records->reserve(std::size_t(RecordCount()));
  void* token = Tokens<RecordList>::Add(records);
  auto result = NativeMethods::QltWaveFormReaderEnumRecord(obzekt_, QltEnumRecordDelegaty, token);
  // Before the check of the result, since a throw there would leave the token registered.
  Tokens<RecordList>::Remove(token);
  require(result);
  // Reached only when both steps succeeded; after a failure the former records and tag reader are
  // still in place.
  records_ = std::move(*records);
  tagReader_.emplace(obzekt_);
  return result;
}

WaveFormReaderResult WaveFormReader::ScanDataBlock(base::Stream& stream,
                                                   const WaveFormProgressDelegaty& delegaty) {
  std::optional<HyperQueltoStream> adapter;
  auto* archive = HandleOf(stream, adapter);
  // Without a delegaty the library gets no callback, and no token is needed.
  if (!delegaty) return NativeMethods::QltWaveFormReaderScanDataBlock(obzekt_, archive, nullptr, nullptr);
  auto handler = std::make_shared<WaveFormProgressHandler>(delegaty);
  void* token = Tokens<WaveFormProgressHandler>::Add(handler);
  auto result = NativeMethods::QltWaveFormReaderScanDataBlock(
      obzekt_, archive, WaveFormProgressHandler::WaveFormProgressCallback, token);
  Tokens<WaveFormProgressHandler>::Remove(token);
  // The caller's own exception takes precedence over the scan's result. A failed scan without one
  // is returned, not thrown.
  if (handler->failure) std::rethrow_exception(handler->failure);
  return result;
}

std::optional<WaveFormRecord> WaveFormReader::GetRecord(int32_t index) const {
  return CopyOf(NativeMethods::QltWaveFormReaderGetRecord(obzekt_, index));
}
std::optional<WaveFormRecord> WaveFormReader::GetRecordByName(uint64_t name) const {
  return CopyOf(NativeMethods::QltWaveFormReaderGetRecordByName(obzekt_, name));
}

// Shared by the lookups by index and by name: `entry` is the native function and `key` its
// argument. The result keeps the input alive, as a shared pointer for a native stream or inside
// the adapter for another one. Null means that the library gave no record.
WaveFormReader::RecordStream WaveFormReader::Open(auto& entry, auto key,
                                                  std::shared_ptr<base::Stream> input) {
  if (StreamExtension::IsObzektable(input.get())) {
    auto* record = entry(obzekt_, key, StreamExtension::GetRawObzekt(input.get()));
    return record ? std::make_unique<ViolentQueltoStream>(record, std::move(input)) : nullptr;
  }
  // On the heap, so that ownership can move into the result while the adapter, and with it the
  // handle that the record reads through, stays where it is.
  auto adapter = std::make_unique<HyperQueltoStream>(std::move(input));
  auto* record = entry(obzekt_, key, adapter->Obzekt());
  // Disposed by hand rather than left to the destructor, so that what the stream threw while
  // closing reaches the caller.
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

WaveFormReader::RecordBuffer WaveFormReader::Copy(auto& entry, auto key, base::Stream& input, bool closes) {
  // It may end with this function, because the copy no longer reads from the input.
  std::optional<HyperQueltoStream> adapter;
  auto* copy = entry(obzekt_, key, HandleOf(input, adapter, closes));
  return copy ? std::make_unique<ViolentQueltoStreamSuperBuffer>(copy) : nullptr;
}

WaveFormReader::RecordBuffer WaveFormReader::GetSuperBufferStream(int32_t index, base::Stream& input) {
  return Copy(NativeMethods::QltWaveFormReaderGetSuperBuffer, index, input, false);
}
WaveFormReader::RecordBuffer WaveFormReader::GetSuperBufferStreamByName(uint64_t name, base::Stream& input) {
  return Copy(NativeMethods::QltWaveFormReaderGetSuperBufferByName, name, input, false);
}
WaveFormReader::RecordBuffer WaveFormReader::GetSuperBufferStreamByName(const WaveFormString& name,
                                                                        base::Stream& input) {
  // Looks the record up by the hash that the name carries. Unlike the two above, it passes true,
  // so an adapter disposes the game's stream when the copy is done.
  return Copy(NativeMethods::QltWaveFormReaderGetSuperBufferByName, name.Hash, input, true);
}

WaveFormReader::Bytes WaveFormReader::Read(auto& entry, auto key, base::Stream& input, bool closes) {
  // Declared before `stream`, and so destroyed after it: the record closes while its source still
  // exists.
  std::optional<HyperQueltoStream> adapter;
  auto* record = entry(obzekt_, key, HandleOf(input, adapter, closes));
  // An adapter that closes its stream does so on this path too.
  if (!record) return nullptr;
  ViolentQueltoStream stream(record);
  return ReadStreamToByteArray(&stream);
}

WaveFormReader::Bytes WaveFormReader::ReadAll(int32_t index, base::Stream& input, bool closeStram) {
  return Read(NativeMethods::QltWaveFormReaderGetStream, index, input, closeStram);
}
WaveFormReader::Bytes WaveFormReader::ReadAllByName(uint64_t name, base::Stream& input, bool closeStram) {
  return Read(NativeMethods::QltWaveFormReaderGetStreamByName, name, input, closeStram);
}
WaveFormReader::Bytes WaveFormReader::ReadStreamToByteArray(base::Stream* stream) {
  // Reads from the stream's current position, and leaves disposing it to the caller.
  return stream ? ReadLarge(*stream) : nullptr;
}

}
