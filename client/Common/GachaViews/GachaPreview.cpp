#include "client/Common/GachaViews/GachaPreview.h"

#include <algorithm>

#include "base/Format.h"
#include "base/Log.h"
#include "client/Common/CardDetail/CharacterCardDetail.h"
#include "client/Common/GachaViews/GachaCards.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Instantiate.h"
#include "core/Master/MasterDataCollection.h"

namespace Vorn {

using engine::Bound;

void GachaPickupList::CreatePickupTable(const CardCellData& data) {
  cellLists.clear();
  for (auto& datum : data) {
    auto& cell = AddCell(datum, false);
    cell.onClickCardEvent.Add(Life(), [this](auto& tapped) { OnClickCard(tapped); });
    cell.SetNewImageActive(false);
    cell.SetGlowActive(false);
  }
}

void GachaPickupList::OnClickCard(const CardCellDatum& datum) {
  if (!cellLists.contains(datum->Id)) {
    return base::Log::Error(base::Format("Not Found UserCardInfo => id: {0}", datum->Id));
  }
  SelectCell(datum->Id);
  if (button) button->SetInteractable(true);
}

void GachaPreview::Initialize(std::function<void(bool)> showPage) {
  showPage_ = std::move(showPage);
  _detailButton->clicked.Add(Life(), [this] { OnClickDetailButton(); });
  _charaDetail->backClicked.Add(Life(), [this] { OnClickDetailButtonBack(); });
  _charaDetail->GachaCharacterDetailSetting();
  auto note = [this](const char* text) {
    return Bound(*this, [this, text](bool isOn) {
      if (isOn) _attentionText->SetText(text);
    });
  };
  _charaDetail->SetTogglesAction(note("※各パラメーターは進化後、レベルMAXの値を表示しています。"),
                                 note("※スキルレベル最大の状態を表示しています。"),
                                 Bound(*this, [this](bool isOn) { HiddentAttention(isOn); }));
}

void GachaPreview::HiddentAttention(bool isProfile) { _attentionText->Owner().SetActive(!isProfile); }

auto GachaPreview::FeaturedCards(const VORN::GachaWinningRates& rates) -> Cards {
  constexpr int32_t topRarity = 5;
  std::vector<VORN::Ref<VORN::CardWinningRates>> all;
  for (auto& lineup : rates.NormalLineupWinningRates) {
    all.insert(all.end(), lineup->CardWinningRates.begin(), lineup->CardWinningRates.end());
  }
  bool hasPickup = std::ranges::any_of(all, [](auto& card) { return card->IsPickup; });
  Cards cards;
  for (auto& card : all) {
    auto* row = MasterDataCollection::CharacterCardBaceByUniqueCard(card->Id);
    if (!row || !(hasPickup ? card->IsPickup : row->rarity == topRarity)) continue;
    if (std::ranges::any_of(cards, [&](auto& other) { return other->CharacterCardId == row->id; })) continue;
    cards.push_back(GachaCards::FreshCard(row->id));
  }
  return cards;
}

void GachaPreview::OnClickDetailButton() {
  if (!view->CurrentGachaDatum()) return;
  gachaId_ = view->CurrentGachaDatum()->Id;
  Start(ShowFeaturedCards());
}

engine::Routine<> GachaPreview::ShowFeaturedCards() {
  auto rates = co_await view->WinningRates(gachaId_);
  if (!rates) co_return;
  if (!charaDetailCache.contains(gachaId_)) charaDetailCache[gachaId_] = FeaturedCards(*rates);
  PickupCharacterDialog();
}

void GachaPreview::PickupCharacterDialog() {
  constexpr int32_t confirm = 1;
  auto cells = ConvertToCharacterCardCellDataByUserCards(CurrentCharaDetaliList());
  std::ranges::sort(cells, {}, [](auto& cell) {
    return std::tuple(-cell->GetRarity(), cell->GetCard()->CharacterId, cell->Id);
  });
  engine::Handle<GachaPickupList> list = Instantiate<GachaPickupList>("gacha/PickupList");
  list->CreatePickupTable(cells);
  auto onSelect = Bound(*this, [this, list](int32_t id) {
    if (id == confirm && list->GetSelectCell())
      ShowCharaDetail(true, list->GetSelectCell()->Datum()->GetCard());
  });
  auto& dialogs = *DialogManager::Instance();
  dialogs.OpenDialog(SimpleDialogSetting("隊員詳細",
                                         {{0, "キャンセル", ButtonType::Negative}, {confirm, "確認する"}},
                                         onSelect),
                     list);
  list->button = dialogs.GetButton(confirm)->Owner().Get<engine::Button>();
  list->button->SetInteractable(false);
}

void GachaPreview::ShowCharaDetail(bool isDetail, VORN::Ref<VORN::UserCardInfo> info) {
  if (!isDetail) _charaDetail->Owner().SetActive(false);
  showPage_(!isDetail);
  view->Owner().SetActive(!isDetail);
  _detailButton->Owner().SetActive(!isDetail);
  if (!isDetail) return;
  _charaDetail->Owner().SetActive(true);
  if (info) _charaDetail->ShowGachaPreview(info);
}

void GachaPreview::OnClickDetailButtonBack() {
  ShowCharaDetail(false, nullptr);
  PickupCharacterDialog();
}

}
