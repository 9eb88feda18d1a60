/*
 * Opens the detail after filling its skill list, and shows the messages of the parameter panel.
 */
#include "client/Common/CardDetail/TacticsCardDetail.h"

#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Instantiate.h"

namespace Vorn {

void TacticsCardParameterPanel::Tell(const char* text) {
  DialogManager::Instance()->OpenMessage("情報", text);
}

void TacticsCardSkillPanel::CreateTable(const std::vector<SkillCellDatum>& data) {
  engine::Object& content = *scrollRect->content;
  for (std::size_t i = 0; i < data.size(); ++i) {
    // A cell and its click listener are made just where the content has no child at that index, so
    // opening again reuses the cells without adding second listeners.
    if (!content.Child(i)) {
      Instantiate<SkillCell>(scrollItemPrefab, &content).onClickEvent.Add(Life(), [this](auto& datum) {
        OnClickSkill(datum);
      });
    }
    content.Child(i)->Get<SkillCell>()->SetDatum(data[i]);
  }
}

void TacticsCardDetail::Open() {
  SetDatum();
  Owner().SetActive(true);
}

void TacticsCardDetail::CloseOverridePanel() {
  cardParameterPanel->Owner().SetActive(true);
  cardSkillPanel->Owner().SetActive(true);
  cardProfilePanel->Owner().SetActive(true);
}

}
