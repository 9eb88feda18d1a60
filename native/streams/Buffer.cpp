/*
 * Keeps growable byte buffers and length-counted strings, both handed out by pointer. Setting and
 * appending end in Put, which replaces everything from a given place on, while allocating and
 * expanding go through Resize. Lengths stay within INT32_MAX, so the casts of a size to int32_t
 * keep its value. A pointer got from a buffer holds only until the buffer is next changed or
 * disposed of.
 */
#include <algorithm>
#include <cstring>
#include <vector>

#include "native/Try.h"
#include "native/api/Entries.h"

namespace native {

// A growable run of bytes. Its operations answer with the new length, or -1.
class Buffer {
public:
  std::vector<uint8_t> bytes;
};

namespace {

int32_t Resize(Buffer* buffer, int32_t size) {
  return Try(-1, [&] { return buffer->bytes.resize(size_t(size)), size; });
}

// Cuts the content back to `from`, then adds the bytes, so 0 replaces everything and the current
// size appends. The sum is made in 64 bits: `from` 2147483000 and size 1000 give 2147484000, more
// than 2147483647, so the answer is -1 and the buffer stays as it was.
int32_t Put(Buffer* buffer, size_t from, const uint8_t* bytes, int64_t size) {
  if (!buffer || size < 0 || (!bytes && size > 0) || int64_t(from) + size > INT32_MAX) return -1;
  return Try(-1, [&] {
    // The source may be this very buffer, which moves when it grows.
    std::vector<uint8_t> more(bytes, bytes + size);
    buffer->bytes.resize(from);
    buffer->bytes.insert(buffer->bytes.end(), more.begin(), more.end());
    return int32_t(buffer->bytes.size());
  });
}

}

Buffer* KomQltBufferCreate() {
  return Try<Buffer*>(nullptr, [] { return new Buffer; });
}
Buffer* KomQltBufferCreateFromType(AllocatorDisposition) { return KomQltBufferCreate(); }
void KomQltBufferDispose(Buffer* buffer) { delete buffer; }

int32_t KomQltBufferSet(Buffer* buffer, const uint8_t* bytes, int32_t size) {
  return Put(buffer, 0, bytes, size);
}
int32_t KomQltBufferSetUnsafe(Buffer* buffer, const uint8_t* bytes, int32_t size) {
  return Put(buffer, 0, bytes, size);
}
int32_t KomQltBufferSetEx(Buffer* buffer, const Buffer* source) {
  return source ? Put(buffer, 0, source->bytes.data(), int64_t(source->bytes.size())) : -1;
}
int32_t KomQltBufferAppend(Buffer* buffer, const uint8_t* bytes, int32_t size) {
  return buffer ? Put(buffer, buffer->bytes.size(), bytes, size) : -1;
}
int32_t KomQltBufferAppendEx(Buffer* buffer, const Buffer* source) {
  return source ? KomQltBufferAppend(buffer, source->bytes.data(), int32_t(source->bytes.size())) : -1;
}

// A fresh buffer of that length.
int32_t KomQltBufferAlloc(Buffer* buffer, int32_t size) {
  if (!buffer || size < 0) return -1;
  // Cleared first, so that all bytes come out zero: resize fills only those it adds.
  buffer->bytes.clear();
  return Resize(buffer, size);
}
// At least that long, the content stays.
int32_t KomQltBufferExpand(Buffer* buffer, int32_t size) {
  if (!buffer || size < 0) return -1;
  return Resize(buffer, std::max(size, int32_t(buffer->bytes.size())));
}
void KomQltBufferClear(Buffer* buffer, bool truncate) {
  if (!buffer) return;
  buffer->bytes.clear();
  if (truncate) buffer->bytes.shrink_to_fit();
}

uint8_t* KomQltBufferGet(Buffer* buffer) {
  // An empty vector can still have a data() that isn't null, after a clear for instance.
  return buffer && !buffer->bytes.empty() ? buffer->bytes.data() : nullptr;
}
uint8_t* KomQltBufferAs(Buffer* buffer) { return KomQltBufferGet(buffer); }
int32_t KomQltBufferGetLength(const Buffer* buffer) { return buffer ? int32_t(buffer->bytes.size()) : 0; }
int32_t KomQltBufferGetAllocatedLength(const Buffer* buffer) {
  return buffer ? int32_t(std::min<size_t>(buffer->bytes.capacity(), INT32_MAX)) : 0;
}

// The content lies behind the record, in one piece of memory, and ends with a zero byte that isn't counted.
UkraineString* UkraineStringNew(const uint8_t* bytes, int32_t length) {
  if (!bytes || length < 0) return nullptr;
  // One allocation holds record, content and zero byte, so a single free releases them: 5 bytes of
  // content take the record's size plus 6.
  auto* memory = static_cast<uint8_t*>(std::malloc(sizeof(UkraineString) + size_t(length) + 1));
  if (!memory) return nullptr;
  auto* text = reinterpret_cast<UkraineString*>(memory);
  *text = {length, memory + sizeof(UkraineString)};
  std::memcpy(text->Content, bytes, size_t(length));
  text->Content[length] = 0;
  return text;
}
void UkraineStringFree(UkraineString* text) { std::free(text); }

}
