/*
 * Plays message and progress dialogs against a desktop that draws nothing and writes down what
 * would be shown. A dialog has to be created before Show succeeds, and its events reach the
 * listeners in DialogEvent while the call that caused them is still running. A player's wish to
 * close a progress window arrives through MessagePool::Process. Many of the tests are about
 * listeners that close, destroy or delete their dialog in the middle of such a call. The last one
 * leaves the scripted desktop out and runs on SDL's dummy driver.
 */
#include "core/QueltoSharp/Dialogs/CommonDialog.h"
#include "core/QueltoSharp/Dialogs/MessageDialog.h"
#include "core/QueltoSharp/Dialogs/MessagePool.h"
#include "core/QueltoSharp/Dialogs/ProgressDialog.h"
#include "core/QueltoSharp/Library.h"
#include "native/Desktop.h"

#include <cstdlib>

#include <gmock/gmock.h>

using namespace QueltoSharp;
using native::QLT_RESULT;
using testing::ElementsAre;

namespace {

// Writes down what a player would see.
struct ScriptedDesktop : native::Desktop {
  struct Window : native::ProgressWindow {
    // Counts itself in here and out in the destructor, so desktop.open shows whether a dialog has
    // left a window behind.
    explicit Window(ScriptedDesktop& desktop) : desktop(desktop) { ++desktop.open; }
    ~Window() override { --desktop.open; }
    void Draw(const std::string& title, const std::string& text, double part) override {
      // The part is a fraction, cut to whole percent: 0.25 is written as 25.
      desktop.seen = title + "|" + text + "|" + std::to_string(int(part * 100));
    }
    // Clears the request as it is taken, so that one click is reported once.
    bool TakeCloseRequest() override { return std::exchange(desktop.asksToClose, false); }
    ScriptedDesktop& desktop;
  };

  ScriptedDesktop() { Use(this); }
  // Must take itself out, or the next dialog would draw on a destroyed desktop.
  ~ScriptedDesktop() override { Use(nullptr); }
  bool ShowMessage(const std::string& title, const std::string& text) override {
    seen = title + "|" + text;
    return hasDisplay;
  }
  std::unique_ptr<native::ProgressWindow> OpenProgress(int32_t, int32_t) override {
    return hasDisplay ? std::make_unique<Window>(*this) : nullptr;
  }
  void Pump(int32_t) override {}
  void Beep() override { ++beeps; }

  bool hasDisplay = true, asksToClose = false;
  int open = 0, beeps = 0;
  std::string seen;
};

TEST(Dialogs, AMessageIsShownUntilItIsClosed) {
  ScriptedDesktop desktop;
  MessageDialog dialog;
  EXPECT_EQ(dialog.Show(), QLT_RESULT::FAILED) << "not created yet";
  std::vector<MessageDialogEvent> events;
  dialog.DialogEvent.Add([&](MessageDialogEvent event) { events.push_back(event); });
  dialog.Create(nullptr, nullptr, "題");
  dialog.SetText("a\nb\r\nc\n\nd");
  EXPECT_EQ(dialog.Show(), QLT_RESULT::OK);
  // Each lone line feed gets a carriage return, while the pair that was already there isn't
  // doubled.
  EXPECT_EQ(desktop.seen, "題|a\r\nb\r\nc\r\n\r\nd");
  // CREATE comes from Create and the other two from Show, which here returns at once because the
  // scripted message doesn't wait.
  EXPECT_THAT(events, ElementsAre(MessageDialogEvent::CREATE, MessageDialogEvent::COMMAND_CLOSE,
                                  MessageDialogEvent::CLOSE));
  desktop.hasDisplay = false;
  EXPECT_EQ(dialog.Show(), QLT_RESULT::FAILED);
  dialog.Destroy();
  EXPECT_EQ(dialog.Show(), QLT_RESULT::FAILED);
}

TEST(Dialogs, AListenerMayDestroyItsDialogOrThrow) {
  ScriptedDesktop desktop;
  MessageDialog dialog;
  int heard = 0;
  dialog.Create(nullptr, nullptr, "a");
  // Added after Create, so the first event it hears is sent by Show. It both destroys the dialog
  // and throws, and the exception has to come out of Show.
  dialog.DialogEvent.Add([&](MessageDialogEvent) {
    ++heard;
    dialog.Destroy();
    throw std::runtime_error("from a listener");
  });
  EXPECT_THROW(dialog.Show(), std::runtime_error);
  EXPECT_EQ(heard, 1) << "nothing comes from a destroyed dialog";
}

TEST(Dialogs, ProgressIsDrawnAndItsOwnerDecidesWhenItCloses) {
  ScriptedDesktop desktop;
  ProgressDialog dialog;
  std::vector<ProgressDialogEvent> events;
  dialog.Create(nullptr, nullptr, "Copy");
  dialog.DialogEvent.Add([&](ProgressDialogEvent event) { events.push_back(event); });
  EXPECT_EQ(dialog.Show(), QLT_RESULT::OK);
  dialog.SetText("a\nb");
  dialog.SetRange(10, 30);
  dialog.SetValue(15);
  // 15 lies a quarter of the way from 10 to 30. Unlike a message, the progress text keeps its
  // plain line feed.
  EXPECT_EQ(desktop.seen, "Copy|a\nb|25");
  // This range is 4294967295 wide, which doesn't fit in 32 signed bits; a value close to 0 must
  // still come out as half.
  dialog.SetRange(INT32_MIN, INT32_MAX);
  EXPECT_EQ(desktop.seen, "Copy|a\nb|50");
  dialog.SetRange(0, 10);
  // The value set before, 15, is beyond the new end, yet the bar stands at 0 and not at 100.
  EXPECT_EQ(desktop.seen, "Copy|a\nb|0");

  dialog.SetCloseButtonState(false);
  desktop.asksToClose = true, MessagePool::Process();
  EXPECT_TRUE(events.empty());
  dialog.SetCloseButtonState(true);
  desktop.asksToClose = true, MessagePool::Process();
  // A request to close only sends an event; the window stays until the owner calls Close.
  EXPECT_EQ(desktop.open, 1);
  dialog.Close();
  EXPECT_EQ(desktop.open, 0);
  EXPECT_THAT(events, ElementsAre(ProgressDialogEvent::PROGRESS_DIALOG_COMMAND_CLOSE,
                                  ProgressDialogEvent::PROGRESS_DIALOG_EVENT_CLOSE));
  dialog.Show();
  dialog.Create(nullptr, nullptr, "Next");
  EXPECT_EQ(desktop.open, 0) << "the first one is destroyed";
  dialog.Show();
  CommonDialog::Cleanup(nullptr);
  EXPECT_EQ(desktop.open, 0);
  // Cleanup destroys the dialog as well as its window, so it needs a new Create before it can be
  // shown.
  EXPECT_EQ(dialog.Show(), QLT_RESULT::FAILED);

  dialog.Create(nullptr, nullptr, "Last");
  dialog.Show();
  Library::Cleanup();
  EXPECT_EQ(desktop.open, 0);
}

TEST(Dialogs, NoWindowOutlivesItsWrapper) {
  ScriptedDesktop desktop;
  for (auto end : {&ProgressDialog::Destroy, &ProgressDialog::Dispose}) {
    ProgressDialog dialog;
    dialog.Create(nullptr, nullptr, "a");
    dialog.Show();
    (dialog.*end)();
    // Checked inside the loop, before the destructor could close the window in place of the call
    // under test.
    EXPECT_EQ(desktop.open, 0);
  }

  auto dialog = std::make_unique<ProgressDialog>();
  dialog->Create(nullptr, nullptr, "a");
  dialog->Show();
  // The listener deletes the dialog while Close is still running, so Close may not touch the
  // object once the event is sent.
  dialog->DialogEvent.Add([&](ProgressDialogEvent) { dialog = nullptr; });
  dialog->Close();
  EXPECT_FALSE(dialog) << "deleted amid its own call";

  ProgressDialog unwanted;
  unwanted.DialogEvent.Add([&](ProgressDialogEvent) { unwanted.Destroy(); });
  // Show sends no event of its own, so it is Create that makes the listener destroy the dialog.
  unwanted.Create(nullptr, nullptr, "a");
  EXPECT_EQ(unwanted.Show(), QLT_RESULT::FAILED) << "destroyed at its first event";
}

TEST(Dialogs, AMessageThatItsListenerClosesIsClosedOnce) {
  ScriptedDesktop desktop;
  MessageDialog dialog;
  std::string heard;
  dialog.Create(nullptr, nullptr, "a");
  dialog.SetTitle("b");
  dialog.DialogEvent.Add([&](MessageDialogEvent event) {
    heard += base::EnumText(event) + " ";
    if (event != MessageDialogEvent::COMMAND_CLOSE) return;
    dialog.Close();
    heard += "closed ";
  });
  // Closing a dialog that isn't shown sends nothing.
  dialog.Close();
  dialog.Show();
  // CLOSE is sent within the nested Close, hence before "closed", and Show doesn't send it again
  // afterwards.
  EXPECT_EQ(heard, "COMMAND_CLOSE CLOSE closed ");
  EXPECT_EQ(desktop.seen, "b|");
  MessagePool::Message(0);
  EXPECT_EQ(desktop.beeps, 1);
}

TEST(Dialogs, ARealWindowOpensAndCloses) {
  // Has to be set before SDL starts its video, and lets the test run on a machine without a
  // display.
  setenv("SDL_VIDEODRIVER", "dummy", 1);
  ProgressDialog dialog;
  int closed = 0;
  dialog.Create(nullptr, nullptr, "Copy");
  dialog.DialogEvent.Add([&](ProgressDialogEvent) { ++closed; });
  EXPECT_EQ(dialog.Show(), QLT_RESULT::OK);
  dialog.SetValue(50);
  MessagePool::Process();
  EXPECT_EQ(closed, 0);
  dialog.Close();
  EXPECT_EQ(closed, 1);
}

}
