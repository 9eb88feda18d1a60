/*
 * Carries the stream interface of the game over to handles of the native library, and turns failed
 * opens, writes and seeks into exceptions. The library counts bytes in 32 bits, so Read and Write
 * cut larger spans down with Step. A handle is released through the entry that fits its origin,
 * which the wrapper remembers from its construction.
 */
#include "core/QueltoSharp/Streams/UltraQueltoStream.h"

#include <algorithm>
#include <cstdlib>
#include <limits>
#include <memory>
#include <typeinfo>
#include <utility>

#include "base/TypeName.h"
#include "core/QueltoSharp/Streams/HyperQueltoStream.h"

namespace QueltoSharp {
namespace {

std::string TypeName(const base::Stream* stream) {
  if (!stream) return {};
  // Dereferencing gives the type of the actual object, so the message names the derived class.
  return base::TypeName(typeid(*stream));
}

int32_t Step(std::size_t size) {
  // A size of 3,000,000,000 becomes 2,147,483,647; smaller ones pass unchanged.
  return int32_t(std::min<std::size_t>(size, std::numeric_limits<int32_t>::max()));
}

}

IObzektableStream& StreamExtension::ToObzektable(base::Stream* stream) {
  // The cast of a null pointer is null as well, so a null stream ends in the exception below, with
  // an empty name.
  if (auto* obzektable = dynamic_cast<IObzektableStream*>(stream)) return *obzektable;
  throw InvalidCastException(TypeName(stream) + ": それ、IObzektableStreamじゃない");
}

std::unique_ptr<UltraQueltoStream> UltraQueltoStream::Open(const std::string& path, FILE_MODE mode) {
  auto* obzekt = OpenDictator(path, mode);
  if (!obzekt) throw base::FileNotFoundException(path);
  return std::make_unique<UltraQueltoStream>(obzekt, true);
}

native::Stream* UltraQueltoStream::OpenDictator(const std::string& path, FILE_MODE mode) {
  // The library would take the zero for the path's end, and open another file.
  if (path.find('\0') != path.npos) return nullptr;
  return NativeMethods::ExtraQueltoStreamFromFileA(path.c_str(), mode);
}

int64_t UltraQueltoStream::Read(std::span<uint8_t> buffer) {
  // One native call, which may fill less than the buffer. A negative result is passed on as it is;
  // ArchiveStream::Read makes an exception of it.
  return NativeMethods::KomStreamRead(obzekt_, buffer.data(), Step(buffer.size()), 1);
}

void UltraQueltoStream::Write(std::span<const uint8_t> bytes) {
  // 5,000,000,000 bytes go out in three steps: twice 2,147,483,647, then 705,032,706. If a later
  // step fails, the earlier ones are already written.
  while (!bytes.empty()) {
    int32_t step = Step(bytes.size());
    if (NativeMethods::KomStreamWrite(obzekt_, bytes.data(), step, 1) != step) {
      throw base::IOException("Not all bytes could be written");
    }
    bytes = bytes.subspan(std::size_t(step));
  }
}

int64_t UltraQueltoStream::Seek(int64_t offset, base::SeekOrigin origin) {
  // Whatever is neither End nor Current counts from the beginning.
  auto from = origin == base::SeekOrigin::End       ? SEEK_ORIGIN::END
              : origin == base::SeekOrigin::Current ? SEEK_ORIGIN::CURRENT
                                                    : SEEK_ORIGIN::BEGIN;
  int64_t position = NativeMethods::KomStreamSeek(obzekt_, offset, from);
  if (position < 0) throw base::IOException("The position lies outside the stream");
  return position;
}

void UltraQueltoStream::Dispose() {
  auto* obzekt = std::exchange(obzekt_, nullptr);
  if (!obzekt) return;
  isExtra_ ? NativeMethods::ExtraQueltoStreamDispose(obzekt) : NativeMethods::KomStreamDispose(obzekt);
}

void ObzektableStreamExtension::DisposeStreamDirect(IObzektableStream* stream) {
  // The wrapper knows which entry its handle goes to, and must not keep it.
  if (auto* whole = dynamic_cast<base::Stream*>(stream)) whole->Dispose();
  // HyperQueltoStream is no base::Stream, so the cast above misses it and it needs its own. For
  // null both casts give null.
  if (auto* adapter = dynamic_cast<HyperQueltoStream*>(stream)) adapter->Dispose();
}
void ObzektableStreamExtension::DisposeStreamDirect(native::Stream* obzekt) {
  if (obzekt) UltraQueltoStream::NativeMethods::ExtraQueltoStreamDispose(obzekt);
}

}
