/*
 * Takes keys, ciphers, sealed blocks, compressors and hashes through round trips and through the
 * input they must refuse. A Ck holds key and vector, and CkEvp is handed it with each call after
 * SetEncode has chosen the cipher; Sidecar and LHC build checked blocks on a Ck. Failures come in
 * two forms: the lower calls return a CryptoResult, while constructors and codecs throw, and
 * ErrorOf turns the latter into text to compare. The test data and keys come from Filled, so they
 * are the same in each run.
 */
#include "core/QueltoSharp/Ciphers/Ck.h"
#include "core/QueltoSharp/Ciphers/CkEvp.h"
#include "core/QueltoSharp/Ciphers/Halvorne.h"
#include "core/QueltoSharp/Ciphers/LHC.h"
#include "core/QueltoSharp/Ciphers/QueltoHash.h"
#include "core/QueltoSharp/Ciphers/Sidecar.h"
#include "core/QueltoSharp/Library.h"
#include "core/QueltoSharp/Streams/HyperDeflater.h"
#include "tests/base/TestFolder.h"

#include <filesystem>

#include <gmock/gmock.h>

using namespace QueltoSharp;
using Bytes = base::List<uint8_t>;
using Format = COMPRESSION_FORMAT;

namespace {

// Makes runs of seven equal bytes that the seed sets apart and that compress well. With seed 3 the
// first bytes are seven 0s, then seven 3s, then 6s. Every 300 bytes the values move up by one.
Bytes Filled(size_t size, int seed = 1) {
  Bytes bytes(std::vector<uint8_t>(size, 0));
  for (size_t i = 0; i < size; ++i) bytes[i] = uint8_t((i / 7) * size_t(seed) + i / 300);
  return bytes;
}
// The four share their first seven zeros and differ from the eighth byte on, where they hold 3, 5,
// 7 and 9.
const Bytes Key = Filled(16, 3), OtherKey = Filled(16, 5), Vector = Filled(16, 7),
            OtherVector = Filled(16, 9);

// Gives a text even when nothing is thrown, so a test that expects an error fails with a readable
// difference.
std::string ErrorOf(auto&& work) {
  try {
    work();
  } catch (std::exception& error) {
    return error.what();
  }
  return "no error";
}

// EXTENDER isn't among these, as it needs a Ck made with an engine; it has a test of its own
// below.
constexpr ENCODE AllCiphers[] = {ENCODE::MARNELL, ENCODE::MARNELL_CBC, ENCODE::HALVORNE, ENCODE::HALVORNE_CBC,
                                 ENCODE::OSTREY,  ENCODE::OSTREY_CBC,  ENCODE::PLAIN};

constexpr Format AllFormats[] = {Format::QLT_COMPRESSION_FORMAT_ZLIB, Format::QLT_COMPRESSION_FORMAT_LZMA,
                                 Format::QLT_COMPRESSION_FORMAT_BROTLI, Format::QLT_COMPRESSION_FORMAT_LZ4,
                                 Format::QLT_COMPRESSION_FORMAT_ZSTD};

TEST(Ck, RefusedKeysAndVectorsLeaveNothingBehind) {
  EXPECT_EQ(ErrorOf([] { Ck ck(Filled(15)); }), "INVALID_KEY_LENGTH");
  // An empty key counts as no key at all, not as one of a wrong length.
  EXPECT_EQ(ErrorOf([] { Ck ck(Bytes::Empty()); }), "INVALID_KEY");
  EXPECT_EQ(ErrorOf([] { Ck ck(Key, Filled(8)); }), "INVALID_IV");

  Ck ck(Key, Vector);
  CkEvp evp;
  Bytes input = Filled(16), output = Filled(16);
  evp.SetEncode(ENCODE::MARNELL_CBC);
  EXPECT_EQ(evp.Encrypt(ck, input, output), CryptoResult::OK);
  EXPECT_EQ(ck.SetVector(Filled(3)), CryptoResult::INVALID_IV);
  EXPECT_EQ(evp.Encrypt(ck, input, output), CryptoResult::IV_NOT_SET) << "not with the vector before";
  EXPECT_EQ(ck.Expand(Filled(3)), CryptoResult::INVALID_KEY_LENGTH);
  // By now the vector and the key have both been refused and dropped; the missing key is reported
  // first.
  EXPECT_EQ(evp.Encrypt(ck, input, output), CryptoResult::INVALID_KEY);
  ck.Dispose();
  ck.Dispose();
  // Even a good key can't revive a disposed Ck.
  EXPECT_EQ(ck.Expand(Key), CryptoResult::FAILED);
}

TEST(CkEvp, KeepsTheLengthAndComesBack) {
  Ck ck(Key, Vector);
  CkEvp evp;
  for (auto encode : AllCiphers) {
    for (size_t size : {0, 1, 15, 16, 17, 100}) {
      // From the eighth byte on, the two outputs start out unlike the input, so a call that
      // reports success without writing is noticed at the larger sizes.
      Bytes input = Filled(size), sealed = Filled(size, 2), back = Filled(size, 2);
      evp.SetEncode(encode);
      // A length of -1 means the whole input.
      ASSERT_EQ(evp.Encrypt(ck, input, sealed, -1), CryptoResult::OK);
      // One byte may well encipher to itself, and PLAIN changes nothing.
      if (size > 1 && encode != ENCODE::PLAIN) EXPECT_NE(input, sealed);
      ASSERT_EQ(evp.Decrypt(ck, sealed, back), CryptoResult::OK);
      EXPECT_EQ(back, input) << base::EnumName(encode) << " " << size;
    }
  }
  // The cipher still set is PLAIN, the last of the list, so even a mere copy has its lengths
  // checked.
  Bytes small = Filled(4), large = Filled(8);
  EXPECT_EQ(evp.Encrypt(ck, large, small), CryptoResult::INVALID_DATA_LENGTH);
  // The output has room for 5 bytes, but the input holds just 4.
  EXPECT_EQ(evp.Encrypt(ck, small, large, 5), CryptoResult::INVALID_DATA_LENGTH);
  evp.Dispose();
  EXPECT_EQ(evp.Encrypt(ck, small, large), CryptoResult::FAILED);
}

TEST(CkEvp, IsTheStandardCipher) {
  // FIPS-197, appendix C.1.
  Bytes key, input, output = Filled(16);
  // Gives the key 00 01 to 0f and the input 00 11 to ff, as 15 * 0x11 is 255.
  for (int i = 0; i < 16; ++i) key.push_back(uint8_t(i)), input.push_back(uint8_t(i * 0x11));
  CkExtender engine(CkExtenderEncode::AES128_ECB);
  Ck ck(engine, key);
  CkEvp evp;
  // EXTENDER hands the work to the engine that the Ck was made with.
  evp.SetEncode(ENCODE::EXTENDER);
  EXPECT_EQ(evp.Encrypt(ck, input, output), CryptoResult::OK);
  EXPECT_THAT(output, testing::ElementsAre(0x69, 0xc4, 0xe0, 0xd8, 0x6a, 0x7b, 0x04, 0x30, 0xd8, 0xcd, 0xb7,
                                           0x80, 0x70, 0xb4, 0xc5, 0x5a));
  // The engine was set to a 128-bit key, which is 16 bytes, so it refuses 32.
  EXPECT_EQ(ErrorOf([&] { Ck other(engine, Filled(32)); }), "INVALID_KEY_LENGTH");
}

TEST(Halvorne, EnciphersWithItsOwnContext) {
  // Refused for its characters, not for its length.
  EXPECT_EQ(ErrorOf([] { Halvorne h("鍵鍵鍵鍵鍵鍵鍵鍵"); }), "A key's text may hold only ASCII characters");
  // Halvorne is asked for in both directions but Marnell for enciphering alone, which is why
  // deciphering with Marnell fails below.
  Halvorne context("0123456789abcdef", KEY_REQUEST::MARNELL_ENC | KEY_REQUEST::HALVORNE);
  EXPECT_EQ(ErrorOf([&] { context.Encrypt(Filled(9), ENCODE::HALVORNE_CBC); }), "IV_NOT_SET");
  EXPECT_THROW(context.IV(), std::logic_error);
  context.SetIV(Vector);
  EXPECT_EQ(context.IV(), Vector);

  // The copy takes the keys and the vector along and goes on working once the original is
  // disposed.
  Halvorne copy(context);
  context.Dispose();
  auto sealed = copy.Encrypt(Filled(9), ENCODE::HALVORNE_CBC);
  // There is no padding, even with a chained cipher: 9 bytes in, 9 bytes out.
  EXPECT_EQ(sealed.size(), 9u);
  EXPECT_EQ(copy.Decrypt(sealed, ENCODE::HALVORNE_CBC), Filled(9));
  EXPECT_EQ(ErrorOf([&] { copy.Decrypt(sealed, ENCODE::MARNELL); }), "INVALID_KEY")
      << "only asked to encipher";
  // What was asked for comes back with two more flags, one for the vector and one that marks a
  // copy.
  EXPECT_EQ(copy.Caps(), CAPS::MARNELL_ENC | CAPS::HALVORNE | CAPS::HAVE_IV | CAPS::CAPS_COPY);
  EXPECT_FALSE(Halvorne::WakeUpEx().empty());
}

TEST(Sidecar, EveryCipherAndCompressionComesBack) {
  Ck ck(Key, Vector);
  Sidecar codec(ck);
  auto data = Filled(100'000);
  for (auto encode : AllCiphers) {
    // 70001 is 4375 * 16 + 1, so a single byte is left over after the last full block of 16.
    auto sealed = codec.Encode(std::span(data).first(70'001), encode);
    EXPECT_EQ(size_t(sealed.Length), sealed.Data.size());
    EXPECT_EQ(codec.Decode(sealed.Data).Data, Bytes(data.begin(), data.begin() + 70'001));
    EXPECT_EQ(codec.Decode(codec.Encode({}, encode).Data).Length, 0);
    // Key, vector and data are the same both times, so something new goes into each seal. Sealed
    // bytes therefore can't be compared with a stored sample; decode them first.
    EXPECT_NE(sealed.Data, codec.Encode(std::span(data).first(70'001), encode).Data)
        << "two seals are never the same";
  }
  for (auto format : AllFormats) {
    codec.EnableCompression(format);
    auto sealed = codec.Encode(data, ENCODE::MARNELL);
    EXPECT_LT(sealed.Data.size(), data.size() / 2) << base::EnumName(format);
    EXPECT_EQ(codec.Decode(sealed.Data).Data, data) << base::EnumName(format);
    // A single byte has nothing to compress but must still come back under each format.
    EXPECT_EQ(codec.Decode(codec.Encode(Bytes{1}, ENCODE::MARNELL).Data).Data, Bytes{1});
  }
  EXPECT_EQ(ErrorOf([&] { codec.EnableCompression(Format(1)); }), "INVALID_FLAG");
}

TEST(Sidecar, NoticesWrongKeysAndEveryChangedByte) {
  // Each of the other three differs from ck in one thing: the key, the vector, or having no
  // vector.
  Ck ck(Key, Vector), otherKey(OtherKey, Vector), otherVector(Key, OtherVector), noVector(Key);
  Sidecar codec(ck);
  auto sealed = codec.Encode(Filled(100), ENCODE::HALVORNE_CBC).Data;
  auto open = [](const Ck& key, Bytes data) { return ErrorOf([&] { Sidecar(key).Decode(data); }); };
  EXPECT_EQ(open(ck, sealed), "no error");
  EXPECT_EQ(open(otherKey, sealed), "INVALID_KEY");
  // A wrong vector is reported like a wrong key instead of giving garbled content.
  EXPECT_EQ(open(otherVector, sealed), "INVALID_KEY");
  EXPECT_EQ(open(noVector, sealed), "IV_NOT_SET");
  EXPECT_EQ(open(ck, Bytes(sealed.begin(), sealed.end() - 1)), "INVALID_STREAM_LENGTH");
  // Nine bytes hold the magic but not the whole header, which takes 64.
  EXPECT_EQ(open(ck, Bytes(sealed.begin(), sealed.begin() + 9)), "INVALID_HEADER_LENGTH");
  // Flips one bit in each byte in turn. The error names the first check that fails: bytes 0 to 3
  // are the magic, those up to 63 fall under the header's checksum, and the rest under that of the
  // content.
  for (size_t i = 0; i < sealed.size(); ++i) {
    auto changed = sealed;
    changed[i] ^= 1;
    ASSERT_EQ(open(ck, changed), i < 4    ? "INVALID_MAGIC"
                                 : i < 64 ? "HEADER_CHECKSUM_INCORRECT"
                                          : "CHECKSUM_INCORRECT");
  }
  // Without a key a Sidecar can still seal, but only with PLAIN.
  EXPECT_EQ(ErrorOf([&] { Sidecar().Encode(Filled(3), ENCODE::OSTREY); }), "INVALID_KEY");
  auto open3 = Sidecar().Encode(Filled(3), ENCODE::PLAIN).Data;
  EXPECT_EQ(Sidecar().Decode(open3).Data, Filled(3));
  EXPECT_EQ(open(ck, open3), "INVALID_KEY") << "nobody with the key vouched for it";
}

TEST(HyperDeflater, StreamsComeBackAndAreClosed) {
  auto data = Filled(300'000);
  for (auto format : AllFormats) {
    for (auto& content : {data, Bytes::Empty()}) {
      // Both directions dispose their streams, so each round needs new ones.
      base::MemoryStream input(content), packed, back;
      EXPECT_EQ(HyperDeflater::Deflate(format, input, packed), native::QLT_RESULT::OK);
      EXPECT_FALSE(input.CanRead() || packed.CanWrite());
      // The packed bytes can still be fetched after the stream is closed. The second copy lacks
      // its last byte and must fail, even where the content is empty.
      base::MemoryStream whole(packed.Bytes()), cut(Bytes(packed.Bytes().begin(), packed.Bytes().end() - 1)),
          none;
      EXPECT_EQ(HyperInflater::Inflate(format, whole, back), native::QLT_RESULT::OK);
      EXPECT_EQ(back.Bytes(), content) << base::EnumName(format);
      EXPECT_EQ(HyperInflater::Inflate(format, cut, none), native::QLT_RESULT::FAILED)
          << base::EnumName(format);
    }
  }
}

TEST(HyperInflater, NeitherWrongNorLostBytesPassForSuccess) {
  auto data = Filled(400);
  for (auto format : AllFormats) {
    base::MemoryStream input(data), output;
    HyperDeflater::Deflate(format, input, output);
    auto packed = output.Take();
    // A failure becomes a null list, which differs from an inflated list that is merely empty.
    auto inflate = [&](const Bytes& bytes) {
      base::MemoryStream from(bytes), to;
      return native::Failed(HyperInflater::Inflate(format, from, to)) ? Bytes() : to.Take();
    };
    // Two packed streams in a row: the bytes after the first end must not be ignored.
    auto twice = packed;
    twice.insert(twice.end(), packed.begin(), packed.end());
    EXPECT_TRUE(inflate(twice).IsNull()) << base::EnumName(format);
    // It has no checksum.
    if (format == Format::QLT_COMPRESSION_FORMAT_BROTLI) continue;
    for (size_t i = 0; i < packed.size(); ++i) {
      auto changed = packed;
      changed[i] ^= 1;
      auto back = inflate(changed);
      // A flipped bit may land where it doesn't matter, so the right data is accepted as well as a
      // failure. Wrong data reported as a success is not.
      ASSERT_TRUE(back.IsNull() || back == data) << base::EnumName(format) << " " << i;
    }
  }
  base::MemoryStream input(data), output;
  EXPECT_EQ(HyperDeflater::Deflate(Format(0), input, output), native::QLT_RESULT::FAILED);
  EXPECT_FALSE(input.CanRead() || output.CanWrite()) << "disposed all the same";
}

TEST(Ck, ADigestIsAsLongAsItsOutput) {
  Bytes digest = Filled(4);
  // The output's size decides how much of the digest is written, here its first four bytes.
  EXPECT_EQ(Ck::CalcKusowarosu({}, digest), CryptoResult::OK);
  EXPECT_THAT(digest, testing::ElementsAre(0x46, 0xb9, 0xdd, 0x2b)) << "SHAKE256 of nothing";
}

TEST(LHC, OpensInEachOfItsWays) {
  auto ck = std::make_shared<Ck>(Key, Vector);
  LHC codec(ck);
  auto data = Filled(5000);
  auto sealed = codec.Encode(data, ENCODE::MARNELL_CBC);
  EXPECT_EQ(LHC::ScanDataBlock(*sealed.Data), LHC_RESULT::OK);
  EXPECT_EQ(*codec.Decode(*sealed.Data).Data, data);
  EXPECT_EQ(*codec.Decode(*sealed.Data, false).Data, data);
  EXPECT_EQ(*codec.DecodeEx(*codec.EncodeEx(data, ENCODE::OSTREY).Data).Data, data);
  // Both results point to the same buffer, so copy one that has to outlast the next DecodeEx.
  auto first = codec.DecodeEx(*sealed.Data), second = codec.DecodeEx(*sealed.Data);
  EXPECT_EQ(first.Data, second.Data) << "one buffer";

  auto stream = codec.DecodeToSteam(*sealed.Data, true);
  // It has the right key and the wrong vector, and making a stream already refuses it, before
  // anything is read.
  LHC stranger(std::make_shared<Ck>(Key, OtherVector));
  EXPECT_EQ(ErrorOf([&] { stranger.Decode(*sealed.Data); }), "INVALID_KEY");
  EXPECT_EQ(ErrorOf([&] { stranger.DecodeToSteam(*sealed.Data, true); }), "INVALID_KEY");
  // The stream made above must not notice this change, since at the end it still gives the old
  // data.
  sealed.Data->back() ^= 1;
  EXPECT_EQ(ErrorOf([&] { codec.Decode(*sealed.Data, false); }), "CHECKSUM_INCORRECT")
      << "whatever the option";
  EXPECT_TRUE(native::Failed(LHC::ScanDataBlock(Filled(1000))));

  codec.Dispose();
  // Disposing the codec disposes the Ck it was given too, even while the test still shares it. The
  // owner's own Dispose after that does no harm.
  EXPECT_EQ(ck->Obzekt(), nullptr);
  ck->Dispose();
  EXPECT_EQ(base::ReadToEnd(*stream), data) << "outlives the codec";
}

TEST(QueltoHash, SeedsPiecesAndStreams) {
  auto data = Filled(300'000);
  QueltoHash hash(0), seeded(582);
  hash.Update(data);
  auto whole = hash.Digest();
  // Taking a digest doesn't end the hash, so asking twice gives the same number.
  EXPECT_EQ(hash.Digest(), whole);
  hash.Reset();
  EXPECT_EQ(hash.Digest(), 0x02CC5D05u) << "XXH32 of nothing";
  // Three pieces of 100000 bytes must add up to the same hash as the whole.
  for (size_t i = 0; i < data.size(); i += 100'000) hash.Update(std::span(data).subspan(i, 100'000));
  EXPECT_EQ(hash.Digest(), whole);

  base::MemoryStream memory(data);
  seeded.Update(memory);
  EXPECT_FALSE(memory.CanRead()) << "disposed with its adapter";
  EXPECT_NE(seeded.Digest(), whole);
  // Gives up the seed 582, so the file below can match the digest made with seed 0.
  seeded.Reset(0);
  TestFolder folder;
  std::string path = folder / "hash";
  // The temporary stream is gone at the end of this statement, before the file is opened for
  // reading.
  UltraQueltoStream::OpenWrite(path)->Write(data);
  seeded.UpdateImmediate(*UltraQueltoStream::OpenRead(path));
  EXPECT_EQ(seeded.Digest(), whole);
  EXPECT_EQ(ErrorOf([&] { seeded.UpdateImmediate(*UltraQueltoStream::OpenWrite(path)); }), "Update失敗");
}

}
