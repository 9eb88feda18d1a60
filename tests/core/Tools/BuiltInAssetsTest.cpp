#include <fstream>

#include <gmock/gmock.h>

#include "base/Home.h"
#include "core/QueltoSharp/Library.h"
#include "core/QueltoSharp/Sidecar.h"
#include "core/QueltoSharp/WaveFormWriter.h"
#include "core/Tools/DataFolder.h"
#include "core/Tools/DownloadResource.h"
#include "core/Tools/DownloadResourceKey.h"
#include "core/Tools/MuastLoader.h"
#include "core/Tools/StreamingAssetLoader.h"

using namespace Vorn;
using namespace QueltoSharp;
using testing::ElementsAre;
using testing::HasSubstr;
using Bytes = base::List<uint8_t>;

namespace {

std::filesystem::path NewFolder() {
  auto path = std::filesystem::path(testing::TempDir()) /
              testing::UnitTest::GetInstance()->current_test_info()->name();
  std::filesystem::remove_all(path);
  std::filesystem::create_directories(path / "Resources/Music");
  return path;
}

void Write(const std::filesystem::path& path, const Ck& key,
           const std::vector<std::pair<std::string, Bytes>>& records) {
  WaveFormWriter writer(UltraQueltoStream::OpenWrite(path));
  writer.SetCryptoKey(key, ENCODE::MARNELL_CBC);
  writer.BeginTransaction();
  for (auto& [name, bytes] : records) writer.WriteRecord(name, bytes);
  writer.WritePaddingRecord(5);
  EXPECT_EQ(writer.CommitTransaction(), WAVEFORM_WRITER_RESULT::OK);
}

TEST(DownloadResource, ListsComeBackSealed) {
  auto path = NewFolder() / "list.lzh";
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
  auto folder = NewFolder();
  Write(folder / "vorn.wav", *DownloadResourceKey::Create(), {{"a", {1, 2}}});
  DataFolder::Set(folder);
  auto& loader = StreamingAssetLoader::Instance();
  EXPECT_TRUE(loader.Contains("A"));
  EXPECT_FALSE(loader.Contains("b"));
  EXPECT_THAT(loader.GetDatum("a"), ElementsAre(1, 2));
  EXPECT_THAT(base::ReadToEnd(*loader.GetStream("a")), ElementsAre(1, 2));
  std::filesystem::remove(folder / "vorn.wav");
  EXPECT_TRUE(loader.GetDatum("b").IsNull()) << "without opening the file";
  EXPECT_EQ(loader.GetStream("b"), nullptr);
}

TEST(MuastLoader, FindsEntriesInAllTracks) {
  auto folder = NewFolder();
  DataFolder::Set(folder);
  std::string trackKey = "夜明けの塔に登る者よ集まれ！";
  std::vector<uint8_t> start(trackKey.begin(), trackKey.begin() + 16);
  Ck key(start, start);
  auto music = folder / "Resources/Music";
  Write(music / "Track_1.wav", key, {{"other/a", {1}}});
  Write(music / "Track_2.wav", key, {{"b", {2}}, {"c", {3, 4}}});
  std::ofstream(music / "Track_3.txt") << "no track";

  int loaded = 0, failed = 0;
  MuastLoader::MuastLoaded.Add([&] { ++loaded; });
  MuastLoader::MuastFailed.Add([&](auto) { ++failed; });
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
  try {
    MuastLoader::GetStream("none");
    FAIL();
  } catch (QueltoTowerMansionException& error) {
    EXPECT_THAT(error.what(), HasSubstr("Muastに見つからない: other/none("));
  }

  std::vector<std::string> steps;
  auto check = [&] {
    steps.clear();
    MuastLoader::CheckMuastConsistencyAsync([&](auto ev, auto& message, int current, int total) {
      steps.push_back(base::EnumText(ev) + " " + message + " " + std::to_string(current) + "/" +
                      std::to_string(total));
    }).Result();
    return steps;
  };
  EXPECT_THAT(check(), ElementsAre("Start CHECK START 0/3", "Progress CHECK 1/3", "Conunt SCAN 2/0",
                                   "ScanProgress SCAN 1/2", "ScanProgress SCAN 2/2", "Progress CHECK 2/3",
                                   "Conunt SCAN 3/0", "ScanProgress SCAN 1/3", "ScanProgress SCAN 2/3",
                                   "ScanProgress SCAN 3/3", "Complete CHECK COMPLETE 3/3"));

  // A second archive with an entry of the same name is refused; the first stays usable.
  Write(music / "Track_2.wav", key, {{"other/A", {2}}});
  MuastLoader::Cleanup();
  MuastLoader::Initialize();
  EXPECT_FALSE(MuastLoader::Ready());
  EXPECT_EQ(failed, 1);
  EXPECT_THAT(MuastLoader::GetMemoryStream("a")->Bytes(), ElementsAre(1));
  std::ofstream(music / "Track_2.wav", std::ios::app) << "x";
  EXPECT_EQ(check().back(), "Fail CHECK FAILED<LoadHeader: FILE_CORRUPTED> 2/3");
  MuastLoader::Cleanup();
  MuastLoader::MuastLoaded.Clear(), MuastLoader::MuastFailed.Clear();
}

}
