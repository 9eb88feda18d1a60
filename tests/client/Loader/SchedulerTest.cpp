// Who gets the line when. Answers are held in their middle, so what runs stays running until a test lets it
// go.

#include "core/Tools/Http/QueltoHttpRequestPool.h"
#include "tests/client/Loader/Published.h"
#include "tests/core/Tools/HeldServer.h"

namespace Vorn {

namespace {

using State = ResourceRequestGroup::RequestState;
using Pump = BackgroundDownloaderDispatcher_IE;

constexpr int64_t FileSize = 1000;

struct Scheduler : Published {
  Scheduler() {
    for (std::string name :
         {"full1", "full2", "full3", "full4", "scene1", "scene2", "scene3", "one1", "one2"}) {
      Publish(name + ".lzh", std::string(FileSize, name.back()));
    }
    EXPECT_TRUE(LoadList());
    Manager::SetResourceVersion(line.Url());
    EXPECT_TRUE(Until([] { return Live() == 0; }));
  }

  static int32_t Live() { return ツール::QueltoHttpRequestPool::ﾃﾞｽ蔵().Count(); }
  static void Frames(int count) {
    while (count-- > 0) Pump::Update();
  }
  // These come to run, and nothing else does however many frames pass.
  testing::AssertionResult Run(std::set<std::string> names) {
    std::set<std::string> paths;
    for (auto& name : names) paths.insert(name + ".lzh");
    auto isSo = [&] { return line.Held() == paths && Live() == int32_t(paths.size()); };
    if (Until(isSo)) Frames(40);
    if (isSo()) return testing::AssertionSuccess();
    return testing::AssertionFailure() << Live() << " run: " << testing::PrintToString(line.Held());
  }
  void Release(const std::string& name) { line.Release(name + ".lzh"); }

  static std::vector<BackgroundDownloadJob> Jobs(std::initializer_list<std::string> names) {
    std::vector<BackgroundDownloadJob> jobs;
    for (auto& name : names) jobs.push_back(Manager::CreateDownloadFileInfoFromResource(name));
    return jobs;
  }
  void Insert(const std::string& name) { downloader->InsertDownloadItem(Jobs({name})[0]); }

  HeldServer line{folder / "server"};
  std::shared_ptr<BackgroundDownloader> downloader = BackgroundDownloader::Instance();
};

TEST_F(Scheduler, SingleFilesGoBeforeScenesAndScenesBeforeAll) {
  bool isOver = false;
  downloader->DownloadFileFromList(Jobs({"full1", "full2", "full3", "full4"}), [&] { isOver = true; });
  ASSERT_TRUE(Run({"full1", "full2"}));
  auto group = Schedule({"scene1", "scene2", "scene3"});
  Release("full1");
  ASSERT_TRUE(Run({"full2"})) << "a scene waits for the line, and nothing else gets it";
  Insert("one1");
  ASSERT_TRUE(Run({"full2", "one1"}));
  Release("full2");
  ASSERT_TRUE(Run({"one1", "scene1"}));
  Insert("one2");
  ASSERT_TRUE(Run({"one1", "scene1"}));
  Release("scene1");
  ASSERT_TRUE(Run({"one1", "one2"}));
  for (auto* name : {"one1", "one2", "scene2"}) Release(name);
  ASSERT_TRUE(Run({"scene3"})) << "the full download pauses until the scene has all";
  Release("scene3");
  ASSERT_TRUE(Run({"full3", "full4"}));
  EXPECT_EQ(group->State(), State::Completed);
  EXPECT_FALSE(isOver);
  line.ReleaseAll();
  EXPECT_TRUE(Until([&] { return isOver; }));
}

TEST_F(Scheduler, OthersOnTheLineHoldItBack) {
  std::vector<std::shared_ptr<ツール::QueltoHttp>> others;
  for (int i = 0; i < 4; ++i) others.push_back(std::make_shared<ツール::QueltoHttp>(line.Url()));
  Insert("one1");
  Insert("one2");
  Frames(40);
  EXPECT_EQ(Live(), 4);
  for (auto& other : others) other->Dispose();
  Frames(4);
  EXPECT_EQ(Live(), 1) << "one begins every fourth frame";
  Frames(4);
  EXPECT_EQ(Live(), 2);
}

TEST_F(Scheduler, WhatHasEndedComesBackInPortions) {
  Frames(40);
  std::vector<int> told;
  for (int i = 0; i < 25; ++i) {
    auto job = std::make_shared<BackgroundDownloadInfo>();
    if (i == 22) job->ErrorCode = ツール::QueltoHttpError::Timeout;
    job->SuccessCallback = [&, i](auto&) { told.push_back(i); };
    job->FailCallback = [&, i](auto&) { told.push_back(-i); };
    Pump::AddJob(job);
  }
  Frames(1 + 9);
  ASSERT_EQ(told.size(), 21u);
  told.clear();
  Frames(1);
  EXPECT_THAT(told, testing::ElementsAre(21, -22, 23, 24));
}

TEST_F(Scheduler, WhatACancelledDownloadLeftRunningCountsNoMore) {
  int first = 0, second = 0;
  downloader->DownloadFileFromList(Jobs({"full1", "full2"}), [&] { ++first; });
  ASSERT_TRUE(Run({"full1", "full2"}));
  downloader->CancelDownload();
  downloader->DownloadFileFromList(Jobs({"full3", "full4"}), [&] { ++second; });
  Release("full1");
  Release("full2");
  ASSERT_TRUE(Run({"full3", "full4"}));
  EXPECT_EQ(downloader->DownloadCompleteCount(), 0);
  EXPECT_EQ(second, 0);
  line.ReleaseAll();
  EXPECT_TRUE(Until([&] { return second == 1; }));
  EXPECT_EQ(first, 0);
}

TEST_F(Scheduler, AnAbortedGroupGivesBackItsOwnPauseOnly) {
  downloader->PauseDownload();
  auto group = Schedule({"scene1"});
  downloader->CancelDownload();
  EXPECT_EQ(group->State(), State::Failed);
  group->Abort();
  std::make_shared<ResourceRequestGroup>()->Abort();
  downloader->DownloadFileFromList(Jobs({"full1"}), nullptr);
  ASSERT_TRUE(Run({}));
  downloader->ResumeDownload();
  EXPECT_TRUE(Run({"full1"}));
}

TEST_F(Scheduler, EveryPauseNeedsItsResume) {
  // Resumes are not saved up.
  downloader->ResumeDownload();
  downloader->PauseDownload();
  downloader->PauseDownload();
  downloader->DownloadFileFromList(Jobs({"full1"}), nullptr);
  downloader->ResumeDownload();
  ASSERT_TRUE(Run({}));
  downloader->ResumeDownload();
  EXPECT_TRUE(Run({"full1"}));
}

// The loading bar shows these numbers.
TEST_F(Scheduler, AGroupCountsBytesAsTheyCome) {
  Release("scene3");
  Request({"scene3"});
  auto group = Schedule({"scene1", "scene2", "Scene2.lzh", "scene3"});
  EXPECT_EQ(group->TotalDownloadSize(), 2 * FileSize) << "each once, and not what lies here";
  EXPECT_TRUE(Until([&] { return group->CurrentDownloadSize() == FileSize; }));
  EXPECT_EQ(group->Remain(), 2);
  EXPECT_TRUE(Cache::LookupCache("scene1").IsNull());
  EXPECT_FALSE(std::filesystem::exists(PlaceOf("scene1"))) << "half a file lies nowhere";
  group->Add("one1");
  line.ReleaseAll();
  EXPECT_TRUE(Until([&] { return group->State() == State::Completed; }));
  EXPECT_EQ(group->CurrentDownloadSize(), 2 * FileSize);
  EXPECT_EQ(group->RequestCnt(), 3) << "what was added too late is left out";
}

TEST_F(Scheduler, AForcedDownloadPausesTheFullOneUntilItReturns) {
  auto forced = base::Run([] { Manager::ForceDownloadResource("one1"); });
  ASSERT_TRUE(Run({"one1"}));
  downloader->DownloadFileFromList(Jobs({"full1"}), nullptr);
  ASSERT_TRUE(Run({"one1"}));
  Release("one1");
  forced.Wait();
  downloader->RequestSchedule();
  EXPECT_EQ(Live(), 1);
}

TEST_F(Scheduler, QuittingEndsWhatRunsAndTellsNobody) {
  bool isTold = false;
  Manager::DownloadResourceFull([&] { isTold = true; });
  ASSERT_TRUE(Run({"full1", "full2"}));
  Pump::OnApplicationQuit();
  EXPECT_TRUE(Until([] { return Live() == 0; }));
  Frames(40);
  ツール::InchikiDispatcher::StopDispatch(false);
  EXPECT_EQ(Live(), 0);
  EXPECT_FALSE(isTold || Manager::IsFullDownloading);
  EXPECT_FALSE(std::filesystem::exists(PlaceOf("full1")));
}

}

}
