#include "client/Common/CardViews/CharacterCardCell.h"
#include "client/Common/CardViews/PartyView.h"
#include "client/Common/CardViews/SortButton.h"

namespace Vorn {

void RegisterCommonCardViews() {
  using engine::RegisterComponent;
  RegisterComponent<CardSortDialogContent>("CardSortDialogContent");
  RegisterComponent<CharacterCardCell>("CharacterCardCell");
  RegisterComponent<PartyViewContent>("PartyViewContent");
  RegisterComponent<PartyViewContentReceiver>("PartyViewContentReceiver");
  RegisterComponent<PartyViewSpinBox>("PartyViewSpinBox");
  RegisterComponent<PartyViewUI>("PartyViewUI");
  RegisterComponent<SortButton>("SortButton");
  RegisterComponent<SortToggle>("SortToggle");
  RegisterComponent<TacticsCardCell>("TacticsCardCell");
}

}
