// Files that were written once stay readable for good. These are also the seeds of the fuzzers.

#include "core/QueltoSharp/Archives/NarReader.h"
#include "core/QueltoSharp/Archives/WaveFormReader.h"
#include "core/QueltoSharp/Ciphers/LHC.h"
#include "core/QueltoSharp/Ciphers/Sidecar.h"
#include "core/QueltoSharp/Pictures/Png.h"

#include <gtest/gtest.h>

using namespace QueltoSharp;
using Bytes = base::List<uint8_t>;

namespace {

// The stored files were enciphered with these, so they can't change. The round brackets matter:
// braces would make two bytes, 16 and 1, not sixteen ones.
const std::vector<uint8_t> Key(16, 1), Vector(16, 2);

// What each of them holds.
Bytes Content() {
  // Each byte is its position divided by 100: a hundred 0s, a hundred 1s and so on, up to 14. The
  // stored files hold these bytes, so the rule has to stay as it is.
  auto bytes = Bytes::Empty();
  while (bytes.size() < 1500) bytes.push_back(uint8_t(bytes.size() / 100));
  return bytes;
}

std::shared_ptr<base::Stream> Open(const std::string& name) {
  // The path is relative, so the tests have to be run from the folder that contains tests.
  return UltraQueltoStream::OpenRead("tests/native/fuzz/" + name);
}

TEST(KeptFiles, Archives) {
  for (std::string name : {"plain", "enciphered"}) {
    WaveFormReader reader;
    if (name != "plain") reader.SetCryptoKey(Ck(Key, Vector));
    auto file = Open("Archive/" + name + ".wav");
    reader.LoadHeader(*file);
    EXPECT_EQ(reader.ReadAllByName("packed", *file, false), Content()) << name;
    EXPECT_EQ(reader.ReadAllByName("stored", *file, false), (Bytes{1, 2, 3})) << name;
    EXPECT_EQ(reader.Id3Tag()->GetContentAsString(0), "Title");
  }
}

TEST(KeptFiles, Nar) {
  for (std::string name : {"stored", "brotli", "zlib", "lz4", "lzma"}) {
    HyperQueltoBlockIO file(Open("Nar/" + name + ".nar"));
    NarReader reader;
    // Stops at a file that won't open, since reading an entry needs the opened reader.
    ASSERT_EQ(reader.Open(file), NAR_READER_RESULT::OK) << name;
    EXPECT_EQ(reader.Read(file, 0), Content()) << name;
  }
}

TEST(KeptFiles, SealedOnes) {
  // The opened stream lives until the end of the full expression, long enough to be read whole.
  auto read = [](const std::string& name) { return base::ReadToEnd(*Open("Sealed/" + name)); };
  Ck key(Key, Vector);
  for (std::string name : {"marnell", "halvorne", "ostrey"})
    EXPECT_EQ(Sidecar(key).Decode(read(name + ".sealed")).Data, Content()) << name;
  EXPECT_EQ(Sidecar().Decode(read("plain.sealed")).Data, Content());
  // Without a key, LHC can still open a block that was sealed plain.
  EXPECT_EQ(*LHC(nullptr).Decode(read("plain.lzh")).Data, Content());
}

TEST(KeptFiles, APicture) { EXPECT_EQ(PngReader::Read({"Setting", 1}, *Open("Png/setting.png")), Content()); }

}
