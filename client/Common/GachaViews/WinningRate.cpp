/*
 * Builds and opens the dialog that lists drop rates. WinningRate turns the rates it is given into
 * text and passes it to a fresh WinningRateDialogContent, which copies its header and list
 * templates under one parent. The rows therefore stand in the order of the calls: a lineup's
 * header, its groups, the next lineup, then the closing note. The dialog is opened only after all
 * rows are in place.
 */
#include "client/Common/GachaViews/WinningRate.h"

#include "base/Format.h"
#include "client/Ui/AddCopy.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"
#include "client/Ui/Instantiate.h"
#include "core/Master/MasterDataCollection.h"
#include "engine/Ui/LayoutElement.h"

namespace Vorn {

using namespace engine;

namespace {

// The number of places is one less than DecimalPoint: 4 gives the format "F3", so 3 is written as
// "3.000%". The note in SetWinningRates uses the same constant, which keeps the two in step.
std::string RateText(float percent) {
  return base::ToText(percent, "F" + std::to_string(WinningRate::DecimalPoint - 1)) + "%";
}

}

void RateHeader::SetDatum(const base::Text& title, const base::Text& rarity) {
  titleText->SetText(title);
  rarityText->SetText(rarity);
}

// Adds copies to both columns in the same pass, so that a name and its rate share a row. Where the
// two lists differ in length, the surplus entries are dropped. Rows from an earlier call are not
// removed.
void GachaRateList::SetDatum(const base::Text& listTitle, const std::vector<std::string>& names,
                             const std::vector<std::string>& rates) {
  listTitleText->SetText(listTitle);
  for (std::size_t i = 0; i < std::min(names.size(), rates.size()); ++i) {
    AddCopy(*nameObj, *charaList).SetText(names[i]);
    AddCopy(*rateObj, *rateList).SetText(rates[i]);
  }
}

// Sizes both columns for the given number of rows: three cards at the default height of 64 give
// 192. The width stays as it is.
void GachaRateList::SetListSize(std::size_t count) {
  float height = rowHeight * float(count);
  for (auto& column : {charaList, rateList}) column->SetSize({column->Size().x, height});
  // The template's own height is that of the title.
  auto& wish = *Owner().Get<LayoutElement>();
  // The least height is only read here, so calling this again replaces the earlier height instead
  // of adding to it.
  wish.preferred.y = wish.least.y + height;
  wish.Changed();
}

// The position is the card's row, counted from 0. The mark's own height is the step: at position
// 2, a mark 64 high is moved by -128.
void GachaRateList::CreatePickUpIcon(std::size_t position) {
  Object& mark = pickUpIcpn->Copy(parentPickUpIcon.Get());
  mark.SetActive(true);
  mark.SetOffset({mark.Offset().x, -float(position) * mark.Size().y});
}

void WinningRateDialogContent::CreateRateHeader(const base::Text& title, const base::Text& rarityText) {
  AddCopy(*rarityHeader, *contentParent).SetDatum(title, rarityText);
}

// The list has to be a copy before its marks are made, since they are placed in that copy and not
// in the template.
void WinningRateDialogContent::CreateReteList(const base::Text& listTitle,
                                              const std::vector<std::string>& names,
                                              const std::vector<std::string>& rates,
                                              const std::vector<std::size_t>& pickups, std::size_t count) {
  auto& list = AddCopy(*listObject, *contentParent);
  list.SetDatum(listTitle, names, rates);
  list.SetListSize(count);
  SetPickUpIcon(pickups, list);
}

void WinningRateDialogContent::SetPickUpIcon(const std::vector<std::size_t>& pickups, GachaRateList& list) {
  for (auto position : pickups) list.CreatePickUpIcon(position);
}

void WinningRateDialogContent::SetSimpleText(const base::Text& text, int32_t fontSize) {
  auto& note = Instantiate<SimpleTextDialogContent>("gacha/RateNote", contentParent.Get());
  note.SetText(text);
  note.SetTextSize(fontSize);
}

// Works on its own copy of the name and removes each occurrence of each word. The search goes on
// from the place of the last cut. The words must not be empty, because an empty one would be found
// at the same place without end.
std::string WinningRate::CleanName(std::string name) const {
  for (auto& word : replaceName) {
    for (auto at = name.find(word); at != name.npos; at = name.find(word, at)) name.erase(at, word.size());
  }
  return name;
}

std::string WinningRate::GetRarityHeader(const Groups& groups) const {
  std::string line;
  for (auto& group : groups) {
    // The separator depends on the line being empty, so it stands between groups and not before
    // the first.
    line += (line.empty() ? "" : " | ") + CleanName(group->Name) + "　" + RateText(group->WinningRate);
  }
  return line;
}

void WinningRate::GetCharacterRateList(const std::string& title, const VORN::GachaLineupWinningRates& group,
                                       WinningRateDialogContent& body) {
  std::vector<std::string> names, rates;
  std::vector<std::size_t> pickups;
  for (auto& card : group.CardWinningRates) {
    // The size before the name is added is the row that this card is about to get, which is what
    // CreatePickUpIcon expects.
    if (card->IsPickup) pickups.push_back(names.size());
    auto* row = MasterDataCollection::CharacterCardBaceByUniqueCard(card->Id);
    // A card without master data still takes a row with an empty name. Skipping it would shift the
    // later names against their rates and the pickup positions.
    names.push_back(row ? "\n【" + row->subTitle + "】\n" + row->name + "\n" : "");
    rates.push_back("\n" + RateText(card->WinningRate) + "\n");
  }
  body.CreateReteList(title, names, rates, pickups, names.size());
}

void WinningRate::SetWinningRates(const VORN::GachaWinningRates& rates) const {
  constexpr int32_t noteSize = 24;
  auto& body = Instantiate<WinningRateDialogContent>("gacha/Rates");
  auto addLineup = [&](const base::Text& label, const Groups& groups) {
    // A lineup without groups gets no header either.
    if (groups.empty()) return;
    body.CreateRateHeader(label, GetRarityHeader(groups));
    for (auto& group : groups) GetCharacterRateList(CleanName(group->Name), *group, body);
  };
  addLineup(rates.NormalLabel, rates.NormalLineupWinningRates);
  addLineup(rates.SpecialLabel, rates.SpecialLineupWinningRates);
  body.SetSimpleText(
      base::Format("※小数点第{0}位以下切り捨て\n合計値が100%とならない場合がございます\n", DecimalPoint),
      noteSize);
  DialogManager::Instance()->OpenDialog(SimpleDialogSetting("提供割合", {{0, "OK"}}), body);
}

}
