#include <fstream>

#include <gmock/gmock.h>

#include "base/Log.h"
#include "core/Beit/Beit.h"
#include "core/QueltoSharp/Ciphers/Sidecar.h"
#include "core/QueltoSharp/Library.h"
#include "core/Tools/Assets/DownloadResource.h"
#include "core/Tools/Assets/DownloadResourceKey.h"
#include "core/Tools/Assets/StreamingAssetLoader.h"
#include "tests/core/Tools/Tracks.h"

using namespace Vorn;
using namespace QueltoSharp;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::ThrowsMessage;
using Bytes = base::List<uint8_t>;

namespace {

TEST(DownloadResource, ListsComeBackSealed) {
  TestFolder folder;
  auto path = folder / "list.lzh";
  DownloadResource card{.path = "sprite/card/icon.lzh",
                        .crc = 0xFFFFFFFF,
                        .hash = "h",
                        .size = 5'000'000'000,
                        .is_assetbundle = true};
  DownloadResource::Save({card, {}}, path);
  auto list = DownloadResource::Load(path);
  ASSERT_EQ(list.size(), 2u);
  EXPECT_EQ(list[0].path, card.path);
  EXPECT_EQ(list[0].crc, card.crc);
  EXPECT_EQ(list[0].size, card.size);
  EXPECT_TRUE(list[0].is_assetbundle);
  EXPECT_EQ(DownloadResource::Load(DownloadResource::Seal({})).size(), 0u);

  auto bytes = DownloadResource::Seal({card});
  bytes[bytes.size() / 2] ^= 1;
  EXPECT_THROW(DownloadResource::Load(bytes), std::runtime_error);
  EXPECT_THROW(DownloadResource::Load(path.parent_path() / "none"), std::system_error);

  auto single = BeitLeader::BeitConvert::SerializeObzekt(card);
  auto noList = Sidecar(*DownloadResourceKey::Create()).Encode(single, ENCODE::HALVORNE_CBC).Data;
  EXPECT_THAT([&] { DownloadResource::Load(noList); },
              ThrowsMessage<std::runtime_error>("ﾃﾞーﾀﾑが壊れてます"));
}

TEST(DownloadResourceKey, EveryFileHasItsOwnVector) {
  auto content = Bytes{1, 2, 3};
  auto seal = [&](auto key) { return Sidecar(*key).Encode(content, ENCODE::HALVORNE_CBC).Data; };
  auto sealed = seal(DownloadResourceKey::Create("Sprite/Card/icon.lzh"));
  EXPECT_EQ(Sidecar(*DownloadResourceKey::Create("icon")).Decode(sealed).Data, content);
  EXPECT_THROW(Sidecar(*DownloadResourceKey::Create("icom")).Decode(sealed), std::runtime_error);
  EXPECT_THROW(Sidecar(*DownloadResourceKey::Create()).Decode(sealed), std::runtime_error);
  // Only the first 16 bytes of a name count.
  sealed = seal(DownloadResourceKey::Create("0123456789abcdefg"));
  EXPECT_EQ(Sidecar(*DownloadResourceKey::Create("a\\0123456789abcdefX.png")).Decode(sealed).Data, content);
}

TEST(StreamingAssetLoader, FindsWhatComesWithTheProgram) {
  Tracks tracks;
  auto archive = DataFolder::Path("vorn.wav");
  Tracks::Write(archive, *DownloadResourceKey::Create(), {{"a", {1, 2}}});
  auto& loader = StreamingAssetLoader::Instance();
  EXPECT_TRUE(loader.Contains("A"));
  EXPECT_FALSE(loader.Contains("b"));
  EXPECT_THAT(loader.GetDatum("a"), ElementsAre(1, 2));
  EXPECT_THAT(base::ReadToEnd(*loader.GetStream("a")), ElementsAre(1, 2));
  EXPECT_TRUE(loader.GetDatum("b").IsNull());
  EXPECT_EQ(loader.GetStream("b"), nullptr);
}

TEST(StreamingAssetLoader, WhatIsMissingOrDamagedIsNotFound) {
  TestFolder folder;
  auto archive = folder / "vorn.wav";
  std::string said;
  base::Log::SetListener([&](auto, std::string_view line) { said = line; });
  auto findsNothing = [](const StreamingAssetLoader& loader) {
    return loader.GetDatum("a").IsNull() && !loader.GetStream("a");
  };

  EXPECT_TRUE(findsNothing(StreamingAssetLoader(archive)));
  EXPECT_THAT(said, EndsWith("OpenArchive: vorn.wav FILE NOT FOUND"));
  Tracks::Write(archive, *DownloadResourceKey::Create("another"), {{"a", {1}}});
  EXPECT_TRUE(findsNothing(StreamingAssetLoader(archive)));
  EXPECT_THAT(said, EndsWith("OpenArchive: vorn.wav FAILED(FAILED)"));

  Tracks::Write(archive, *DownloadResourceKey::Create(), {{"a", Tracks::Noise()}});
  Tracks::FlipTheMiddleBit(archive);
  StreamingAssetLoader loader(archive);
  EXPECT_THAT(said, EndsWith("OpenArchive: vorn.wav OK"));
  EXPECT_TRUE(findsNothing(loader));
  base::Log::SetListener(nullptr);
}

TEST(StreamingAssetLoader, ARunningGameKeepsTheArchiveThatAnUpdateReplaces) {
  TestFolder folder;
  auto archive = folder / "vorn.wav", update = folder / "update";
  Tracks::Write(archive, *DownloadResourceKey::Create(), {{"a", {1}}, {"b", {2}}});
  StreamingAssetLoader loader(archive);
  EXPECT_THAT(loader.GetDatum("a"), ElementsAre(1));
  Tracks::Write(update, *DownloadResourceKey::Create(), {{"c", Tracks::Noise()}, {"b", {3}}});
  std::filesystem::rename(update, archive);
  EXPECT_THAT(loader.GetDatum("b"), ElementsAre(2));
  EXPECT_THAT(base::ReadToEnd(*loader.GetStream("a")), ElementsAre(1));
}

std::vector<std::string> CheckTracks() {
  std::vector<std::string> steps;
  MuastLoader::CheckMuastConsistencyAsync([&](auto ev, auto& message, int current, int total) {
    steps.push_back(fmt::format("{} {} {}/{}", base::EnumText(ev), message, current, total));
  }).Result();
  return steps;
}

TEST(MuastLoader, FindsEntriesInAllTracks) {
  Tracks tracks;
  Tracks::Add("Track_1.wav", {{"other/a", {1}}});
  Tracks::Add("Track_2.wav", {{"b", {2}}, {"c", {3, 4}}});
  std::ofstream(MuastLoader::MuastDir() / "Track_3.txt") << "no track";
  std::filesystem::create_directory(MuastLoader::MuastDir() / "Track_4.wav");

  int loaded = 0;
  MuastLoader::MuastLoaded.Add([&] { ++loaded; });
  MuastLoader::Initialize();
  MuastLoader::Initialize();
  EXPECT_TRUE(MuastLoader::Ready());
  EXPECT_EQ(loaded, 1);
  {
    auto stream = MuastLoader::GetStream("a");
    EXPECT_EQ(MuaStream::Streams, 1);
    EXPECT_THAT(base::ReadToEnd(*stream), ElementsAre(1));
  }
  EXPECT_EQ(MuaStream::Streams, 0);
  EXPECT_THAT(MuastLoader::GetMemoryStream("a")->Bytes(), ElementsAre(1));
  EXPECT_THAT(base::ReadToEnd(*MuastLoader::GetIndependentStream("c")), ElementsAre(3, 4));
  EXPECT_THAT(base::ReadToEnd(*MuastLoader::GetIndependentSuperBuffer("b")), ElementsAre(2));
  EXPECT_THAT([] { MuastLoader::GetStream("none"); },
              ThrowsMessage<QueltoTowerMansionException>(HasSubstr("Muastに見つからない: other/none(")));

  EXPECT_THAT(CheckTracks(),
              ElementsAre("Start CHECK START 0/3", "Progress CHECK 1/3", "Conunt SCAN 2/0",
                          "ScanProgress SCAN 1/2", "ScanProgress SCAN 2/2", "Progress CHECK 2/3",
                          "Conunt SCAN 3/0", "ScanProgress SCAN 1/3", "ScanProgress SCAN 2/3",
                          "ScanProgress SCAN 3/3", "Complete CHECK COMPLETE 3/3"));
  MuastLoader::Cleanup();
  MuastLoader::Initialize();
  EXPECT_EQ(loaded, 2);
}

TEST(MuastLoader, AnArchiveWithANameThatIsTakenIsRefusedWhole) {
  Tracks tracks;
  Tracks::Add("Track_1.wav", {{"other/a", {1}}});
  Tracks::Add("Track_2.wav", {{"other/before", {2}}, {"other/A", {3}}, {"other/after", {4}}});
  int failed = 0;
  MuastLoader::MuastFailed.Add([&](auto) { ++failed; });
  MuastLoader::Initialize();
  EXPECT_FALSE(MuastLoader::Ready());
  EXPECT_EQ(failed, 1);
  EXPECT_THAT(MuastLoader::GetMemoryStream("a")->Bytes(), ElementsAre(1)) << "the first stays usable";
  EXPECT_THROW(MuastLoader::GetStream("before"), QueltoTowerMansionException);
  EXPECT_THROW(MuastLoader::GetStream("after"), QueltoTowerMansionException);
}

TEST(MuastLoader, DamageIsNoticed) {
  Tracks tracks;
  auto track = Tracks::Add("Track_1.wav", {{"other/a", Tracks::Noise()}});
  MuastLoader::Initialize();
  Tracks::FlipTheMiddleBit(track);
  EXPECT_THROW(MuastLoader::GetMemoryStream("a"), std::runtime_error);
  EXPECT_THROW(MuastLoader::GetIndependentSuperBuffer("other/a"), std::runtime_error);
  EXPECT_EQ(CheckTracks().back(), "Fail CHECK FAILED<CHECKSUM_ERROR> 1/2");
  std::filesystem::resize_file(track, 100);
  EXPECT_EQ(CheckTracks().back(), "Fail CHECK FAILED<LoadHeader: FILE_CORRUPTED> 1/2");
}

}
