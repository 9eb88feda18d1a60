#pragma once

// The dialog of a gacha's drop rates: for the normal and the special lineup a header with the rate of each
// group, then each group's cards with theirs.

#include "client/Ui/Dialogs/DialogContent.h"
#include "core/Shared/Services/GachaService.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class WinningRateContentBase : public engine::Component {};

class RateHeader : public WinningRateContentBase {
public:
  engine::Handle<engine::Label> titleText, rarityText;
  FIELDS(titleText, rarityText)

  void SetDatum(const base::Text& title, const base::Text& rarity);
};

// One group: names and rates in two columns side by side.
class GachaRateList : public WinningRateContentBase {
public:
  engine::Handle<engine::Label> listTitleText, nameObj, rateObj;
  engine::Handle<engine::Object> pickUpIcpn, parentPickUpIcon, charaList, rateList;
  // The height of a card's row.
  float rowHeight = 64;
  FIELDS(listTitleText, nameObj, rateObj, pickUpIcpn, parentPickUpIcon, charaList, rateList, rowHeight)

  void SetDatum(const base::Text& listTitle, const std::vector<std::string>& names,
                const std::vector<std::string>& rates);
  void SetListSize(std::size_t count);
  void CreatePickUpIcon(std::size_t position);
};

class WinningRateDialogContent : public DialogContent {
public:
  engine::Handle<engine::Object> contentParent;
  engine::Handle<RateHeader> rarityHeader;
  engine::Handle<GachaRateList> listObject;
  FIELDS(contentParent, rarityHeader, listObject)

  // Each adds a row.
  void CreateRateHeader(const base::Text& title, const base::Text& rarityText);
  void CreateReteList(const base::Text& listTitle, const std::vector<std::string>& names,
                      const std::vector<std::string>& rates, const std::vector<std::size_t>& pickups,
                      std::size_t count);
  void SetSimpleText(const base::Text& text, int32_t fontSize);

private:
  static void SetPickUpIcon(const std::vector<std::size_t>& pickups, GachaRateList& list);
};

class WinningRate : public engine::Component {
public:
  using Groups = base::List<VORN::Ref<VORN::GachaLineupWinningRates>>;
  // The first decimal place that is not shown.
  static constexpr int32_t DecimalPoint = 4;

  // Words that are taken out of the groups' names.
  std::vector<std::string> replaceName{"ピックアップ", "常設", "チュートリアルガチャ"};
  FIELDS(replaceName)

  // Opens the dialog.
  void SetWinningRates(const VORN::GachaWinningRates& rates) const;
  // "★5　3.000% | ★4　17.000%"
  std::string GetRarityHeader(const Groups& groups) const;

private:
  static void GetCharacterRateList(const std::string& title, const VORN::GachaLineupWinningRates& group,
                                   WinningRateDialogContent& body);
  std::string CleanName(std::string name) const;
};

}
