#pragma once

// The scene "QuestReady": deck slots, the map and the start. The start reports the try and then the victory
// to the server, and loads the battle scene without battle data. Nothing blocks taps meanwhile.

#include "client/Ui/Dialogs/DialogContent.h"
#include "engine/Controls/ScrollView.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// A slot and a dialog body that show only what their templates hold.
class QuestDeck : public engine::Component {};
class MapPopup : public DialogContent {};

class QuestReadyController : public engine::Component {
public:
  static constexpr int32_t deck_count = 5;

  engine::Handle<engine::Label> questNameText;
  engine::Handle<engine::ScrollView> scrollRect;
  FIELDS(questNameText, scrollRect)

  void OnClickBack();
  void LeftButton() { Scroll(-1); }
  void RightButton() { Scroll(1); }
  void OnClickMapButton();
  void OnClickStartBattle() { starting_ = Start(TryQuestAsync()); }
  OPERATIONS(OnClickBack, LeftButton, RightButton, OnClickMapButton, OnClickStartBattle)

  void OnStarted() override;

private:
  void Scroll(int slots);
  engine::Routine<> TryQuestAsync();
  engine::Routine<> VictoryQuestAsync();
  void WebApiFailed();

  std::vector<engine::Handle<QuestDeck>> decks_;
  engine::Started<> starting_;
};

}
