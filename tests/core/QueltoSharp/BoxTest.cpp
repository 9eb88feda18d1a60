/*
 * Reads small containers of boxes from memory, going from header to header with Read. The box info
 * that Read fills in is then the key to the content, which comes either from ReadCurrentBox or
 * from a stream made by GetStream. The tests follow each form of length, the end of the container,
 * lengths that can't be true, and who closes the source.
 */
#include "core/QueltoSharp/Archives/BoxReader.h"
#include "core/QueltoSharp/Archives/WaveFormException.h"

#include <cstring>
#include <string_view>

#include <gtest/gtest.h>

using namespace QueltoSharp;
using base::MemoryStream;
using Result = BOX_READER_RESULT;
using namespace std::string_view_literals;

namespace {

// Takes a view because the containers hold zero bytes, at which a plain C string would end.
std::shared_ptr<MemoryStream> Open(std::string_view bytes) {
  return std::make_shared<MemoryStream>(base::List<uint8_t>(bytes.begin(), bytes.end()));
}
std::string TextOf(std::span<const uint8_t> bytes) { return {bytes.begin(), bytes.end()}; }

// One with a short length, an empty one, one with a long length, and one that goes on to the end.
constexpr auto Container = "\0\0\0\x0B"
                           "aaaaabc"
                           "\0\0\0\x08"
                           "bbbb"
                           "\0\0\0\x01"
                           "cccc\0\0\0\0\0\0\0\x12"
                           "de"
                           "\0\0\0\0"
                           "ddddfghi"sv;

TEST(Box, EveryKindOfLengthIsRead) {
  auto source = Open(Container);
  BoxReader reader(source);
  QLT_BOX_INFO box;
  // A length counts its own header: 0x0B is 4 + 4 + 3 for "abc". A 1 moves the real length into
  // the eight bytes after the type, so 0x12 is 16 + 2 for "de". A 0 reaches to the end.
  for (auto [type, content] : {std::pair("aaaa", "abc"), {"bbbb", ""}, {"cccc", "de"}, {"dddd", "fghi"}}) {
    ASSERT_EQ(reader.Read(box), Result::OK);
    EXPECT_EQ(TextOf(box.BoxType), type);
    EXPECT_EQ(box.BoxSize, int64_t(std::strlen(content)));
    std::vector<uint8_t> buffer(10);
    int64_t count = reader.ReadCurrentBox(buffer, 1000);
    EXPECT_EQ(TextOf(std::span(buffer).first(std::size_t(count))), content);
    // Each call starts again at the beginning of the box. A size of 0 sets no limit, so the
    // two-byte buffer decides, or the box if it is shorter.
    for (int64_t size : {0, 1000})
      EXPECT_EQ(reader.ReadCurrentBox(std::span(buffer).first(2), size), std::min<int64_t>(box.BoxSize, 2));
  }
  EXPECT_EQ(reader.Read(box), Result::EOF_);
  uint8_t byte;
  EXPECT_EQ(reader.ReadCurrentBox({&byte, 1}), -1) << "not the box before";
  reader.Dispose();
  EXPECT_TRUE(source->CanRead()) << "stays the caller's";
  EXPECT_EQ(reader.Read(box), Result::FAIL);
}

TEST(Box, AStreamOutlivesItsReader) {
  for (bool keep : {false, true}) {
    auto source = Open(Container);
    std::unique_ptr<BoxReadStream> stream;
    {
      BoxReader reader(Open(Container));
      QLT_BOX_INFO box;
      reader.Read(box);
      // The stream reads from source, not from the reader's own container, which goes away with
      // the reader.
      stream = reader.GetStream(box, source);
      box.BoxSize = 1000;
      EXPECT_THROW(base::ReadToEnd(*reader.GetStream(box, Open(Container))), WaveFormException)
          << "beyond the container";
    }
    ASSERT_TRUE(stream);
    stream->SetKeepInnerStream(keep);
    // Still 3 although box.BoxSize was changed afterwards, so the stream keeps a size of its own.
    EXPECT_EQ(stream->Length(), 3);
    EXPECT_EQ(TextOf(base::ReadToEnd(*stream)), "abc");
    stream->SetPosition(2);
    EXPECT_EQ(TextOf(base::ReadToEnd(*stream)), "c");
    if (!keep) {
      source->Dispose(), stream->SetPosition(0);
      uint8_t byte;
      // A closed source must not look like the end of the box.
      EXPECT_THROW(stream->Read({&byte, 1}), WaveFormException);
    }
    stream->Dispose();
    stream->Dispose();
    EXPECT_EQ(source->CanRead(), keep);
  }
}

TEST(Box, LengthsThatCannotBeAreFailures) {
  // In turn: shorter than the 8-byte header, one byte too long, a type cut short, a long length
  // cut short, 15 where the long header alone takes 16, and -1 when read as signed.
  for (auto bytes :
       {"\0\0\0\x07zzzz"sv, "\0\0\0\x09zzzz"sv, "\0\0\0\x08zz"sv, "\0\0\0\x01zzzz\0\0\0\0"sv,
        "\0\0\0\x01zzzz\0\0\0\0\0\0\0\x0F"sv, "\0\0\0\x01zzzz\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF"sv}) {
    BoxReader reader(Open(bytes));
    QLT_BOX_INFO box;
    EXPECT_EQ(reader.Read(box), Result::FAIL);
  }
}

TEST(Box, AContainerThatIsCutMeanwhileDoesNotEndTheBoxEarly) {
  auto source = Open(Container);
  BoxReader reader(source);
  QLT_BOX_INFO box;
  ASSERT_EQ(reader.Read(box), Result::OK);
  auto stream = reader.GetStream(box, source);
  // The box info still says 3 bytes, but the container now ends before the last of them.
  source->SetLength(box.Offset + 1);
  std::vector<uint8_t> buffer(10);
  EXPECT_EQ(reader.ReadCurrentBox(buffer), -1);
  EXPECT_THROW(base::ReadToEnd(*stream), WaveFormException);
}

}
