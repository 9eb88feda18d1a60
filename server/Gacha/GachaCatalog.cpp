/*
 * Turns the gacha tables into what players are shown and what they draw. LineupsOf collects
 * weighted lineups of cards; Publish turns the weights into percentages, and Pick draws by the
 * same weights. The constructor reads the rules once, for skins, shared gachas and point offers,
 * while the tables are read again at each call and so have to be filled before.
 */
#include "server/Gacha/GachaCatalog.h"

#include <algorithm>

#include "base/ParseNumber.h"
#include "base/Random.h"
#include "core/Master/MasterDataCollection.h"
#include "server/Content/ServerTables.h"
#include "server/Players/JapaneseTime.h"
#include "server/Possessions/RuleLines.h"
#include "server/Transport/Refusal.h"

namespace server {

using namespace VORN;
using Vorn::MasterDataCollection;

namespace {

using Row = GachaCatalog::Row;

// The weight counts only against the other cards of the same lineup.
struct Card {
  int64_t uniqueCardId = 0, weight = 0;
  bool isPickup = false;
};
// The weight counts against the other lineups of the gacha, whatever the number of cards in each.
struct Lineup {
  Text name;
  int64_t weight = 0;
  std::vector<Card> cards;
};

// Lineups that have no weight or no card are left out.
std::vector<Lineup> LineupsOf(const Row& gacha, bool isSpecial) {
  // Each entry is a lineup id, its normal rate and its special rate; `isSpecial` chooses which
  // rate becomes the weight.
  const std::array<int64_t, 3> columns[] = {
      {gacha.gachaPartLineup1Id, gacha.gachaPartLineup1NormalRate, gacha.gachaPartLineup1SpecialRate},
      {gacha.gachaPartLineup2Id, gacha.gachaPartLineup2NormalRate, gacha.gachaPartLineup2SpecialRate},
      {gacha.gachaPartLineup3Id, gacha.gachaPartLineup3NormalRate, gacha.gachaPartLineup3SpecialRate},
      {gacha.gachaPartLineup4Id, gacha.gachaPartLineup4NormalRate, gacha.gachaPartLineup4SpecialRate},
      {gacha.gachaPartLineup5Id, gacha.gachaPartLineup5NormalRate, gacha.gachaPartLineup5SpecialRate}};
  std::vector<Lineup> lineups;
  for (auto [id, normalRate, specialRate] : columns) {
    Lineup lineup{.weight = isSpecial ? specialRate : normalRate};
    auto* row = lineup.weight > 0 ? MasterDataCollection::gachaLineupMaster.FindById(id) : nullptr;
    if (!row) continue;
    lineup.name = row->name;
    for (auto& item : MasterDataCollection::gachaLineupItemMaster.All()) {
      // Other kinds of content are dropped together with their weight, so the remaining cards
      // share the lineup's whole chance.
      if (item.groupId != row->gachaLineupItemGroupId || item.contentType != "CharacterCard") continue;
      auto* card = MasterDataCollection::characterCardMaster.FindById(item.contentId);
      if (card) lineup.cards.push_back({card->uniqueCardId, item.weight, item.pickUpCheck != 0});
    }
    if (!lineup.cards.empty()) lineups.push_back(std::move(lineup));
  }
  return lineups;
}

template <class T> int64_t WeightOf(const std::vector<T>& entries) {
  int64_t sum = 0;
  for (auto& entry : entries) sum += entry.weight;
  return sum;
}

template <class T> const T& Pick(const std::vector<T>& entries) {
  // The lot walks down the entries until it falls below zero. With weights 2, 3 and 5, lots 0 and
  // 1 take the first entry, 2 to 4 the second and 5 to 9 the third: lot 4 becomes 2, then -1.
  int64_t lot = base::Random::Between(0, WeightOf(entries));
  for (auto& entry : entries) {
    if ((lot -= entry.weight) < 0) return entry;
  }
  // With an empty list the loop has nothing to return, so a gacha without a usable lineup can't be
  // drawn.
  throw Refusal(FailedPrecondition, "このガチャは準備中です。");
}

// Cut to the three decimals that the players' devices show, which would round.
float Percent(int64_t part, int64_t whole) { return float(double(part * 100'000 / whole) / 1000); }

List<Ref<GachaLineupWinningRates>> Publish(const std::vector<Lineup>& lineups) {
  auto groups = List<Ref<GachaLineupWinningRates>>::Empty();
  // Above zero whenever the loop runs, since LineupsOf keeps only lineups with a positive weight.
  int64_t whole = WeightOf(lineups);
  for (auto& lineup : lineups) {
    // One part of three gives 100000 / 3 = 33333, shown as 33.333; two parts give 66.666, not
    // 66.667.
    GachaLineupWinningRates group{.Name = lineup.name, .WinningRate = Percent(lineup.weight, whole)};
    for (auto& card : lineup.cards) {
      // A card's chance is the lineup's share times the card's share in it. Multiplying before the
      // one division cuts only once: a lineup of 3 in 100 and a card of 1 in 2 give 3 * 100000 /
      // 200 = 1500, which is 1.5 percent.
      group.CardWinningRates.push_back(CardWinningRates{
          .Id = card.uniqueCardId,
          .WinningRate = Percent(lineup.weight * card.weight, whole * WeightOf(lineup.cards)),
          .IsPickup = card.isPickup});
    }
    groups.push_back(group);
  }
  return groups;
}

}

GachaCatalog::GachaCatalog(std::string_view rules, const Calendar& calendar) : calendar_(calendar) {
  ForEachRuleLine("Gachas.txt", rules, [&](const std::vector<std::string>& cells) {
    int64_t id = base::RequireNumber<int64_t>(cells.at(1));
    if (cells[0] == "points") {
      // Only the first gift of the cell is taken; at(0) throws if there is none.
      pointOffers_.push_back({id, base::RequireNumber<int64_t>(cells.at(2)), ReadGifts(cells.at(3)).at(0)});
    } else if (cells[0] == "own" || cells[0] == "shared") {
      // A shared line is an own line that also marks the gacha as shared, so its third cell is a
      // skin too.
      if (cells[0] == "shared") shared_.insert(id);
      skinIds_[id] = base::RequireNumber<int64_t>(cells.at(2));
    } else {
      throw std::invalid_argument("own, shared or points expected");
    }
  });
}

const Row& GachaCatalog::Find(int64_t gachaId) const {
  auto* row = MasterDataCollection::gachaMaster.FindById(gachaId);
  if (!row) throw Refusal(NotFound, "ガチャが見つかりません。");
  return *row;
}

std::vector<const Row*> GachaCatalog::Listed() const {
  std::vector<const Row*> rows;
  for (auto& row : MasterDataCollection::gachaMaster.All()) {
    if (!IsShared(row) && OpenTerm(row)) rows.push_back(&row);
  }
  // The id decides between rows of equal order, which keeps the list the same from call to call.
  std::ranges::sort(rows, {}, [](auto* row) { return std::pair(row->order, row->id); });
  return rows;
}

Ref<GachaInfo> GachaCatalog::InfoOf(const Row& gacha) const {
  // A gacha that isn't running can still be described, by the dates of its own row.
  auto term = OpenTerm(gacha).value_or(Calendar::Term{gacha.startAt, gacha.endAt});
  auto dates = List<DateTimeOffset>::Empty();
  if (!term.IsEndless()) dates = {InJapan(term.start), InJapan(term.end)};
  auto resources = List<Ref<GachaResourceInfo>>::Empty();
  auto accept = [&](const Text& type, int64_t id, int64_t count) {
    // Numbered from 1 in the order accepted, without gaps: if only the first and third resources
    // are set, they get 1 and 2.
    if (!type.empty()) resources.push_back(GachaResourceInfo{type, id, count, int32_t(resources.size()) + 1});
  };
  accept(gacha.payResource1Type, gacha.payResource1Id, gacha.payResource1Count);
  accept(gacha.payResource2Type, gacha.payResource2Id, gacha.payResource2Count);
  accept(gacha.payResource3Type, gacha.payResource3Id, gacha.payResource3Count);
  // A gacha that no rule line names gets skin id 0.
  auto skin = skinIds_.find(gacha.id);
  return GachaInfo{.Id = gacha.id,
                   .Name = gacha.name,
                   .Term = dates,
                   .HomeBannerAsset = gacha.homeBannerAsset,
                   .GachaBannerAsset = gacha.gachaBannerAsset,
                   .GachaBgAsset = gacha.gachaBgAsset,
                   .Resources = resources,
                   .Displays1Button = gacha.displays1Button,
                   .Displays10Button = gacha.displays10Button,
                   .SkinId = skin == skinIds_.end() ? 0 : skin->second,
                   .CircleShopHomeBannerAsset = gacha.homeBannerAsset,
                   .CircleShopGachaBannerAsset = gacha.gachaBannerAsset,
                   .CircleShopGachaBgAsset = gacha.gachaBgAsset};
}

// The special rates apply only to the tenth card, so they stay empty for a gacha without the
// ten-draw button.
Ref<GachaWinningRates> GachaCatalog::RatesOf(const Row& gacha) const {
  return GachaWinningRates{.GachaId = gacha.id,
                           .NormalLineupWinningRates = Publish(LineupsOf(gacha, false)),
                           .SpecialLineupWinningRates = Publish(
                               gacha.displays10Button ? LineupsOf(gacha, true) : std::vector<Lineup>()),
                           .NormalLabel = "通常枠",
                           .SpecialLabel = "10回募集の10人目"};
}

std::vector<int64_t> GachaCatalog::Draw(const Row& gacha, int32_t times) const {
  auto normal = LineupsOf(gacha, false), special = LineupsOf(gacha, true);
  std::vector<int64_t> ids;
  for (int32_t draw = 1; draw <= times; ++draw) {
    // Draws count from 1, so a single draw never gets the special rates. If no special lineup is
    // usable, the tenth card comes from the normal ones.
    bool isSpecial = draw == TenDraw && !special.empty();
    // The inner Pick chooses a lineup, the outer one a card in it.
    ids.push_back(Pick(Pick(isSpecial ? special : normal).cards).uniqueCardId);
  }
  return ids;
}

List<Ref<GachaExchangeItemInfo>> GachaCatalog::CeilingItemsOf(int64_t gachaId) const {
  auto items = List<Ref<GachaExchangeItemInfo>>::Empty();
  for (auto& row : ServerTables::gachaExchangeItem.All()) {
    if (row.gachaId != gachaId || row.contentType != "CharacterCard") continue;
    auto* card = MasterDataCollection::characterCardMaster.FindById(row.contentId);
    // The id sent is the unique card id, not that of the exchange row; Gachas::ExchangeCount
    // searches by it.
    if (card) items.push_back(GachaExchangeItemInfo{.Id = card->uniqueCardId, .Price = row.exchangePoint});
  }
  return items;
}

}
