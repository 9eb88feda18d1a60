#include "client/Common/CardViews/User3DModelDialog.h"

#include "base/Format.h"
#include "base/Log.h"
#include "core/Master/MasterDataCollection.h"
#include "core/Master/NamedRows.h"
#include "core/State/UserData.h"

namespace Vorn {

static int64_t CardIdOf(const VORN::Ref<VORN::UserCardInfo>& info) {
  return info ? info->CharacterCardId : NamedRows::FirstFighter;
}

void User3DModelDialog::SetUp(const VORN::Ref<VORN::UserCardInfo>& info) { SetCardCell(CardIdOf(info)); }

void User3DModelDialog::SetCardCell(int64_t characterCardId) {
  auto* row = MasterDataCollection::FindCharacterCard(characterCardId);
  if (!row) return;
  uniqueCardId = row->uniqueCardId;
  selectIcon->SetImage(row->iconId);
}

void User3DModelDialog::CreateTable(const VORN::Ref<VORN::UserCardInfo>& current, const CardCellData& data,
                                    bool isUserCard) {
  cellLists.clear();
  for (auto& datum : data) {
    auto& cell = AddCell(datum, isUserCard);
    if (CardIdOf(datum->GetCard()) == CardIdOf(current)) cell.CheckOrganizationContent(true, "設定中");
    cell.onClickCardEvent.Add(Life(), [this](auto& tapped) { OnClickCard(tapped); });
  }
}

CharacterCardCell& User3DModelDialog::AddCell(const CardCellDatum& datum, bool isUserCard) {
  engine::Object& copy = card->Owner().Copy(cardScrollRect->content.Get());
  copy.SetActive(true);
  auto& cell = *copy.Get<CharacterCardCell>();
  cellLists[datum->Id] = cell;
  cell.isUserCard = isUserCard;
  cell.SetDatum(datum);
  cell.TrainingTextActiveCheck(false);
  return cell;
}

void User3DModelDialog::SelectCell(int64_t datumId) {
  if (selectCardCell) selectCardCell->CheckSelectContent(false);
  selectCardCell = cellLists.at(datumId);
  selectCardCell->CheckSelectContent(true);
}

void User3DModelDialog::OnClickCard(const CardCellDatum& datum) {
  auto* owned = UserData::Instance().UserCards().Find(datum->Id);
  if (!owned) return base::Log::Error(base::Format("Not Found UserCardInfo => id: {0}", datum->Id));
  SetCardCell((*owned)->CharacterCardId);
  SelectCell(datum->Id);
}

}
