/*
 * Builds the stamp picker and keeps its history. OnStarted puts the history first, adds the owned
 * categories, makes a button for each entry and opens the history. A category button redraws the
 * stamps through SetUpStampView, and a tap on a stamp tells the receiver and saves the id.
 * stampDetails and categoryButtons run in parallel: the same index must mean the same category in
 * both.
 */
#include "client/Common/Stamps/StampList.h"

#include <algorithm>

#include "base/ParseNumber.h"
#include "client/Api/Cards/Holdings.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Sound/SoundManager.h"
#include "client/Ui/ShowEntries.h"
#include "core/Master/MasterDataCollection.h"
#include "core/State/SaveDataUtility.h"

namespace Vorn {

using namespace engine;

namespace {

base::List<base::Text> SavedHistory() {
  auto history = SaveDataUtility::GameSaveDatum.StampHistoryList;
  // Entries that are not numbers are dropped here, because SetUpStampView dereferences the parsed
  // id without checking it.
  std::erase_if(history, [](auto& stamp) { return !base::ParseNumber<int64_t>(stamp); });
  return history;
}

}

void StampCategoryButton::SetUp(Datum info) {
  _categoryDatum = std::move(info);
  _actionButton->clicked.AddOnce(this, Life(), [this] { CallAction(); });
  _logoImage->SetSprite(_categoryDatum->categoryLogoSprite);
}

void StampList::OnStarted() {
  // Must come before SortStamp, as stampDetails.front() is taken to be the history everywhere.
  SetHistoryStampList();
  SortStamp(MasterDataCollection::FindItemsByType("Stamp"));
  CreateCategoryButton();
  SetUpStampView(stampDetails.front());
}

void StampList::SetHistoryStampList() {
  StampDetailDatum history{"History", _historyLogo, SavedHistory()};
  stampDetails.push_back(std::make_shared<StampDetailDatum>(std::move(history)));
}

void StampList::SortStamp(const base::List<const ItemObzekt::Obzekt*>& rows) {
  std::vector<Datum> categories;
  for (auto* row : rows) {
    // Skips stamps that the player does not own, and image ids that would not parse when the
    // button is set up.
    if (!Holdings::FindItem(row->id) || !base::ParseNumber<int64_t>(row->imageId)) continue;
    auto category = std::ranges::find(categories, row->stampCategory, &StampDetailDatum::categoryName);
    if (category == categories.end()) {
      StampDetailDatum datum{row->stampCategory, ResourcesLoader::LoadStampCategoryLogo(row->stampCategory)};
      // The insertion is at the end, so categories keep the order in which their first owned stamp
      // appears. The returned iterator stays valid even if the vector had to grow.
      category = categories.insert(category, std::make_shared<StampDetailDatum>(std::move(datum)));
    }
    (*category)->stampList.push_back(row->imageId);
  }
  stampDetails.insert(stampDetails.end(), categories.begin(), categories.end());
}

void StampList::CreateCategoryButton() {
  for (auto& datum : stampDetails) {
    Object& object = _categoryButton->Owner().Copy(_categoryScroll->content.Get());
    object.SetName(datum->categoryName);
    object.SetActive(true);
    auto* button = object.Get<StampCategoryButton>();
    button->SetUp(datum);
    button->SetAction([this](const Datum& chosen) { SetUpStampView(chosen); });
    categoryButtons.emplace_back(button);
  }
}

void StampList::SetUpStampView(const Datum& datum) {
  selectDatum = datum;
  SetCategorySelectImage();
  // Compared by pointer, not by name. The history is read again at each showing, so stamps used
  // since the last one appear; a tap does not reorder the stamps already on show.
  if (datum == stampDetails.front()) datum->stampList = SavedHistory();
  ShowEntries(*itemParent, *buttonOrigin, datum->stampList, [this](Button& button, const base::Text& stamp) {
    button.Owner().SetName("Stamp" + stamp);
    button.Owner().Get<Image>()->SetSprite(ResourcesLoader::LoadStamp(stamp));
    // Leaves one handler on the button, even if it is handed out again for another stamp.
    button.clicked.Clear();
    button.clicked.Add(Life(), [this, id = *base::ParseNumber<int64_t>(stamp)] { OnClickStamp(id); });
  });
  emptyHint->SetActive(datum->stampList.empty());
}

void StampList::SetCategorySelectImage() {
  // Nothing is selected yet at the first call.
  if (selectCategoryButton) selectCategoryButton->SetSelectImage(false);
  for (std::size_t i = 0; i < stampDetails.size(); ++i) {
    if (stampDetails[i]->categoryName != selectDatum->categoryName) continue;
    selectCategoryButton = categoryButtons[i];
    selectCategoryButton->SetSelectImage(true);
  }
}

void StampList::OnClickStamp(int64_t id) {
  // Without a receiver the stamp is still saved to the history and the sound still plays.
  if (receiver) receiver->OnClickStamp(id);
  SaveStampHistory(std::to_string(id));
  SoundManager::Instance().PlayOneShotSE(SoundId::SE_Stamp);
}

void StampList::SaveStampHistory(const base::Text& id) {
  auto history = SavedHistory();
  // Erasing first keeps each stamp in the history once. With 12 saved, a new stamp makes 13 and
  // the last is cut; one that was already among them only moves to the front and the count stays
  // 12.
  std::erase(history, id);
  history.insert(history.begin(), id);
  if (history.size() > StampHistoryLimitCount) history.resize(StampHistoryLimitCount);
  SaveDataUtility::SaveStampHistoryList(std::move(history));
}

}
