#pragma once

#include "base/Text.h"
#include "core/QueltoSharp/Binding/Stub.h"

namespace QueltoSharp {

// The texts and the picture that describe an archive. It looks into the archive's reader and must not outlive
// it.
class WaveFormTagReader {
public:
  explicit WaveFormTagReader(const native::WaveFormReader* obzekt) : obzekt_(obzekt) {}

  int32_t Count() const { return NativeMethods::QltWaveFormReaderId3GetTagCount(obzekt_); }
  // The first tag of that name, −1 when there is none.
  int32_t FindTagById(uint32_t frameId) const {
    return NativeMethods::QltWaveFormReaderId3FindTagById(obzekt_, frameId);
  }
  uint32_t GetFrameId(int32_t index) const {
    return NativeMethods::QltWaveFormReaderId3GetFrameId(obzekt_, index);
  }
  uint8_t GetPrefix(int32_t index) const {
    return NativeMethods::QltWaveFormReaderId3GetTagPrefix(obzekt_, index);
  }
  int32_t GetFrameSize(int32_t index) const {
    return NativeMethods::QltWaveFormReaderId3GetFrameSize(obzekt_, index);
  }
  // Without the byte that tells a text's encoding. Absent when there is no such tag.
  base::List<uint8_t> GetContent(int32_t index) const;
  base::Text GetContentAsString(int32_t index) const;
  void Fetch() const {}

  // Throws WaveFormException for a name that isn't four characters long.
  static uint32_t CreateId3Name(const base::Text& name);

private:
  struct NativeMethods {
    STUB(QltWaveFormReaderId3GetTagCount)
    STUB(QltWaveFormReaderId3FindTagById)
    STUB(QltWaveFormReaderId3GetFrameId)
    STUB(QltWaveFormReaderId3GetTagPrefix)
    STUB(QltWaveFormReaderId3GetFrameSize)
    STUB(QltWaveFormReaderId3GetContent)
    STUB(QltWaveFormCreateId3FrameId)
  };

  const native::WaveFormReader* obzekt_;
};

}
