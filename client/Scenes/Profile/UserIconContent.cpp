/*
 * Fills the icon picker with a cell for each item row and keeps the player's choice. A tap on a
 * cell calls back into UserIconContent, which moves the mark, stores the item's id and updates the
 * preview. Nothing is sent from here; the chosen ids are read through IconId and FrameIconId.
 */
#include "client/Scenes/Profile/UserIconContent.h"

#include "client/Loader/ResourcesLoader.h"
#include "client/Ui/ShowEntries.h"

namespace Vorn {

namespace {

// Moves the mark to the button, and returns the id of its item.
int64_t Select(engine::Handle<PlayerPictureButton>& selected, PlayerPictureButton& button) {
  // Empty before the first pick. A second tap on the same cell unmarks and marks it again, so it
  // stays marked.
  if (selected) selected->SetSelectImage(false);
  selected = button;
  button.SetSelectImage(true);
  return button.GetItemInfo()->id;
}

}

void PlayerPictureButton::CallUpdateSetUp() {
  if (callback_) callback_(*this);
}

void PlayerPictureButton::SetUpIcon(const ItemRow& row, Callback callback) {
  // The cell keeps a pointer, not a copy, so the row must outlive it.
  keepItemInfo_ = &row, callback_ = std::move(callback);
  image->SetSprite(ResourcesLoader::LoadPlayerIcon(row.imageId));
}

void PlayerPictureButton::SetUpFrame(const ItemRow& row, Callback callback) {
  keepItemInfo_ = &row, callback_ = std::move(callback);
  image->SetSprite(ResourcesLoader::LoadPlayerFrame(row.imageId));
}

void UserIconContent::ChacgeToggles() {
  iconScrollRect->SetActive(toggles[0]->IsOn());
  frameScrollRect->SetActive(toggles[1]->IsOn());
}

void UserIconContent::SetUp(int64_t iconId, int64_t frameId, const std::vector<const ItemRow*>& iconRows,
                            const std::vector<const ItemRow*>& frameRows) {
  iconId_ = iconId, frameIconId_ = frameId;
  playerIcon->SetPlayer(iconId, frameId, false);
  ShowEntries<PlayerIconButton>(*icons, iconRows, [&](PlayerIconButton& button, const ItemRow* row) {
    button.SetUpIcon(*row, std::bind_front(&UserIconContent::UpdatePlayerIcon, this));
    // Marks the icon in use. Later picks move the other mark and leave this one.
    button.CheckSettingImage(row->id == iconId);
  });
  ShowEntries<PlayerFrameButton>(*frames, frameRows, [&](PlayerFrameButton& button, const ItemRow* row) {
    button.SetUpFrame(*row, std::bind_front(&UserIconContent::UpdatePlayerFrame, this));
    button.CheckSettingImage(row->id == frameId);
  });
  frameIconNotHaveText->SetActive(frameRows.empty());
}

void UserIconContent::UpdatePlayerIcon(PlayerIconButton& button) {
  // Select runs first; its id is stored and then passed to the preview, so the two agree.
  playerIcon->SetImage(iconId_ = Select(selectPlayerIcon_, button));
}

void UserIconContent::UpdatePlayerFrame(PlayerFrameButton& button) {
  playerIcon->SetFrame(frameIconId_ = Select(selectFrameIcon_, button));
}

}
