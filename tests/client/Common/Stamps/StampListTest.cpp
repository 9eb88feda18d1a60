/*
 * Opens the stamp picker over a canvas whose Room component receives the chosen ids. The owned
 * stamps come from UserData and the history from GameSaveDatum, so both are filled before Setup.
 * Shown reads the buttons under itemParent in their order, which tells the category or history
 * page on view.
 */
#include "client/Common/Stamps/StampList.h"

#include <gmock/gmock.h>

#include "client/Ui/Instantiate.h"
#include "core/State/SaveDataUtility.h"
#include "engine/Ui/Canvas.h"
#include "tests/client/Screen.h"

namespace Vorn {
namespace {

using testing::ElementsAre;

struct Room : engine::Component, IStampListEventReceiver {
  std::vector<int64_t> sent;
  void OnClickStamp(int64_t id) override { sent.push_back(id); }
};

struct StampPicker : Screen {
  void Open(base::List<base::Text> history) {
    // Two of one category, one of them used up, and one of another.
    UserData::Instance().UpdateUserItems({VORN::UserItemInfo{901, 1104000104, 1},
                                          VORN::UserItemInfo{902, 1104000103, 0},
                                          VORN::UserItemInfo{903, 1104000222, 1}});
    // The picker opens on its history, so this list decides what is seen first.
    SaveDataUtility::GameSaveDatum.StampHistoryList = std::move(history);
    auto& canvas = engine::Object::Create("Room");
    canvas.Add<engine::Canvas>();
    room = &canvas.Add<Room>();
    picker = &Instantiate<StampList>("stamps/picker", &canvas);
    picker->Setup(room);
    Run(0.1);
  }
  std::vector<std::string> Shown() const {
    std::vector<std::string> names;
    for (auto* button : picker->itemParent->GetAllBelow<engine::Button>())
      names.push_back(button->Owner().Name());
    return names;
  }

  Room* room = nullptr;
  StampList* picker = nullptr;
};

TEST_F(StampPicker, ShowsOwnedStampsByCategoryAndRemembersWhatWasSent) {
  Allow("The screen stands still");
  // An entry that isn't a number is passed over without a button.
  Open({"1104000222", "no number"});
  EXPECT_THAT(Shown(), ElementsAre("Stamp1104000222"));
  TapObject("patrol");
  // Sorted by id, although 1104000104 was handed over first.
  EXPECT_THAT(Shown(), ElementsAre("Stamp1104000103", "Stamp1104000104"));
  Shoot("picker");
  TapObject("Stamp1104000104");
  TapObject("mood");
  EXPECT_THAT(Shown(), ElementsAre("Stamp1104000222"));
  TapObject("Stamp1104000222");
  EXPECT_THAT(room->sent, ElementsAre(1104000104, 1104000222));
  TapObject("History");
  // The history runs from newest to oldest, the reverse of the order sent, and the stamp that was
  // in it already appears once.
  EXPECT_THAT(Shown(), ElementsAre("Stamp1104000222", "Stamp1104000104"));
}

TEST_F(StampPicker, TheThirteenthStampPushesTheOldestOut) {
  Allow("The screen stands still");
  Open({});
  EXPECT_THAT(Shown(), ElementsAre());
  EXPECT_TRUE(picker->emptyHint->IsActive());
  // The list holds twelve, so number 13 drops 1. Sending 5 again then moves it to the front
  // without adding a second entry.
  for (int id = 1; id <= 13; ++id) picker->SaveStampHistory(std::to_string(id));
  picker->SaveStampHistory("5");
  EXPECT_THAT(SaveDataUtility::GameSaveDatum.StampHistoryList,
              ElementsAre("5", "13", "12", "11", "10", "9", "8", "7", "6", "4", "3", "2"));
}

}
}
