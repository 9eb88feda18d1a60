#pragma once

#include "client/Common/Icons/ItemIcon.h"
#include "client/Common/Icons/PlayerIcon.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "engine/Controls/Toggle.h"

namespace Vorn {

// A cell of the icon picker: a picture, with the marks of the picked one and of the one in use.
class PlayerPictureButton : public engine::Component {
public:
  using Callback = std::function<void(PlayerPictureButton&)>;

  engine::Handle<engine::Image> image;
  engine::Handle<engine::Object> selectImage, settingImage;
  FIELDS(image, selectImage, settingImage)

  void CallUpdateSetUp();
  OPERATIONS(CallUpdateSetUp)

  void SetUpIcon(const ItemRow& row, Callback callback);
  void SetUpFrame(const ItemRow& row, Callback callback);
  void SetSelectImage(bool isShown) { selectImage->SetActive(isShown); }
  void CheckSettingImage(bool isShown) { settingImage->SetActive(isShown); }

  const ItemRow* GetItemInfo() const { return keepItemInfo_; }

private:
  const ItemRow* keepItemInfo_ = nullptr;
  Callback callback_;
};
using PlayerIconButton = PlayerPictureButton;
using PlayerFrameButton = PlayerPictureButton;

// The choice of an icon and its frame, one tab each, under a preview. Both start at the ones in use.
class UserIconContent : public DialogContent {
public:
  // The parents of the cells.
  engine::Handle<engine::Object> icons, frames;
  engine::Handle<engine::Object> iconScrollRect, frameScrollRect, frameIconNotHaveText;
  engine::Handle<PlayerIcon> playerIcon;
  // Of icons, then of frames.
  std::vector<engine::Handle<engine::Toggle>> toggles;
  FIELDS(icons, frames, iconScrollRect, frameScrollRect, frameIconNotHaveText, playerIcon, toggles)

  // Shows the list whose tab is on.
  void ChacgeToggles();
  OPERATIONS(ChacgeToggles)
  void UpdatePlayerIcon(PlayerIconButton& button);
  void UpdatePlayerFrame(PlayerFrameButton& button);

  void Initialize() { ChacgeToggles(); }
  void SetUp(int64_t iconId, int64_t frameId, const std::vector<const ItemRow*>& iconRows,
             const std::vector<const ItemRow*>& frameRows);

  int64_t IconId() const { return iconId_; }
  int64_t FrameIconId() const { return frameIconId_; }

private:
  int64_t iconId_ = 0, frameIconId_ = 0;
  engine::Handle<PlayerPictureButton> selectPlayerIcon_, selectFrameIcon_;
};

}
