/*
 * Puts downloads through what can go wrong on the way: cut or altered answers, a missing server, a
 * full disk, a blocked folder and a killed process. Four ways of fetching are compared: a group
 * that is requested and waited for, the full download, the forced download that blocks its caller,
 * and the request for one file with a callback. In each case the test looks at what is reported
 * and at what lies in the cache afterwards. The last test starts this same program again as a
 * second process, so that it can be killed in the middle of its work.
 */
#include <csignal>

#include <spawn.h>
#include <sys/wait.h>

#include "tests/client/Loader/Published.h"
#include "tests/core/Tools/NoRoom.h"

namespace Vorn {

namespace fs = std::filesystem;
using State = ResourceRequestGroup::RequestState;

TEST_F(Published, OneFailureFailsTheGroup) {
  Publish("good.lzh", "good");
  Publish("cut.lzh", std::string(100000, 'x'));
  Publish("altered.lzh", "as published");
  ASSERT_TRUE(LoadList());
  EXPECT_THROW(std::make_shared<ResourceRequestGroup>()->Add("unknown"), std::runtime_error);

  // Spoils one answer only, so the second request for the same file gets all 100000 bytes.
  server->Cut("cut.lzh", 1);
  EXPECT_EQ(Request({"cut"})->State(), State::Failed);
  EXPECT_FALSE(fs::exists(PlaceOf("cut.lzh")));
  EXPECT_EQ(Request({"cut"})->State(), State::Completed) << "the next time it comes whole";

  // Written past Publish, so the list keeps the old hash. Both texts have 12 bytes, which leaves
  // the hash as the only difference.
  base::ReplaceFile(folder / "server" / "altered.lzh", "as altered!!");
  auto group = Request({"good", "altered"});
  EXPECT_EQ(group->State(), State::Failed);
  EXPECT_EQ(group->ErrorMassage(), "File Corrupted");
  // A failed group throws here, so whoever processes the callbacks can't take it for a finished
  // one.
  EXPECT_THROW(group->ProcessCallbacks(), std::runtime_error);
  EXPECT_TRUE(DownloadAll()) << "it pauses nothing any more";

  // From here on nobody answers at the address the device knows. The request must fail, not wait
  // forever.
  server = nullptr;
  EXPECT_EQ(Request({"altered"})->State(), State::Failed);
}

TEST_F(Published, AFullDiskIsToldOnceAndLosesNothing) {
  Publish("kept.lzh", "kept");
  // 25 bytes each, against the 10 there is room for below. The single byte of tiny still fits.
  for (auto* name : {"a.lzh", "b.lzh"}) Publish(name, "longer than there is room");
  Publish("tiny.lzh", "1");
  ASSERT_TRUE(LoadList());
  Request({"kept"});
  int told = 0;
  Manager::DiskFull = [&] { ++told; };
  {
    // Lasts to the end of this block; the requests after it have room again.
    NoRoom full(10);
    auto group = Request({"a"});
    EXPECT_THAT(group->ErrorMassage(), testing::StartsWith("File Not Saved: "));
    Manager::ForceDownloadResource("a");
    EXPECT_FALSE(fs::exists(PlaceOf("a")));
    EXPECT_TRUE(DownloadAll());
    // A request, a forced download and a full download have all run into the full disk by now, and
    // the player is told a single time.
    EXPECT_EQ(told, 1);
    EXPECT_FALSE(Cache::LookupCache("tiny").IsNull()) << "though the index had no room for it";
    // The list has to be saved as well, and there is no room for it either.
    EXPECT_FALSE(LoadList());
  }
  // The handler is static and holds a reference to the local counter, so it must be gone before
  // this test returns.
  Manager::DiskFull = nullptr;
  StartDevice();
  ASSERT_TRUE(LoadList());
  EXPECT_FALSE(Cache::LookupCache("kept").IsNull()) << "the index of before is whole";
  EXPECT_EQ(Request({"a"})->State(), State::Completed);
}

TEST_F(Published, AFileThatCantBePutInItsPlaceIsAFailure) {
  Publish("a.lzh", "one");
  ASSERT_TRUE(LoadList());
  // With a file where the folder belongs, the folder can't be made, however much room the disk
  // has. That has to be reported as a failed save and not as a full disk.
  base::ReplaceFile(fs::path(PlaceOf("a")).parent_path(), "a file in the place of its folder");
  auto group = Request({"a"});
  EXPECT_THAT(group->ErrorMassage(), testing::StartsWith("File Not Saved: "));
  Manager::DiskFull = [] { ADD_FAILURE() << "there is room enough"; };
  EXPECT_TRUE(DownloadAll());
  Manager::DiskFull = nullptr;
}

TEST_F(Published, AFullDownloadEndsWhateverFails) {
  // File i has i * 1000 + 1 bytes of one letter: files/0 has 1 byte, files/7 has 7001 and files/29
  // has 29001. Each size is different, so the sum at the end shows which files are missing.
  for (int i = 0; i < 30; ++i)
    Publish(fmt::format("files/{}.lzh", i), std::string(std::size_t(i) * 1000 + 1, char('a' + i)));
  ASSERT_TRUE(LoadList());
  Request({"files/0"});
  // No longer published later, altered, and gone.
  list.erase(list.begin());
  DownloadResource::Save(list, folder / "server" / "download_resources.lzh");
  ASSERT_TRUE(LoadList());
  // The right length with the wrong letter, so only the hash can find it out.
  base::ReplaceFile(folder / "server" / "files" / "7.lzh", std::string(7001, 'z'));
  fs::remove(folder / "server" / "files" / "29.lzh");

  int ends = 0, ignored = 0;
  Manager::DownloadResourceFull([&] { ++ends; });
  // Comes while the first download is still running. It starts nothing new, and its callback isn't
  // called.
  Manager::DownloadResourceFull([&] { ++ignored; });
  auto downloader = BackgroundDownloader::Instance();
  EXPECT_EQ(downloader->DownloadFileCount(), 29);
  EXPECT_TRUE(Until([&] { return ends > 0; }));
  // Counts the files that are dealt with, whether they came or not: files/29 is gone from the
  // server and is counted too.
  EXPECT_EQ(downloader->DownloadCompleteCount(), 29);
  EXPECT_EQ(ignored, 0);
  EXPECT_FALSE(fs::exists(PlaceOf("files/0.lzh")));
  EXPECT_TRUE(fs::exists(PlaceOf("files/28.lzh")));
  EXPECT_FALSE(fs::exists(PlaceOf("files/7.lzh"))) << "what came altered is found at the end";
  EXPECT_TRUE(Manager::IsDownloadResource());
  // The altered file and the one that was gone are still to be fetched, 36002 bytes together.
  EXPECT_EQ(Manager::CalcApproxDownloadSize(), 7001 + 29001);
}

TEST_F(Published, AnUpdateThatCameAlteredIsFoundThoughTheOldFileWasWhole) {
  Publish("a.lzh", "old");
  ASSERT_TRUE(LoadList());
  ASSERT_TRUE(DownloadAll());
  Publish("a.lzh", "new");
  ASSERT_TRUE(LoadList());
  base::ReplaceFile(folder / "server" / "a.lzh", "bad");
  // True only means that the download has ended. The check at its end deletes the bad file, and
  // the old version is gone by then too, unlike after a forced download.
  ASSERT_TRUE(DownloadAll());
  EXPECT_FALSE(fs::exists(PlaceOf("a")));
  EXPECT_TRUE(Manager::IsDownloadResource());
}

TEST_F(Published, AnOpenedBundleGivesWayToItsNextVersion) {
  // Goes through the manager each time and keeps no bundle of its own, so it reads from whichever
  // version is open at that moment.
  auto text = [] { return *Manager::LoadAssetBundle<std::string>("notes", "a"); };
  Publish("notes.lzh", Bundle("notes", {{"a.txt", "old"}}));
  Publish("other.lzh", Bundle("other", {{"a.txt", "other"}}));
  ASSERT_TRUE(LoadList());
  Request({"notes", "other"});
  EXPECT_EQ(text(), "old");
  auto other = Manager::LoadAssetbundle("other");
  Publish("notes.lzh", Bundle("notes", {{"a.txt", "new"}}));
  ASSERT_TRUE(LoadList());
  // Both names are asked for, but only notes has a new entry in the list. Its open bundle must be
  // dropped, or the old text would be read on; other must remain the very same object.
  Request({"notes", "other"});
  EXPECT_EQ(text(), "new");
  EXPECT_EQ(Manager::LoadAssetbundle("other"), other) << "what hasn't changed stays open";
}

TEST_F(Published, AForcedDownloadReturnsWhateverHappens) {
  Publish("now.lzh", "old");
  ASSERT_TRUE(LoadList());
  // A name that isn't in the list is passed over without a throw.
  Manager::ForceDownloadResource("unknown");
  // No frames are run before the next line looks for the file, so the call must do all its work
  // before it returns.
  Manager::ForceDownloadResource("Now");
  EXPECT_EQ(base::ReadFile(Cache::LookupCache("now").Str()), "old");
  Publish("now.lzh", "new");
  ASSERT_TRUE(LoadList());
  base::ReplaceFile(folder / "server" / "now.lzh", "bad");
  Manager::ForceDownloadResource("now");
  EXPECT_EQ(base::ReadFile(PlaceOf("now.lzh")), "old") << "bad bytes replace nothing";
  base::ReplaceFile(folder / "server" / "now.lzh", "new");
  Manager::ForceDownloadResource("now");
  EXPECT_EQ(base::ReadFile(PlaceOf("now.lzh")), "old") << "the main thread doesn't wait for it again";
  // The earlier failure holds back the main thread only. A worker may wait, so it tries again and
  // gets the good file.
  base::Run([] { Manager::ForceDownloadResource("now"); }).Wait();
  EXPECT_EQ(base::ReadFile(PlaceOf("now.lzh")), "new");
  Publish("now.lzh", "newest");
  ASSERT_TRUE(LoadList());
  server = nullptr;
  // A newer version is in the list, but there is no server to fetch it from. The call returns and
  // the file of before stays.
  Manager::ForceDownloadResource("now");
  EXPECT_EQ(base::ReadFile(PlaceOf("now.lzh")), "new");
}

TEST_F(Published, OneFileCanBeAskedFor) {
  Publish("one.lzh", "1");
  Publish("gone.lzh", "2");
  // Stays in the list, so it is a known file that can't be fetched. That has to be told apart from
  // an unknown name.
  fs::remove(folder / "server" / "gone.lzh");
  ASSERT_TRUE(LoadList());
  std::vector<std::pair<ResourceRequestStatus, bool>> told;
  auto tell = [&](auto status, auto& file) { told.emplace_back(status, !file.IsNull()); };
  Manager::RequestDatum_IE("unknown", tell);
  // No frame has run yet: an unknown name is answered inside the call.
  ASSERT_EQ(told.size(), 1u);
  Manager::RequestDatum_IE("one", tell);
  EXPECT_TRUE(Until([&] { return told.size() == 2; }));
  Manager::RequestDatum_IE("one", tell);
  Manager::RequestDatum_IE("gone", tell);
  EXPECT_TRUE(Until([&] { return told.size() == 4; }));
  using enum ResourceRequestStatus;
  EXPECT_THAT(told, testing::ElementsAre(std::pair(UnknownResource, false), std::pair(Success, true),
                                         std::pair(Success, true), std::pair(DownloadFailed, false)));
}

TEST_F(Published, SizesReadAsPlayersKnowThem) {
  // The digits behind the point are no decimal fraction. 1536 is 1 KB and 512 bytes and reads
  // 1.05; 5 GB and 1000 MB reads 5.10. Both fit the rest divided by 100 and written with two
  // digits. At 2 to the power of 50 the units have run out and nothing follows the space.
  for (auto [size, text] :
       std::initializer_list<std::pair<int64_t, const char*>>{{0, "0 Byte"},
                                                              {1023, "1023 Byte"},
                                                              {1024, "1.00 KB"},
                                                              {1536, "1.05 KB"},
                                                              {1 << 20, "1.00 MB"},
                                                              {(5ll << 30) + (1000 << 20), "5.10 GB"},
                                                              {1ll << 50, "1.00 "}}) {
    EXPECT_EQ(BackgroundDownloader::ToKMGString_IE(size), text);
  }
  EXPECT_EQ(BackgroundDownloader::Instance()->DownloadSizeString(), "0 Byte");
  Publish("a.lzh", std::string(1536, 'a'));
  ASSERT_TRUE(LoadList());
  EXPECT_EQ(Manager::GetDownloadSizeString(), "約 1.05 KB");
}

constexpr const char* ServerVariable = "VORN_TEST_CONTENT";

// Only as a process of its own: downloads everything until it is killed.
TEST(Killed, DISABLED_Download) {
  // Does by hand what the fixture does at a start, since the fixture would make a server and a
  // home folder of its own. Here both come from the process that started this one, through the
  // environment.
  ツール::InchikiDispatcher::CreateInstance();
  BackgroundDownloader::CreateInstance();
  Cache::Initialize();
  Manager::SetResourceVersion(std::getenv(ServerVariable));
  ASSERT_TRUE(Published::LoadList());
  Published::DownloadAll();
}

TEST_F(Published, WhoeverIsKilledLeavesNoHalfFiles) {
  for (int i = 0; i < 40; ++i) Publish(fmt::format("{}.lzh", i), std::string(300000, char('A' + i)));
  // The second process inherits these, so it fills the same cache that PlaceOf looks into here.
  setenv("VORN_HOME", (folder / "home").c_str(), 1);
  setenv(ServerVariable, server->Address().c_str(), 1);
  // Each time a few more files have come when the end does.
  auto count = [&] {
    return std::ranges::count_if(list, [](auto& one) { return fs::exists(PlaceOf(one.path)); });
  };
  // The cache isn't cleared between the rounds, so each process goes on from what the one before
  // it left, and the kill comes at a different point.
  for (int most : {1, 4, 9, 15}) {
    pid_t process;
    // The filter keeps the new process from running this test again and starting processes without
    // end. The test it should run is disabled, so it needs the second flag.
    std::string program = fs::read_symlink("/proc/self/exe"), filter = "--gtest_filter=Killed.*",
                all = "--gtest_also_run_disabled_tests", quiet = "--gtest_brief=1";
    char* arguments[] = {program.data(), filter.data(), all.data(), quiet.data(), nullptr};
    ASSERT_EQ(posix_spawn(&process, program.c_str(), nullptr, nullptr, arguments, environ), 0);
    // Waits at least 10 seconds before it gives up, 20000 times 500 microseconds.
    for (int i = 0; i < 20000 && count() < most; ++i)
      std::this_thread::sleep_for(std::chrono::microseconds(500));
    EXPECT_GE(count(), most);
    kill(process, SIGKILL);
    // Until the process is really gone it could still be writing, so the files are looked at only
    // after this.
    waitpid(process, nullptr, 0);

    // A file may be missing after the kill, but one that lies in its place must be whole. The same
    // goes for the index below.
    for (auto& resource : list) {
      auto place = PlaceOf(resource.path);
      if (fs::exists(place)) EXPECT_TRUE(Cache::CheckFileConsistency(place, resource)) << resource.path;
    }
    if (fs::exists(Cache::CacheDownloadResourceListPath())) {
      EXPECT_NO_THROW(DownloadResource::Load(fs::path(Cache::CacheDownloadResourceListPath())));
    }
  }
  StartDevice();
  EXPECT_FALSE(fs::exists(Cache::CachePath() + "/incoming")) << "nor anything else, after the next start";
  // Other tests in this process would find the variables otherwise.
  unsetenv("VORN_HOME");
  unsetenv(ServerVariable);
}

}
