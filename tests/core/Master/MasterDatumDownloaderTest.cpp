/*
 * Runs the downloader against a local HTTP server that publishes an info file and the archive it
 * describes. A run reads the info, tells whether the stored archive is still current, fetches it
 * if needed and ends in one "complete" or "error". These callbacks wait in the dispatcher's queue
 * until the test calls Update, so a test that runs no frames hears nothing. The server's handler
 * shares the published files and the list of requests with the test under a mutex.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <map>

#include "base/Home.h"
#include "core/Master/Fill.h"
#include "core/Master/Items.h"
#include "core/Master/MasterArchive.h"
#include "core/Master/MasterDataCollection.h"
#include "core/Master/MasterDatumDownloader.h"
#include "core/Master/MuastingMasterHolder.h"
#include "core/Tools/Http/QueltoHttp.h"
#include "core/Tools/InchikiDispatcher.h"
#include "tests/base/TestFolder.h"
#include "tests/core/Tools/HeldServer.h"
#include "tests/core/Tools/NoRoom.h"
#include "tests/core/Tools/TestServer.h"

namespace {

using namespace Vorn;
using testing::ElementsAre;
using ツール::InchikiDispatcher;
namespace fs = std::filesystem;

// The item's name marks the version of the archive, and NameOfItem reads it back to tell which one
// is stored.
base::List<uint8_t> Archive(const std::string& name) {
  base::List<ItemObzekt::Obzekt> items{{.id = 1, .name = name}};
  return MasterArchive::Write({{"ItemObzekt", BeitLeader::BeitConvert::SerializeObzekt(items)}});
}

std::string Text(std::span<const uint8_t> bytes) {
  return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

class DownloaderTest : public testing::Test {
protected:
  // The home folder must be set before PathInitialize. The downloader is a member and so already
  // exists when this body runs.
  DownloaderTest() {
    testing::internal::CaptureStderr();
    ツール::QueltoHttp::AutoRetryCountDefault = 1;
    base::Home::Set(home.Path());
    MasterDatumDownloader::PathInitialize();
    InchikiDispatcher::CreateInstance();
    downloader->OnCompleteCheckList.Add(
        [this](bool needed) { events.push_back(needed ? "needed" : "current"); });
    downloader->OnDownloadComplete.Add([this] { events.push_back("complete"); });
    downloader->OnError.Add([this] { events.push_back("error"); });
  }
  ~DownloaderTest() {
    // Disposed before the dispatcher goes, since its callbacks travel through it.
    downloader->Dispose();
    InchikiDispatcher::Destroy();
    testing::internal::GetCapturedStderr();
  }

  // Publishes an archive whose item has that name.
  void Publish(const std::string& name) {
    auto archive = Archive(name);
    std::lock_guard lock(mutex);
    // The archive and its description change together under one lock, so no request can see a new
    // info beside a missing file.
    files[name + ".wav"] = Text(archive);
    files["master_datum.info"] = Text(MasterArchive::Describe(archive, name + ".wav", "").Seal());
  }
  std::vector<std::string> Run() {
    // An outcome left from the last run would end Wait at once.
    events.clear();
    EXPECT_TRUE(downloader->StartDownload(server.Url() + "client-master/dev/", false));
    return Wait();
  }
  // The main thread's frames until the outcome is known.
  std::vector<std::string> Wait() {
    Until([&] { return !events.empty() && (events.back() == "complete" || events.back() == "error"); });
    return events;
  }
  // Gives up after 60000 frames of at least a millisecond, so a run that hangs fails after a
  // minute or more.
  static bool Until(const std::function<bool()>& isSo) {
    for (int frame = 0; frame < 60000; ++frame) {
      InchikiDispatcher::Instance()->Update();
      if (isSo()) return true;
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return false;
  }
  // Opens the stored archive anew and reads it into a table of its own, so rows held by
  // MasterDataCollection cannot answer instead.
  std::string NameOfItem() {
    MuastingMasterHolder::Rubynize();
    MuastingMasterHolder::Behaviour->Load(downloader->MasterDatum());
    ItemMaster items;
    items.Initialize(false);
    return items.FindById(1)->name;
  }

  TestFolder home;
  std::mutex mutex;
  std::map<std::string, std::string> files;
  std::vector<std::string> requests;
  // This file is announced longer than it comes.
  std::string cut;
  // Files end with their connection, and no length is announced.
  bool isUnsized = false;
  std::atomic<bool> isStalled = false;
  // Declared after the state its handler uses, and so destroyed before it. The name is what
  // follows the last slash of the path: "GET /client-master/dev/a.wav HTTP/1.1" gives "a.wav".
  TestServer server{[this](int socket, const std::string& request) {
    auto name = request.substr(request.find('/') + 1);
    name = name.substr(0, name.find(' '));
    name = name.substr(name.rfind('/') + 1);
    while (isStalled) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    // Taken only after the stall, so that a waiting request does not keep the test from
    // publishing.
    std::lock_guard lock(mutex);
    requests.push_back(name);
    auto file = files.find(name);
    if (file == files.end())
      return TestServer::Send(socket, "HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n");
    auto body = file->second;
    if (isUnsized) {
      TestServer::Send(socket, "HTTP/1.1 200 OK\r\nConnection: close\r\n\r\n" + body);
      return false;
    }
    // A cut file announces 100 bytes more than are sent, and the false returned below ends the
    // connection before they come.
    int size = int(body.size()) + (name == cut ? 100 : 0);
    TestServer::Send(socket, fmt::format("HTTP/1.1 200 OK\r\nContent-Length: {}\r\n\r\n{}", size, body));
    return name != cut;
  }};
  std::vector<std::string> events;
  std::shared_ptr<MasterDatumDownloader> downloader = std::make_shared<MasterDatumDownloader>();
};

TEST_F(DownloaderTest, FetchesTheArchiveOnceAndAgainWhenItChanges) {
  Publish("old");
  EXPECT_THAT(Run(), ElementsAre("needed", "complete"));
  EXPECT_EQ(NameOfItem(), "old");
  EXPECT_EQ(downloader->DownloadCompleteNum(), 1);
  requests.clear();
  EXPECT_THAT(Run(), ElementsAre("current", "complete"));
  // A current archive costs one request, for the info alone.
  EXPECT_THAT(requests, ElementsAre("master_datum.info"));
  Publish("new");
  EXPECT_THAT(Run(), ElementsAre("needed", "complete"));
  EXPECT_EQ(NameOfItem(), "new");
}

// A 404, an empty info and a login page each end in a single error. None may leave a target
// behind.
TEST_F(DownloaderTest, AnswersThatMakeNoSenseEndInOneError) {
  EXPECT_THAT(Run(), ElementsAre("error"));
  files["master_datum.info"] = "";
  EXPECT_THAT(Run(), ElementsAre("error"));
  files["master_datum.info"] = "<html>Please log in</html>";
  EXPECT_THAT(Run(), ElementsAre("error"));
  EXPECT_EQ(downloader->DownloadTargetNum(), 0);
}

TEST_F(DownloaderTest, ACutArchiveLeavesTheOldOne) {
  Publish("old");
  Run();
  Publish("new");
  cut = "new.wav";
  // The new archive must not take the old one's place until it has come whole. The error is not
  // final either, as the next run succeeds.
  EXPECT_THAT(Run(), ElementsAre("needed", "error"));
  EXPECT_EQ(NameOfItem(), "old");
  cut.clear();
  EXPECT_THAT(Run(), ElementsAre("needed", "complete"));
  EXPECT_EQ(NameOfItem(), "new");
}

// The second archive is shorter than the first and comes without a length. A tail of the first
// one, or of a buffer, would show in the comparison of bytes.
TEST_F(DownloaderTest, ExactlyWhatCameIsWritten) {
  Publish("the-first-has-a-name-that-makes-its-archive-much-longer-than-the-next");
  Run();
  isUnsized = true;
  Publish("b");
  EXPECT_THAT(Run(), ElementsAre("needed", "complete"));
  EXPECT_EQ(base::ReadFile(downloader->MasterDatum()), files["b.wav"]);
}

TEST_F(DownloaderTest, AFullDiskLeavesTheOldArchive) {
  Publish("old");
  Run();
  Publish("new");
  {
    // Only this run meets the full disk. The block ends before the checks, and the last run has
    // room again.
    NoRoom full(16);
    Run();
  }
  EXPECT_THAT(events, ElementsAre("needed", "error"));
  EXPECT_EQ(NameOfItem(), "old");
  EXPECT_THAT(Run(), ElementsAre("needed", "complete"));
}

TEST_F(DownloaderTest, QuittingInTheMiddleEndsTheRunWithoutAWord) {
  Publish("old");
  Run();
  Publish("new");
  for (auto& [name, content] : files) base::ReplaceFile(home / "published" / name, content);
  HeldServer line(home / "published");
  // Only the info is let through, so the run stops while waiting for the archive.
  line.Release("master_datum.info");
  // Kept now, because the downloader is replaced before the old archive is compared.
  auto archive = downloader->MasterDatum();
  downloader->StartDownload(line.Url(), false);
  // No frame runs, so that all the run has to tell is still queued.
  while (line.Held().empty()) std::this_thread::sleep_for(std::chrono::milliseconds(1));

  events.clear();
  downloader->OnDownloadProgess.Add([this](int32_t, int32_t) { events.push_back("progress"); });
  // What is already queued must be dropped too: the frames that run below would otherwise deliver
  // it. After this a start is refused.
  downloader->Dispose();
  EXPECT_FALSE(downloader->StartDownload(line.Url(), false));
  // The test gives up its own reference, so the weak pointer expires once the run has let go of
  // the old downloader. The new one is there for the fixture to dispose of.
  std::weak_ptr<MasterDatumDownloader> last =
      std::exchange(downloader, std::make_shared<MasterDatumDownloader>());
  EXPECT_TRUE(Until([&] { return last.expired(); })) << "the run ends, though the server says nothing more";
  EXPECT_THAT(events, ElementsAre());
  EXPECT_EQ(base::ReadFile(archive), files["old.wav"]);
}

TEST_F(DownloaderTest, ACurrentArchiveEndsAllTargets) {
  Publish("a");
  Run();
  Publish("b");
  // The info for b stays while its archive is gone, so the run fails and b remains a target. Once
  // the file is in place the next run must finish without fetching that target.
  files.erase("b.wav");
  EXPECT_THAT(Run(), ElementsAre("needed", "error"));
  // It has come some other way.
  Publish("b");
  base::ReplaceFile(downloader->MasterDatum(), files["b.wav"]);
  EXPECT_THAT(Run(), ElementsAre("current", "complete"));
}

TEST_F(DownloaderTest, TargetsThatAreNoLongerPublishedAreForgotten) {
  Publish("a");
  // The info still describes the true archive, so what arrives does not match it and the target is
  // kept.
  files["a.wav"] = "something else";
  EXPECT_THAT(Run(), ElementsAre("needed", "error"));
  // The same target again: it stands behind the old one, and both are fetched.
  EXPECT_THAT(Run(), ElementsAre("needed", "error"));
  EXPECT_EQ(downloader->DownloadTargetNum(), 2);
  // The old target can no longer be fetched at all, so the run completes only if it was dropped.
  files.erase("a.wav");
  Publish("b");
  EXPECT_THAT(Run(), ElementsAre("needed", "complete"));
  EXPECT_EQ(NameOfItem(), "b");
}

// The stall holds the first run at its request. With true a start leaves a run under way alone and
// returns false; with false it cancels that run and takes its place. While the cancellation is
// pending a further start is refused. Only the last run may speak, hence a single "needed" and
// "complete".
TEST_F(DownloaderTest, ANewStartReplacesARunUnderWay) {
  Publish("a");
  isStalled = true;
  auto url = server.Url() + "client-master/dev/";
  EXPECT_TRUE(downloader->StartDownload(url, false));
  EXPECT_FALSE(downloader->StartDownload(url, true));
  EXPECT_TRUE(downloader->StartDownload(url, false));
  // A worker may finish a cancellation before the next line runs; that start then begins another one.
  bool isRefused = false;
  for (int tries = 0; tries < 100 && !isRefused; ++tries) isRefused = !downloader->StartDownload(url, false);
  EXPECT_TRUE(isRefused) << "a cancellation is pending";
  isStalled = false;
  EXPECT_THAT(Wait(), ElementsAre("needed", "complete"));
}

TEST_F(DownloaderTest, DeletingTheArchiveDownloadsItAgain) {
  // Nothing is stored yet, and deleting must cope with that.
  MasterDatumDownloader::DeleteDownloadDatum();
  Publish("a");
  Run();
  MasterDatumDownloader::DeleteDownloadDatum();
  EXPECT_THAT(Run(), ElementsAre("needed", "complete"));
}

// Initialize keeps the tables while no row was missed, even if a newer archive is open, so
// pointers to rows stay the same. The miss of item 2 makes the next one read again. Rows handed
// out earlier outlive that, as the held one still says "old".
TEST_F(DownloaderTest, AMissedRowMakesTheNextInitializeReadAllTablesAnew) {
  Publish("old");
  Run();
  NameOfItem();
  MasterDataCollection::Initialize();
  auto* held = MasterDataCollection::FindItem(1);
  Publish("new");
  Run();
  NameOfItem();
  MasterDataCollection::Initialize();
  EXPECT_EQ(MasterDataCollection::FindItem(1), held) << "nothing was missing";
  EXPECT_EQ(MasterDataCollection::FindItem(2), nullptr);
  MasterDataCollection::Initialize();
  EXPECT_EQ(MasterDataCollection::FindItem(1)->name, "new");
  EXPECT_EQ(held->name, "old");
  EXPECT_FALSE(MasterDataCollection::LoadError);
}

TEST_F(DownloaderTest, OpeningTellsWhatIsWrong) {
  MuastingMasterHolder::Rubynize();
  auto& holder = *MuastingMasterHolder::Behaviour;
  EXPECT_THROW(holder.Load((home / "none.wav").string()), base::FileNotFoundException);
  auto archive = Archive("a");
  // One flipped bit in the middle must be enough for the archive to be refused.
  archive[archive.size() / 2] ^= 1;
  base::ReplaceFile(home / "broken.wav", std::span<const uint8_t>(archive));
  base::ReplaceFile(home / "other.wav", "no archive at all");
  for (auto* name : {"broken.wav", "other.wav"}) {
    EXPECT_THAT(
        [&] { holder.Load((home / name).string()); },
        testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr(name + std::string(" FAILED("))));
  }
  // After the failed loads no table can be had from the holder.
  EXPECT_TRUE(holder.GetDatum("ItemObzekt").IsNull());
}

}
