// Sound files of every kind: opened, read, sought in and read again, in memory and while playing. The first
// byte chooses where to seek.

#include "native/audio/Media.h"

using namespace native;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (size < 1) return 0;
  for (auto type : {AudioStreamSourceType::Bufferd, AudioStreamSourceType::Stream}) {
    MemoryStream file({data + 1, data + size});
    auto media = OpenMedia(OpenAny, &file, type, AudioFormat::FLOAT);
    if (!media) continue;
    float stereo[512 * 2];
    int64_t cursor = 0;
    for (int i = 0; i < 8 && media->Read(cursor, stereo, 512) > 0; ++i) {
    }
    media->Seek(int64_t(data[0]) * 16);
    media->Read(cursor, stereo, 512);
    media->Close();
  }
  return 0;
}
