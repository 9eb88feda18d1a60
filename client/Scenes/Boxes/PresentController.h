#pragma once

// The scene "PresentBox": the presents that wait, and those that were received. Whatever is received, the
// shown tab is fetched again.

#include "client/Api/Boxes/PresentBoxApi.h"
#include "client/Common/Icons/MultiIcon.h"
#include "client/Frame/LoadedBridgeDatum.h"
#include "client/Scenes/Boxes/BoxSceneBase.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "engine/Controls/Button.h"
#include "engine/Controls/ScrollView.h"
#include "engine/Controls/Toggle.h"
#include "engine/Ui/Label.h"

namespace Vorn {

struct PresentBoxBridgeDatum : LoadedBridgeDatum<PresentBoxBridgeDatum> {
  PresentBoxApi::Presents PresentInfos = PresentBoxApi::Presents::Empty();
};

// One row.
class PresentBoxPrefabSetting : public engine::Component {
public:
  using Action = std::function<void(const VORN::PresentInfo&)>;

  engine::Handle<MultiIcon> itemIcon;
  engine::Handle<engine::Label> itemNameText, getConditionsText, timeLimitTitleText, timeLimitText;
  engine::Handle<engine::Button> getButton;
  FIELDS(itemIcon, itemNameText, getConditionsText, timeLimitTitleText, timeLimitText, getButton)

  void GetItemButton() { callback_(presentInfo_); }
  OPERATIONS(GetItemButton)

  // `isPresent` is false in the history.
  void SetDatum(const VORN::PresentInfo& info, bool isPresent);
  void SetItemIcon(const VORN::PresentInfo& info);
  void SetAction(Action action) { callback_ = std::move(action); }

private:
  VORN::PresentInfo presentInfo_;
  Action callback_ = [](auto&) {};
};

class PresentController : public BoxSceneBase {
public:
  PresentController() : BoxSceneBase({"voice14", "voice15", "voice16"}) {}

  // Its content holds one hidden row, of which the others are copies.
  engine::Handle<engine::ScrollView> presentScrollRect;
  // Its parent is shown and hidden.
  engine::Handle<engine::Label> noListText;
  // Gets the panel of a single reward.
  engine::Handle<engine::Object> canvasPos;
  engine::Handle<engine::Button> allGetButton;
  engine::Handle<engine::Toggle> presentTab, historyTab;
  FIELDS(presentScrollRect, noListText, canvasPos, allGetButton, presentTab, historyTab)

  void OnStart() override;
  // A raid's rewards come here.
  void OnSeenAgain() override { Start(ShowBox(isPresent_)); }
  void OpenPresentBox() { Start(ShowBox(true)); }
  void OpenHistoryBox() { Start(ShowBox(false)); }
  void GetAllItem();
  OPERATIONS(GetAllItem)

  void SetPresentDatum(const PresentBoxApi::Presents& infos);
  void GetPresentItem(const VORN::PresentInfo& info);

private:
  // Both fetch the shown tab again, also after a failure: the server may have given the present all the same.
  engine::Routine<> Receive(int64_t id);
  engine::Routine<> ReceiveAll();
  engine::Routine<> ShowBox(bool isPresent);
  // Marks the tab of the list that is shown.
  void ActiveCheck() { (isPresent_ ? presentTab : historyTab)->SetSilently(true); }

  bool isPresent_ = true;
};

// A short line for one present. No flow shows it yet.
class PresentGetList : public engine::Component {
public:
  engine::Handle<MultiIcon> presentIcon;
  engine::Handle<engine::Label> text;
  FIELDS(presentIcon, text)

  void SetInfo(const VORN::PresentInfo& info);
  // For the type "Item" only.
  void SetInfo(const base::Text& type, int64_t id, int64_t num);
};

class PresentGetDialogContent : public DialogContent {};

// For a button that leads to the present box.
class PresentBox : public engine::Component {
public:
  void ToPresentBox();
  OPERATIONS(ToPresentBox)
};

}
