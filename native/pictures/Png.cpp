// Data in a picture that any viewer opens: each byte is a grey pixel, the picture about square. A text chunk
// under our keyword says "VERSION LENGTH TAG".

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <string>
#include <string_view>
#include <vector>

#include "native/Try.h"
#include "native/api/Entries.h"
#include "native/pictures/PngFile.h"

namespace native {
namespace {

constexpr char Keyword[] = "VoskuTheVosk";
// Libpng gives a text chunk the memory that it claims before it reads a byte of it, so claims have a limit.
constexpr size_t LongestTag = 64 * 1024, LongestChunk = 2 * LongestTag;

class PngWriter : PngFile {
public:
  explicit PngWriter(Stream& output) : PngFile(output, true) {}

  bool Write(std::string text, const uint8_t* bytes, size_t length) {
    auto width = std::max<size_t>(size_t(std::ceil(std::sqrt(double(length)))), 1);
    auto height = std::max<size_t>((length + width - 1) / width, 1);
    // The last row may be longer than what is left.
    size_t whole = length / width;
    std::vector<uint8_t> last(width);
    std::copy(bytes + whole * width, bytes + length, last.begin());
    std::string keyword = Keyword, none;
    png_text chunk{};
    chunk.compression = PNG_ITXT_COMPRESSION_NONE;
    chunk.key = keyword.data(), chunk.text = text.data(), chunk.itxt_length = text.size();
    chunk.lang = none.data(), chunk.lang_key = none.data();

    return Guard([&] {
      png_set_IHDR(png_, info_, png_uint_32(width), png_uint_32(height), 8, PNG_COLOR_TYPE_GRAY,
                   PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
      png_set_text(png_, info_, &chunk, 1);
      // Sealed data doesn't shrink, whatever the effort.
      png_set_compression_level(png_, 1);
      png_set_filter(png_, PNG_FILTER_TYPE_BASE, PNG_FILTER_NONE);
      png_write_info(png_, info_);
      for (size_t row = 0; row < height; ++row) {
        png_write_row(png_, row < whole ? const_cast<uint8_t*>(bytes + row * width) : last.data());
      }
      png_write_end(png_, nullptr);
      FlushStream();
    });
  }
};

class PngReader : PngFile {
public:
  explicit PngReader(Stream& input) : PngFile(input, false) {}

  PngResult Read(std::string_view tag, int32_t version, Stream& output) {
    // Nothing has been understood yet, so whatever fails first is the file's head.
    result_ = PngResult::INVALID_IHDR;
    bool hasHead = Guard([&] {
      png_set_chunk_malloc_max(png_, LongestChunk);
      // Or else going beyond it would only be a warning.
      png_set_benign_errors(png_, false);
      png_read_info(png_, info_);
    });
    if (!hasHead) return Failure();
    result_ = ReadText(tag, version);
    if (Failed(result_)) return result_;
    auto width = png_get_image_width(png_, info_);
    if (png_get_color_type(png_, info_) != PNG_COLOR_TYPE_GRAY || png_get_bit_depth(png_, info_) != 8 ||
        png_get_interlace_type(png_, info_) != PNG_INTERLACE_NONE ||
        uint64_t(left_) > uint64_t(width) * png_get_image_height(png_, info_)) {
      return PngResult::INVALID_IHDR;
    }
    result_ = PngResult::INVALID_IDAT;
    row_.resize(width);
    bool done = Guard([&] {
      for (auto rows = png_get_image_height(png_, info_); rows > 0; --rows) {
        png_read_row(png_, row_.data(), nullptr);
        int64_t count = std::min<int64_t>(left_, int64_t(row_.size()));
        if (count > 0 && !output.WriteFully(row_.data(), count)) {
          result_ = PngResult::FAILED;
          png_error(png_, "");
        }
        left_ -= count;
      }
      png_read_end(png_, nullptr);
    });
    return done ? PngResult::OK : Failure();
  }

private:
  PngResult Failure() const { return StreamFailed() ? PngResult::FAILED : result_; }

  PngResult ReadText(std::string_view tag, int32_t version) {
    png_textp texts = nullptr;
    int count = 0;
    if (png_get_text(png_, info_, &texts, &count) == 0) return PngResult::INVALID_TEXT;
    auto* ours = std::find_if(texts, texts + count,
                              [](const png_text& text) { return text.key == std::string_view(Keyword); });
    if (ours == texts + count) return PngResult::INVALID_KEYWORD;

    int storedVersion = 0, tagAt = 0;
    if (std::sscanf(ours->text, "%d %lld%n", &storedVersion, &left_, &tagAt) != 2 || left_ < 0 ||
        left_ > INT32_MAX || ours->text[tagAt] != ' ') {
      return PngResult::INVALID_TEXT;
    }
    std::string_view storedTag = ours->text + tagAt + 1;
    if (storedTag.size() != tag.size()) return PngResult::TAG_LENGTH_UNMATCH;
    if (storedTag != tag) return PngResult::TAG_UNMATCH;
    return storedVersion == version ? PngResult::OK : PngResult::VERSION_UNMATCH;
  }

  PngResult result_ = PngResult::OK;
  std::vector<uint8_t> row_;
  long long left_ = 0;
};

}

PngResult QltCreatePNG(const PNG_STRUCT* info, const uint8_t* bytes, int32_t length, Stream* output) {
  if (!info || !output || length < 0 || (!bytes && length > 0)) return PngResult::FAILED;
  if (info->Tag && std::strlen(info->Tag) > LongestTag) return PngResult::INVALID_TEXT;
  return Try(PngResult::FAILED, [&] {
    auto text =
        std::to_string(info->Version) + " " + std::to_string(length) + " " + (info->Tag ? info->Tag : "");
    return PngWriter(*output).Write(text, bytes, size_t(length)) ? PngResult::OK : PngResult::FAILED;
  });
}

PngResult QltReadPNG(const PNG_STRUCT* info, Stream* input, Stream* output) {
  if (!info || !input || !output) return PngResult::FAILED;
  return Try(PngResult::FAILED,
             [&] { return PngReader(*input).Read(info->Tag ? info->Tag : "", info->Version, *output); });
}

}
