#include <algorithm>
#include <optional>

#include <fmt/format.h>

#include "base/Enum.h"
#include "base/ParseNumber.h"
#include "base/Utf.h"
#include "core/Shared/Services/ShopService.h"
#include "tools/pack/NumbersIn.h"
#include "tools/pack/ServerFile.h"

namespace pack {

namespace {

using namespace VORN;

template <class Enum> Enum ReadName(const std::string& word) {
  auto value = base::ParseEnum<Enum>(word);
  Require(value.has_value(), fmt::format("unknown word \"{}\"", word));
  return *value;
}

class ShopFile : public ServerFile {
public:
  using ServerFile::ServerFile;

protected:
  void ReadLine(Cells& cells) override {
    if (cells[0] == "lineup") return ReadLineup(cells);
    Require(isInLineup_, "a ware comes before the first lineup");
    Require(cells.size() == 7 && !cells[6].empty(), "a ware has seven cells, and a name in the last one");
    Require(WidthOf(cells[6]) <= letters_, fmt::format("its name has more than {} letters", letters_));
    ReadCount(cells[0]);
    Require(ids_.insert(cells[0]).second, "another ware has this id");
    names_.NeedPicture((isSets_ ? "sprite/shop/skinsetbanner/" : "sprite/shop/itemthumbnail/") + cells[1]);
    Ware ware{Line(), ReadPrice(cells[2]), names_.ReadGifts(cells[4])};
    Require(!ware.goods.empty() || cells[2].starts_with("Store "), "it sells nothing");
    for (auto& gift : ware.goods)
      Require(gift.kind != "VIP" || gift.quantity == 30, "VIP is sold for 30 days, as its dialog promises");
    ReadLimit(cells[3]);
    Require(cells[3].starts_with(renewal_), fmt::format("a {} lineup sells it on afterwards", renewal_));
    ReadMarks(cells[5]);
    auto told = NumbersIn(cells[6]);
    Require(told.empty() || NumbersOf(ware, cells[2]).contains(told.back()),
            fmt::format("its name tells of {}, its goods don't", told.empty() ? 0 : told.back()));
    cells[4] = TextOf(ware.goods);
    wares_.push_back(std::move(ware));
  }

  // Who buys a set must not pay more than for its parts.
  void Finish() override {
    for (auto& set : wares_) {
      if (set.goods.size() < 2 || !set.price) continue;
      int64_t sum = 0;
      bool isComparable = std::ranges::all_of(set.goods, [&](auto& part) {
        std::optional<int64_t> lowest;
        for (auto& ware : wares_) {
          bool isPart = ware.price && ware.goods == std::vector{part} &&
                        ware.price->kind == set.price->kind && ware.price->id == set.price->id;
          if (isPart) lowest = std::min(lowest.value_or(ware.price->quantity), ware.price->quantity);
        }
        sum += lowest.value_or(0);
        return lowest.has_value();
      });
      if (isComparable && set.price->quantity >= sum)
        Fail(set.line, fmt::format("the set costs {}, its parts only {}", set.price->quantity, sum));
    }
  }

private:
  struct Ware {
    int line = 0;
    std::optional<Gift> price; // none where nothing is paid, or money
    std::vector<Gift> goods;
  };

  // How many things of how many kinds it sells, and how many stones.
  std::set<int64_t> NumbersOf(const Ware& ware, const std::string& price) const {
    std::set<int64_t> numbers{int64_t(ware.goods.size())};
    for (auto& gift : ware.goods) numbers.insert(gift.quantity);
    if (price.starts_with("Store ")) {
      auto* product = names_.world.Find<PlatformProductObzekt>(base::RequireNumber<int64_t>(price.substr(6)));
      if (product) numbers.insert(product->paidPoint + product->freePoint);
    }
    return numbers;
  }

  void ReadLineup(const Cells& cells) {
    isInLineup_ = true;
    Require(cells.size() == 10, "a lineup has ten cells");
    ReadCount(cells[1]);
    auto shop = ReadName<ShopType>(cells[2]);
    auto category = ReadName<ShopCategory>(cells[3]);
    renewal_.clear();
    if (auto days = WordsOf(cells[4]); days.size() == 2) {
      Require(ReadDate(days[0]) <= ReadDate(days[1]), "its last day is before its first");
    } else if (!cells[4].empty()) {
      RequireOneOf("Daily|Weekly|Monthly", cells[4]);
      // Only the circle shop's cards don't tell when their sale ends.
      if (shop == ShopType::General || category == ShopCategory::SetSkin) renewal_ = cells[4];
    }
    isSets_ = category == ShopCategory::SetSkin;
    // Cards side by side are narrower than rows.
    letters_ = shop == ShopType::Circle || category == ShopCategory::Skin ? 14 : 20;
    if (category != ShopCategory::Normal && category != ShopCategory::Vip) return;
    names_.NeedPicture("sprite/shop/headerbg/" + cells[6]);
    names_.NeedPicture("sprite/shop/headerbanner/" + cells[7]);
    names_.NeedPicture("sprite/shop/character/" + cells[8]);
  }

  std::optional<Gift> ReadPrice(std::string& text) {
    if (text == "free") return std::nullopt;
    if (text.starts_with("Store ")) {
      text = fmt::format("Store {}", names_.Row("PlatformProduct", text.substr(6)));
      Require(products_.insert(text).second, "another ware sells this store product");
      return std::nullopt;
    }
    auto price = names_.ReadGift(text);
    RequireOneOf("Item|Gem|Gold", price.kind);
    text = price.Text();
    return price;
  }

  static void ReadLimit(const std::string& text) {
    auto words = WordsOf(text);
    if (words.empty()) return;
    Require(words.size() == 2, "a limit is a kind and a count");
    ReadName<ShopPurchaseLimitType>(words[0]);
    ReadCount(words[1]);
  }

  void ReadMarks(const std::string& text) const {
    for (auto& word : WordsOf(text)) {
      if (word == "hot") continue;
      auto name = word.substr(word.find('=') + 1);
      RequireOneOf("detail|ground", word.substr(0, word.find('=')));
      names_.NeedPicture((word[0] == 'd' ? "sprite/shop/skindetail/" : "sprite/shop/skinsetbg/") + name);
    }
  }

  bool isInLineup_ = false, isSets_ = false;
  int letters_ = 0;
  // Daily, Weekly or Monthly where the stock of all wares must be renewed with the lineup.
  std::string renewal_;
  std::set<std::string> ids_, products_;
  std::vector<Ware> wares_;
};

}

std::unique_ptr<ServerFile> MakeShopFile(const ServerNames& names) {
  return std::make_unique<ShopFile>(names);
}

}
