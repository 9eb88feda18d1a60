/*
 * Follows the progress display from the first job of a download to the last, with a pause between.
 * The test advances the shared downloader by hand and then runs one frame, in which the display
 * takes up the new state.
 */
#include "client/Common/Downloads/BackgroundDownloadDisplay.h"
#include "client/Frame/Modules.h"
#include "client/Loader/BackgroundDownloader.h"
#include "client/Loader/BackgroundDownloaderDispatcher.h"
#include "tests/client/Ui/UiScreen.h"

namespace Vorn {

struct DownloadDisplay : UiScreen {
  void SetUp() override {
    UiScreen::SetUp();
    RegisterModules();
    BackgroundDownloader::CreateInstance();
    display = &BackgroundDownloadDisplay::CreateObject();
  }
  void TearDown() override {
    // The downloader is a shared instance and would otherwise reach into the next test.
    BackgroundDownloader::DestroyInstance();
    UiScreen::TearDown();
  }
  bool IsShown() const { return display->downloadObject->IsActive(); }

  BackgroundDownloadDisplay* display = nullptr;
};

TEST_F(DownloadDisplay, FollowsAFullDownload) {
  Run(0.1);
  EXPECT_FALSE(IsShown());
  // Addresses that are none fail at once, one every fourth frame.
  std::vector<BackgroundDownloadJob> jobs;
  for (int i = 0; i < 8; ++i)
    jobs.push_back(std::make_shared<BackgroundDownloadInfo>(BackgroundDownloadInfo{.Url = "none"}));
  auto downloader = BackgroundDownloader::Instance();
  downloader->DownloadFileFromList(jobs, nullptr);
  // Three of eight jobs end here, and failed ones count as progress too: 3 / 8 = 0.375.
  for (int i = 0; i < 3; ++i) downloader->RequestSchedule();
  engine::Loop::RunFrame();
  EXPECT_TRUE(IsShown());
  EXPECT_EQ(display->progressText->GetText(), "37.5%");
  EXPECT_EQ(display->progressImage->GetFill(), 0.375f);

  // A pause hides the display but keeps the download, so it returns on resume.
  Window().Push({.kind = engine::WindowEvent::Kind::Pause});
  engine::Loop::RunFrame();
  EXPECT_FALSE(IsShown());
  Window().Push({.kind = engine::WindowEvent::Kind::Resume});
  engine::Loop::RunFrame();
  EXPECT_TRUE(IsShown());

  // Five more make all eight, which ends the display.
  for (int i = 0; i < 5; ++i) downloader->RequestSchedule();
  engine::Loop::RunFrame();
  EXPECT_FALSE(IsShown());
  EXPECT_FALSE(display->IsDownloading());
}

}
