// Films as plain frames, one behind the other (YUV4MPEG2): a line that tells size and pace, then for each
// frame the word FRAME and its pixels, as brightness and two colour planes of half the size.

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <string>
#include <vector>

#include "native/Object.h"
#include "native/Try.h"
#include "native/api/Audio.h"
#include "native/streams/Stream.h"

namespace native {

// The constructor reads the head line and leaves its findings in the fields, and IsOpen() judges
// them afterwards. From then on the stream's position is the reader's place in the film, so nobody
// else may move that stream between calls.
class VideoReader : public Object {
public:
  explicit VideoReader(Stream& stream) : stream_(stream) {
    auto head = ReadLine();
    if (!head.starts_with("YUV4MPEG2 ")) return;
    // Each blank starts a parameter: its letter follows at once and its value after that, so "
    // W640" gives 'W' and "640".
    for (size_t at = head.find(' '); at != std::string::npos; at = head.find(' ', at + 1)) {
      // It ends with a blank, where atoi() stops.
      const char* value = head.c_str() + at + 2;
      switch (head[at + 1]) {
      case 'W': width_ = std::atoi(value); break;
      case 'H': height_ = std::atoi(value); break;
      case 'F': ReadPace(value); break;
      // Other planes than these.
      case 'C':
        if (std::string_view(value).substr(0, 3) != "420") width_ = 0;
      }
    }
    // The head line is used up here, so this is where the first FRAME line starts and where
    // Rewind() returns.
    begin_ = stream.Position();
  }
  // A head that was not understood leaves the width at 0 and is refused here. The upper bound
  // keeps the sizes small enough to multiply: 8192 by 8192 pixels make 64 MiB of brightness and
  // 256 MiB of image.
  bool IsOpen() const {
    constexpr int32_t Most = 8192;
    return width_ > 0 && width_ <= Most && height_ > 0 && height_ <= Most && numerator_ > 0 &&
           denominator_ > 0;
  }

  // With a count of 3 the first two frames just pass through `planes_`, and the third alone is
  // converted to colours. A result below `count` means that no further whole frame could be read.
  int32_t Read(int32_t count) {
    int32_t done = 0;
    while (done < count && ReadPlanes()) ++done, ++frame_;
    if (done) Paint();
    return done;
  }
  // The pixels are read but not painted, so Image() keeps showing the frame of the last Read()
  // while Frame() moves on.
  int32_t Skip(int32_t count) {
    int32_t done = 0;
    while (done < count && ReadPlanes()) ++done, ++frame_;
    return done;
  }
  void Rewind() {
    stream_.Seek(begin_, SEEK_ORIGIN::BEGIN);
    frame_ = 0;
  }

  VideoPixelFormat Format = VideoPixelFormat::ARGB;
  int32_t Width() const { return width_; }
  int32_t Height() const { return height_; }
  int64_t Frame() const { return frame_; }
  int32_t Numerator() const { return numerator_; }
  int32_t Denominator() const { return denominator_; }
  // Null until a first frame was painted. The size stays the same for the reader's whole life, so
  // the pointer remains good, but the next Read() paints over what it shows.
  const uint32_t* Image() const { return image_.empty() ? nullptr : image_.data(); }

private:
  std::string ReadLine() {
    // Without a bound, a file that has no line breaks would be gathered into memory as one line.
    constexpr size_t Longest = 256;
    std::string line;
    for (uint8_t byte; line.size() < Longest && stream_.ReadFully(&byte, 1) == 1 && byte != '\n';) {
      line.push_back(char(byte));
    }
    return line;
  }
  // "30:1" frames a second are a time base of 1/30.
  void ReadPace(const char* text) {
    char* rest = nullptr;
    // A zero on either side is kept and makes IsOpen() refuse the film. "30000:1001" becomes
    // 1001/30000, and a bare "25" becomes 1/25.
    denominator_ = int32_t(std::clamp(std::strtol(text, &rest, 10), 0l, 1'000'000l));
    numerator_ = *rest == ':' ? int32_t(std::clamp(std::strtol(rest + 1, nullptr, 10), 0l, 1'000'000l)) : 1;
  }
  bool ReadPlanes() {
    if (!ReadLine().starts_with("FRAME")) return false;
    // Odd sizes round up: 5 by 3 pixels have colour planes of 3 by 2, so a frame takes 15 + 6 + 6
    // = 27 bytes.
    auto half = size_t((width_ + 1) / 2) * size_t((height_ + 1) / 2);
    planes_.resize(size_t(width_) * size_t(height_) + half * 2);
    return stream_.ReadFully(planes_.data(), int64_t(planes_.size())) == int64_t(planes_.size());
  }
  void Paint() {
    image_.resize(size_t(width_) * size_t(height_));
    auto halfWidth = size_t((width_ + 1) / 2), half = halfWidth * size_t((height_ + 1) / 2);
    const uint8_t *bright = planes_.data(), *blue = bright + image_.size(), *red = blue + half;
    // Adding a half rounds to the nearest number. The clamp must come before the cast, because
    // converting a float that does not fit is undefined.
    auto byte = [](float value) { return uint32_t(std::clamp(value + 0.5f, 0.0f, 255.0f)); };
    for (size_t y = 0, i = 0; y < size_t(height_); ++y) {
      for (size_t x = 0; x < size_t(width_); ++x, ++i) {
        // Four neighbouring pixels share one colour sample. In a film 5 pixels wide, x = 4 and y =
        // 2 give 1 * 3 + 2 = 5.
        auto colour = y / 2 * halfWidth + x / 2;
        // Brightness runs from 16 to 235 and colour lies around 128: 16 becomes 0, and 235 becomes
        // 254.9, which rounds to 255.
        float light = 1.164f * float(bright[i] - 16), u = float(blue[colour] - 128),
              v = float(red[colour] - 128);
        uint32_t r = byte(light + 1.596f * v), g = byte(light - 0.392f * u - 0.813f * v),
                 b = byte(light + 2.017f * u);
        if (Format == VideoPixelFormat::ABGR) std::swap(r, b);
        image_[i] = 0xFF000000 | r << 16 | g << 8 | b;
      }
    }
  }

  Stream& stream_;
  int32_t width_ = 0, height_ = 0, numerator_ = 1, denominator_ = 30;
  int64_t begin_ = 0, frame_ = 0;
  std::vector<uint8_t> planes_;
  std::vector<uint32_t> image_;
};

VideoReader* VoskVodeoReaderCreate(Stream* stream) {
  if (!stream) return nullptr;
  return Try<VideoReader*>(nullptr, [&] {
    // The reader keeps a reference to the stream and does not own it, so the stream must outlive
    // the reader.
    auto reader = std::make_unique<VideoReader>(*stream);
    return reader->IsOpen() ? reader.release() : nullptr;
  });
}
void VoskVodeoReaderDispose(VideoReader* reader) { delete reader; }
int32_t VoskVodeoReaderReadFrame(VideoReader* reader, int32_t count) {
  return Try(-1, [&] { return reader->Read(count); });
}
int32_t VoskVodeoReaderSkipFrame(VideoReader* reader, int32_t count) {
  return Try(-1, [&] { return reader->Skip(count); });
}
void VoskVodeoReaderRwind(VideoReader* reader) { reader->Rewind(); }
void VoskVodeoReaderSetPixelFormat(VideoReader* reader, VideoPixelFormat format) { reader->Format = format; }
int32_t VoskVodeoReaderGetWidth(VideoReader* reader) { return reader->Width(); }
int32_t VoskVodeoReaderGetHeight(VideoReader* reader) { return reader->Height(); }
int64_t VoskVodeoGetCurrentFrame(VideoReader* reader) { return reader->Frame(); }
// Frames are read when they are asked for.
int32_t VoskVodeoGetQueuedFrame(VideoReader*) { return 0; }
const uint32_t* VoskVodeoReaderGetCurrentImage(VideoReader* reader) { return reader->Image(); }
int32_t VoskVodeoTimeBaseNumerator(VideoReader* reader) { return reader->Numerator(); }
int32_t VoskVodeoTimeBaseDenominator(VideoReader* reader) { return reader->Denominator(); }

}
