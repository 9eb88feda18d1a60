/*
 * Takes the download cache through several lives of one device: content is published, the list
 * loaded, files requested, then something is spoiled on the disk or the server and the device is
 * started again. StartDevice keeps the home folder, so the next LoadList meets what the earlier
 * life left there. The list is the measure: a file that doesn't fit its entry is deleted and
 * counts as missing, while a broken index doesn't stop the start.
 */
#include "tests/client/Loader/Published.h"

namespace Vorn {

namespace fs = std::filesystem;
using State = ResourceRequestGroup::RequestState;

TEST_F(Published, FilesLieUnderHashedNames) {
  auto name = CacheNameResolver::GenerateName("sprite/card/icon.lzh");
  EXPECT_EQ(name.FileName.size(), 16u);
  // The folder's hash leaves out the file's own name and reads both kinds of slash alike, so these
  // two files share a folder.
  EXPECT_EQ(name.DirectoryName, CacheNameResolver::GenerateName("sprite\\card\\other.lzh").DirectoryName);
  EXPECT_THAT(name.CachePath, testing::EndsWith(name.FileName + name.DirectoryName + ".lzh"));
  EXPECT_EQ(CacheNameResolver::Resolve("a/b.lzh"), CacheNameResolver::Resolve("a/b.lzh"));
  // The hashes don't see capitals.
  EXPECT_THROW(CacheNameResolver::Resolve("A/b.lzh"), std::runtime_error);
}

TEST_F(Published, AFileIsFetchedOnceAndKept) {
  Publish("sprite/item.lzh", "version 1");
  ASSERT_TRUE(LoadList());
  EXPECT_TRUE(Manager::IsDownloadResource());
  EXPECT_EQ(Request({"Sprite/Item"})->State(), State::Completed);
  EXPECT_EQ(base::ReadFile(Cache::LookupCache("sprite/item").Str()), "version 1");

  // The next start needs no server for it.
  StartDevice();
  // Only the list is left on the server, so a second fetch would fail. The group still counts its
  // one file, but it is Completed as soon as it is scheduled, with no frame run in between.
  fs::remove(folder / "server" / "sprite" / "item.lzh");
  ASSERT_TRUE(LoadList());
  EXPECT_FALSE(Manager::IsDownloadResource());
  auto group = std::make_shared<ResourceRequestGroup>();
  base::Text told;
  group->Add("sprite/item", [&](auto, auto& file) { told = file; });
  EXPECT_EQ(group->RequestCnt(), 1);
  BackgroundDownloader::Instance()->ScheduleResourceRequest(group);
  EXPECT_EQ(group->State(), State::Completed);
  group->ProcessCallbacks();
  EXPECT_EQ(told, PlaceOf("sprite/item.lzh"));
}

TEST_F(Published, WhatIsAlteredOrOutdatedIsFetchedAgain) {
  Publish("a.lzh", "one");
  Publish("b.lzh", "two");
  ASSERT_TRUE(LoadList());
  Request({"a", "b"});
  // As long as "one", so the size can't give it away and the bytes themselves must be checked.
  base::ReplaceFile(PlaceOf("a.lzh"), "eno");
  StartDevice();
  Publish("b.lzh", "three");
  ASSERT_TRUE(LoadList());
  EXPECT_FALSE(fs::exists(PlaceOf("a.lzh"))) << "a file that lies is deleted";
  EXPECT_TRUE(Cache::LookupCache("a").IsNull());
  EXPECT_EQ(Request({"a", "b"})->Total(), 2);
  EXPECT_EQ(base::ReadFile(PlaceOf("a.lzh")), "one");
  EXPECT_EQ(base::ReadFile(PlaceOf("b.lzh")), "three");
}

TEST_F(Published, AWorkerChecksWhatTheIndexHolds) {
  Publish("a.lzh", "one");
  Publish("b.lzh", "two");
  ASSERT_TRUE(LoadList());
  Request({"a", "b"});
  base::ReplaceFile(PlaceOf("a.lzh"), "eno");
  // Waited for directly, with no new start and no new list before it.
  Cache::RegisterExistCacheAsync().Wait();
  EXPECT_FALSE(fs::exists(PlaceOf("a.lzh")));
  EXPECT_TRUE(fs::exists(PlaceOf("b.lzh")));

  auto& resource = *Manager::CreateDownloadFileInfoFromResource("b")->ResourceInfo;
  EXPECT_TRUE(Cache::CheckFileConsistency(std::vector<uint8_t>{'t', 'w', 'o'}, resource));
  // The same three bytes in another order: the size fits, so the hash must tell.
  EXPECT_FALSE(Cache::CheckFileConsistency(std::vector<uint8_t>{'o', 'w', 't'}, resource));
  EXPECT_FALSE(Cache::CheckFileConsistency(std::vector<uint8_t>(), resource));
}

// The check must come to its end whatever it finds, since the login waits for it.
TEST_F(Published, ABrokenDeviceStillLogsIn) {
  Publish("a.lzh", "one");
  Publish("b.lzh", "two");
  ASSERT_TRUE(LoadList());
  Request({"a", "b"});
  StartDevice();
  fs::remove(PlaceOf("a.lzh"));
  // A folder with something in it can't be removed the way a file is, so the check meets an error
  // at a and must still get to b.
  fs::create_directories(PlaceOf("a.lzh") + "/inner");
  ASSERT_TRUE(LoadList());
  EXPECT_FALSE(Cache::LookupCache("b").IsNull());

  StartDevice();
  base::ReplaceFile(Cache::CacheDownloadResourceListPath(), "no index");
  ASSERT_TRUE(LoadList());
  EXPECT_FALSE(fs::exists(Cache::CacheDownloadResourceListPath()));
  // The file of b was whole, but with the index gone nothing vouches for it. It is list[1] because
  // Publish appends.
  EXPECT_TRUE(Cache::IsNeedDownload(list[1]));
}

TEST_F(Published, ABadListIsAnError) {
  EXPECT_FALSE(LoadList()) << "there is none";
  base::ReplaceFile(folder / "server" / "download_resources.lzh", "no list");
  EXPECT_FALSE(LoadList());
  EXPECT_FALSE(fs::exists(Cache::CachePath() + "/download_resources.lzh"));
  Manager::SetResourceVersion("");
  // Without a version the call itself throws instead of ending in the failure callback.
  EXPECT_THROW(Manager::LoadDownloadResourceList([] {}, [] {}), std::invalid_argument);
}

TEST_F(Published, AListMayWriteNamesAsItLikes) {
  Publish("sound/Voice/1.lzh", "first");
  Publish("sound/voice/1.lzh", "second of that name");
  ASSERT_TRUE(LoadList());
  // Names that differ only in capitals are one file, and the first entry wins: 5 bytes for
  // "first", without the 19 of the second.
  EXPECT_EQ(Manager::GetDownloadSizeString(), "約 5 Byte");
  ASSERT_TRUE(DownloadAll());
  StartDevice();
  ASSERT_TRUE(LoadList());
  EXPECT_FALSE(Manager::IsDownloadResource());
  EXPECT_EQ(base::ReadFile(Cache::LookupCache("Sound/VOICE/1").Str()), "first");
}

TEST_F(Published, ClearingLeavesNothingButFolders) {
  Publish("voice/1/a.lzh", "one");
  Publish("voice/2/a.lzh", "two");
  ASSERT_TRUE(LoadList());
  Request({"voice/1/a", "voice/2/a"});
  auto first = PlaceOf("voice/1/a.lzh"), second = PlaceOf("voice/2/a.lzh");
  // Clears by folder, so the file of the same name in voice/2 stays.
  Cache::ClearCachePart("voice/1");
  EXPECT_FALSE(fs::exists(first));
  EXPECT_TRUE(fs::exists(second));
  EXPECT_TRUE(Cache::ClearCacheAll());
  EXPECT_TRUE(Cache::GetCachePaths().empty());
  EXPECT_TRUE(fs::is_directory(fs::path(second).parent_path()));
  EXPECT_TRUE(Cache::LookupCache("voice/2/a").IsNull());
}

}
