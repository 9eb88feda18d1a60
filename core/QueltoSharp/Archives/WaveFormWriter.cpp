#include "core/QueltoSharp/Archives/WaveFormWriter.h"

#include <stdexcept>
#include <utility>

#include "base/Utf.h"
#include "core/QueltoSharp/Binding/Count.h"
#include "core/QueltoSharp/Binding/StringExtrnsion.h"

namespace QueltoSharp {
namespace {

using Result = WAVEFORM_WRITER_RESULT;

struct NativeMethods {
  STUB(QltWaveFormCreate)
  STUB(QltWaveFormDispose)
  STUB(QltWaveFormSetCryptoKey)
  STUB(QltWaveFormSetBlockSize)
  STUB(QltWaveFormGetBlockSize)
  STUB(QltWaveFormGetCurrentArchiveSize)
  STUB(QltWaveFormAllocRecord)
  STUB(QltWaveFormStartTransaction)
  STUB(QltWaveFormWriteRecord)
  STUB(QltWaveFormWriteDummyRecord)
  STUB(QltWaveFormWritePaddingRecord)
  STUB(QltWaveFormCommitTransaction)
  STUB(QltWaveFormAddTextListElement)
  STUB(QltID3FrameCreate)
  STUB(QltID3FrameSetAPIC)
  STUB(QltID3FrameSetTEXT)
  STUB(QltWaveFormSetID3Frame)
  STUB(QltID3FrameDispose)
};

// Reads the caller's bytes where they lie.
class SpanStream : public base::Stream {
public:
  explicit SpanStream(std::span<const uint8_t> bytes) : bytes_(bytes) {}

  bool CanRead() const override { return true; }
  bool CanWrite() const override { return false; }
  bool CanSeek() const override { return false; }
  int64_t Length() const override { return int64_t(bytes_.size()); }
  int64_t Position() const override { return 0; }
  int64_t Read(std::span<uint8_t> buffer) override {
    auto step = bytes_.first(std::min(buffer.size(), bytes_.size()));
    std::copy(step.begin(), step.end(), buffer.begin());
    bytes_ = bytes_.subspan(step.size());
    return int64_t(step.size());
  }
  void Write(std::span<const uint8_t>) override { throw base::IOException("Only to be read"); }
  int64_t Seek(int64_t, base::SeekOrigin) override { throw base::IOException("Can't seek"); }
  void Dispose() override {}

private:
  std::span<const uint8_t> bytes_;
};

}

WaveFormWriter::WaveFormWriter(std::shared_ptr<base::Stream> stream, WAVEFORM_CREATE_FLAG options)
    : outStram_(std::make_unique<HyperQueltoStream>(std::move(stream))),
      obzekt_(NativeMethods::QltWaveFormCreate(outStram_->Obzekt(), options)) {}

WaveFormWriter::~WaveFormWriter() {
  try {
    Dispose();
  } catch (...) {
    // Only an explicit Dispose can tell.
  }
}

void WaveFormWriter::Dispose() {
  if (auto* obzekt = std::exchange(obzekt_, nullptr)) NativeMethods::QltWaveFormDispose(obzekt);
  if (auto output = std::exchange(outStram_, nullptr)) output->Dispose();
}

Result WaveFormWriter::SetCryptoKey(const Ck& key, ENCODE encode) {
  return NativeMethods::QltWaveFormSetCryptoKey(obzekt_, key.Obzekt(), encode);
}
Result WaveFormWriter::AllocRecord(int32_t count) {
  return NativeMethods::QltWaveFormAllocRecord(obzekt_, count);
}
int32_t WaveFormWriter::GetBlockSize() const { return NativeMethods::QltWaveFormGetBlockSize(obzekt_); }
int32_t WaveFormWriter::SetBlockSize(int32_t size) {
  return NativeMethods::QltWaveFormSetBlockSize(obzekt_, size);
}
int64_t WaveFormWriter::GetCurrentArchiveSize() const {
  return NativeMethods::QltWaveFormGetCurrentArchiveSize(obzekt_);
}

Result WaveFormWriter::BeginTransaction() { return NativeMethods::QltWaveFormStartTransaction(obzekt_); }
Result WaveFormWriter::CommitTransaction() {
  auto result = NativeMethods::QltWaveFormCommitTransaction(obzekt_);
  if (outStram_) outStram_->RaiseFailure();
  return result;
}

Result WaveFormWriter::WriteRecord(uint64_t name, base::Stream& inputStream) {
  auto flags = Compression ? native::WAVEFORM_RECORD_FLAG::COMPRESSED : native::WAVEFORM_RECORD_FLAG::None;
  native::QLT_WAVEFORM_RECORD_INFO request{.Name = name, .Flags = uint32_t(flags)};
  HyperQueltoStream adapter(inputStream);
  auto result = NativeMethods::QltWaveFormWriteRecord(obzekt_, &request, adapter.Obzekt());
  adapter.Dispose();
  return result;
}
Result WaveFormWriter::WriteRecord(uint64_t name, Bytes input) {
  SpanStream stream(input);
  return WriteRecord(name, stream);
}

Result WaveFormWriter::WriteDummyRecord(Bytes data, int32_t length) {
  if (length < 0) length = CountOf(data);
  if (std::size_t(length) > data.size()) return Result::NO_DATA;
  return NativeMethods::QltWaveFormWriteDummyRecord(obzekt_, data.data(), length);
}
Result WaveFormWriter::WritePaddingRecord(int32_t length) {
  return NativeMethods::QltWaveFormWritePaddingRecord(obzekt_, length);
}

Result WaveFormWriter::AddText(Bytes tag, Bytes text) {
  if (tag.size() != 4) throw std::out_of_range("Tagは4文字でなければならないとおっしゃっている");
  return NativeMethods::QltWaveFormAddTextListElement(obzekt_, tag.data(), text.data(), CountOf(text));
}
Result WaveFormWriter::AddText(const base::Text& tag, const base::Text& text) {
  std::vector<uint8_t> letters;
  for (char16_t letter : base::ToUtf16(tag)) letters.push_back(letter < 0x80 ? uint8_t(letter) : '?');
  if (letters.size() != 4) throw std::out_of_range("Tagはｱﾒﾘｶ語で4文字でなければならないとおっしゃっている");
  return AddText(letters, StringExtrnsion::UTF8Beits(text));
}

// A frame that `fill` could not fill isn't stored.
Result WaveFormWriter::SetFrame(auto&& fill) {
  auto* frame = NativeMethods::QltID3FrameCreate(obzekt_);
  if (!frame) return Result::FAILED;
  Result result = fill(frame);
  if (result == Result::OK) result = NativeMethods::QltWaveFormSetID3Frame(obzekt_, frame);
  NativeMethods::QltID3FrameDispose(frame);
  return result;
}
Result WaveFormWriter::SetArtwork(const base::Text& mime, const base::Text& descr, uint8_t type,
                                  Bytes image) {
  return SetFrame([&](auto* frame) {
    return NativeMethods::QltID3FrameSetAPIC(frame, mime.c_str(), type, descr.c_str(), image.data(),
                                             CountOf(image));
  });
}
Result WaveFormWriter::SetID3Text(const base::Text& tag, const base::Text& text) {
  return SetFrame([&](auto* frame) {
    return NativeMethods::QltID3FrameSetTEXT(frame, tag.c_str(), int32_t(tag.size() + 1), text.c_str(),
                                             int32_t(text.size() + 1));
  });
}

}
