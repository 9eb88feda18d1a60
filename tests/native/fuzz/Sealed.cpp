// Sealed buffers as a stranger could make them: bare bytes for the headers, and any packed content under a
// good seal without a key, so that the unpackers see it too.

#include <cstring>
#include <span>
#include <vector>

#include "native/api/Entries.h"
#include "native/ciphers/SealedBuffer.h"

using namespace native;

namespace {

void Open(const uint8_t* bytes, size_t size) {
  SidecarCodec* sidecar = nullptr;
  sidecar_new(&sidecar, nullptr);
  sidecar_decode(sidecar, bytes, int32_t(size));
  sidecar_delete(&sidecar);

  LhcCodec* lhc = lhc_new();
  lhc_decrypt(lhc, nullptr, LHC_OPTION::DEFAULT, bytes, int32_t(size));
  lhc_delete(&lhc);
}

}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  Open(data, size);
  if (size < 5) return 0;
  uint32_t length;
  std::memcpy(&length, data + 1, sizeof length);
  std::span content(data + 5, size - 5);
  std::vector<uint8_t> sealed(content.size() + size_t(SealedOverhead));
  SealedHeader header{
      .magic = {'S', 'D', 'C', 'R'}, .encode = ENCODE::PLAIN, .compression = data[0], .length = length};
  if (!Failed(CloseBuffer(header, nullptr, content, sealed.data()))) Open(sealed.data(), sealed.size());
  return 0;
}
