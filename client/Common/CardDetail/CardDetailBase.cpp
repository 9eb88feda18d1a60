/*
 * Fills the header of a card's details and keeps the footer's tab labels in step with their
 * toggles. The header's overloads build on each other: user info leads to a card id, the id to a
 * master row, and the row to the texts and icons.
 */
#include "client/Common/CardDetail/CardDetailBase.h"

#include "base/Format.h"
#include "base/Log.h"
#include "client/Common/CardViews/CardTexts.h"
#include "client/Common/Icons/AlignmentIcon.h"
#include "client/Common/Icons/ClassIcon.h"
#include "client/Common/Icons/RarityImageGroup.h"
#include "client/Common/Models/PieceUtility.h"
#include "core/Master/MasterDataCollection.h"
#include "engine/Files/Theme.h"

namespace Vorn {

using namespace engine;

void CardDetailHeader::SetDatum(const VORN::UserCardInfo& info) {
  SetDatum(info.CharacterCardId);
  // Only this overload sets awakening and evolution; the other two leave the former values
  // standing.
  awakeCount->SetText(AwakeText(info.AwakeCount));
  rarityImageGroup->SetEvolution(info.EvolutionCount);
}

void CardDetailHeader::SetDatum(int64_t characterCardId) {
  if (auto* row = MasterDataCollection::FindCharacterCard(characterCardId)) return SetDatum(*row);
  // An unknown id leaves the header's earlier texts in place.
  base::Log::Error(base::Format("Not found id from CharacterCardMaster => id: {0}", characterCardId));
}

void CardDetailHeader::SetDatum(const CharacterCardObzekt::Obzekt& row) {
  name->SetText(row.name);
  rarityImageGroup->SetRarity(row.rarity);
  classIcon->SetClass(ClassOf(row), true);
  classText->SetText(PieceUtility::GetClassString(ClassOf(row)));
  alignmentIcon->SetAlignment(row.aliment);
  alignmntText->SetText(PieceUtility::GetAlignmentString(row.aliment));
  subTitle->SetText(row.subTitle);
}

void CardDetailFooter::Initialize() {
  for (Object* tab : buttons->Children()) {
    Handle<Toggle> toggle = tab->Get<Toggle>();
    Handle<Label> label = tab->Child("Label")->Get<Label>();
    // Paints the starting state, as the handler below runs only on a change.
    ChangeFontColor(*toggle, *label);
    toggle->changed.AddOnce(this, Life(), [this, toggle, label](bool isOn) {
      ChangeFontColor(*toggle, *label);
      // Passes on just the new state, not which tab changed; a tab going off reports too.
      OnChangeValue(isOn);
    });
  }
}

void CardDetailFooter::ChangeFontColor(const Toggle& toggle, Label& label) {
  label.outline = toggle.IsOn() ? Theme::Number("text-line") : 0;
  label.SetColour(Theme::Colour(toggle.IsOn() ? "white" : "ink"));
  // Called last, once both the outline and the colour are set.
  label.Changed();
}

}
