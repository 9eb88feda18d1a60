/*
 * Takes payment for draws, gives the cards and keeps what the draws add up to. Roll checks the
 * request, charges the purse and hands over to Draw, which picks the cards, grants them, raises
 * the count and reports the deed. Counts and points lie in one standing per player, which is read
 * through StandingOf so that ended counts have become points first. The exchanges lower that
 * standing and then give the goods, inside one Change.
 */
#include "server/Gacha/Gachas.h"

#include "base/Clock.h"
#include "core/Cards/DuplicateCards.h"
#include "core/Master/MasterDataCollection.h"

namespace server {

using namespace VORN;
using Vorn::MasterDataCollection;

// The tutorial's progress while its draw is due.
static constexpr int32_t TutorialDrawProgress = 1;

Gachas::Gachas(World& world)
    : database_(world.Get<Database>()), catalog_(world.Get<GachaCatalog>()), players_(world.Get<Players>()),
      possessions_(world.Get<Possessions>()), purse_(world.Get<Purse>()), deeds_(world.Get<Deeds>()) {}

VORN::List<Ref<GachaInfo>> Gachas::List(int64_t userId) const {
  // The tutorial gacha is listed only for players whose draw in it is still due.
  bool isNewcomer = players_.Get(userId).Info->UserPropertyInfo->TutorialProgress == TutorialDrawProgress;
  auto infos = VORN::List<Ref<GachaInfo>>::Empty();
  for (auto* gacha : catalog_.Listed()) {
    if (isNewcomer || gacha->id != GachaCatalog::TutorialGachaId) infos.push_back(catalog_.InfoOf(*gacha));
  }
  return infos;
}

Ref<GachaResultInfo> Gachas::Roll(int64_t userId, int64_t gachaId, int32_t times,
                                  const GachaResourceInfo& payment) {
  auto& gacha = catalog_.Find(gachaId);
  // Only 1 and 10 can pass, each where the gacha shows its button. Draw repeats none of the checks
  // made here, so whoever calls it directly has to decide whether the draw is allowed.
  bool isOffered =
      times == 1 ? gacha.displays1Button : times == GachaCatalog::TenDraw && gacha.displays10Button;
  if (!isOffered || gachaId == GachaCatalog::TutorialGachaId || catalog_.IsShared(gacha)) {
    throw Refusal(InvalidArgument, "この方法ではガチャを引けません。");
  }
  if (!catalog_.OpenTerm(gacha)) throw Refusal(FailedPrecondition, "このガチャの開催期間は終了しました。");
  auto info = catalog_.InfoOf(gacha);
  bool isPrice = std::ranges::any_of(info->Resources, [&](auto& one) {
    // The table holds the price of one draw: at a count of 5, ten draws must come with exactly 50.
    return one->Type == payment.Type && one->Id == payment.Id && one->Count * times == payment.Count;
  });
  auto kind = base::ParseEnum<RewardContentType>(payment.Type);
  if (!isPrice || !kind) throw Refusal(InvalidArgument, "ガチャの価格が正しくありません。");
  return database_.Change([&] {
    // The price is taken before the draw, and what Take returns goes back to the player as the
    // resource amount.
    int64_t left = purse_.Take(userId, {*kind, payment.Id, payment.Count});
    auto result = Draw(userId, gacha, times);
    result->ResourceAmount = left;
    return result;
  });
}

Ref<GachaResultInfo> Gachas::Draw(int64_t userId, const GachaCatalog::Row& gacha, int32_t times) {
  return database_.Change([&]() -> Ref<GachaResultInfo> {
    GachaResultInfo result{.Items = Grant(userId, catalog_.Draw(gacha, times))};
    AddCount(userId, gacha, times);
    deeds_.Report(userId, Deed::Draw, times);
    return result;
  });
}

VORN::List<Ref<GachaResultItem>> Gachas::Grant(int64_t userId, const std::vector<int64_t>& uniqueCardIds) {
  auto items = VORN::List<Ref<GachaResultItem>>::Empty();
  for (int64_t id : uniqueCardIds) {
    // Cards are given one by one, so the second copy of a card within one ten-draw already meets
    // the first as a duplicate.
    auto* card = MasterDataCollection::CharacterCardBaceByUniqueCard(id);
    // The quantity counts only for a duplicate.
    auto rewards = card ? possessions_.Give(userId, {{RewardContentType::CharacterCard, card->id,
                                                      Vorn::AwakeItemsForDuplicate(card->rarity)}})
                        : nullptr;
    // Covers both a card that isn't in the table and a gift that yielded nothing, and keeps
    // rewards[0] below valid.
    if (rewards.empty()) throw Refusal(FailedPrecondition, "このガチャは準備中です。");
    auto& received = *rewards[0]->ReceiveItem;
    // The second value is true when no card came back, as for a duplicate that turned into items.
    items.push_back(GachaResultItem{id, !received.CardInfo, received.CardInfo, received.ItemInfo});
  }
  return items;
}

Ref<GemConvertResultInfo> Gachas::ConvertGems(int64_t userId, int64_t amount) {
  if (amount < 1) throw Refusal(InvalidArgument, "変換する数が正しくありません。");
  return database_.Change([&]() -> Ref<GemConvertResultInfo> {
    purse_.Take(userId, {RewardContentType::Gem, 0, amount});
    possessions_.Give(userId, {{RewardContentType::GachaGem, 0, amount}});
    // Read after both movements, so the result holds the new amounts. The exchange is one for one.
    auto player = players_.Get(userId);
    return GemConvertResultInfo{player.Info->UserPropertyInfo->GachaGem, player.Gems};
  });
}

// Works on a copy and saves nothing. With 20 points, an ended count of 30 and a running one of 5,
// it returns 50 points and the count of 5. Reading again gives the same, because the stored
// standing still has the old count until a caller puts the new one.
auto Gachas::StandingOf(int64_t userId) const -> Standing {
  auto standing = standings_.Find(userId).value_or(Standing{});
  auto now = base::Clock::UtcNow();
  // The predicate also adds the points, which works because it is called once for each element. A
  // count that ends exactly now still stays.
  std::erase_if(standing.Ceilings, [&](auto& ceiling) {
    if (ceiling->EndsAt < now) standing.Points += ceiling->Count;
    return ceiling->EndsAt < now;
  });
  return standing;
}

void Gachas::AddCount(int64_t userId, const GachaCatalog::Row& gacha, int64_t draws) {
  database_.Change([&] {
    auto standing = StandingOf(userId);
    // A share gacha may be drawn after its term: those draws are points at once.
    auto term = catalog_.OpenTerm(gacha);
    auto ceiling = FindBy(standing.Ceilings, &Ceiling::GachaId, gacha.id);
    // The end is fixed when the first draw creates the entry; later draws only raise the count. If
    // the gacha runs again later, StandingOf has already removed the old entry, so a new one
    // starts with the new end.
    if (!ceiling) standing.Ceilings.push_back(ceiling = Ceiling{gacha.id, 0, term ? term->end : gacha.endAt});
    ceiling->Count += draws;
    standings_.Put(userId, standing);
  });
}

Ref<GachaExchangeInfo> Gachas::CeilingOf(int64_t userId, int64_t gachaId) const {
  auto standing = StandingOf(userId);
  // Find refuses an unknown gacha, while a known one without draws shows a count of 0.
  auto ceiling = FindBy(standing.Ceilings, &Ceiling::GachaId, catalog_.Find(gachaId).id);
  return GachaExchangeInfo{gachaId, ceiling ? ceiling->Count : 0, standing.Points,
                           catalog_.CeilingItemsOf(gachaId)};
}

Ref<GachaCountExchangeResultInfo> Gachas::ExchangeCount(int64_t userId, int64_t gachaId, int64_t uniqueCardId,
                                                        int64_t price) {
  auto offer = FindBy(catalog_.CeilingItemsOf(gachaId), &GachaExchangeItemInfo::Id, uniqueCardId);
  // The price that the player saw has to match the table's, so nobody pays a different one
  // unawares.
  if (!offer || offer->Price != price) throw Refusal(InvalidArgument, "この隊員とは交換できません。");
  return database_.Change([&]() -> Ref<GachaCountExchangeResultInfo> {
    auto standing = StandingOf(userId);
    auto ceiling = FindBy(standing.Ceilings, &Ceiling::GachaId, gachaId);
    // After the term there is no such count any more, since StandingOf has turned it into points.
    if (!ceiling || ceiling->Count < price) throw Refusal(FailedPrecondition, "マイレージが足りません。");
    // `ceiling` is the entry inside `standing`, so the Put below saves the lower count: 250 less a
    // price of 200 leaves 50.
    ceiling->Count -= price;
    standings_.Put(userId, standing);
    auto granted = Grant(userId, {uniqueCardId})[0];
    return GachaCountExchangeResultInfo{GachaRewardType::CharacterCard, uniqueCardId, ceiling->Count,
                                        granted->CardInfo, granted->ItemInfo};
  });
}

bool Gachas::CanExchangeCount(int64_t userId) const {
  // The standing is named in the loop's header so that it lives as long as the loop over its list.
  for (auto standing = StandingOf(userId); auto& ceiling : standing.Ceilings) {
    for (auto& item : catalog_.CeilingItemsOf(ceiling->GachaId)) {
      if (item->Price <= ceiling->Count) return true;
    }
  }
  return false;
}

Ref<GachaPointExchangeInfo> Gachas::PointsOf(int64_t userId) const {
  GachaPointExchangeInfo info{StandingOf(userId).Points,
                              VORN::List<Ref<GachaPointExchangeItemInfo>>::Empty()};
  for (auto& [id, points, goods] : catalog_.PointOffers()) {
    info.Rewards.push_back(
        GachaPointExchangeItemInfo{id, RewardInfo{goods.kind, goods.id, int32_t(goods.quantity)}, points});
  }
  return info;
}

Ref<GachaPointExchangeResultInfo> Gachas::ExchangePoints(int64_t userId, int64_t offerId) {
  // PointOffers returns a reference to the catalog's own list, so the iterator stays valid inside
  // the Change below.
  auto offer = std::ranges::find(catalog_.PointOffers(), offerId, &GachaCatalog::PointOffer::id);
  if (offer == catalog_.PointOffers().end()) throw Refusal(NotFound, "この品とは交換できません。");
  return database_.Change([&]() -> Ref<GachaPointExchangeResultInfo> {
    auto standing = StandingOf(userId);
    if (standing.Points < offer->points) throw Refusal(FailedPrecondition, "ガチャPtが足りません。");
    // Only skins are checked for ownership; other goods can be exchanged again as long as the
    // points last.
    if (offer->goods.kind == RewardContentType::Skin && possessions_.Get(userId).HasSkin(offer->goods.id)) {
      throw Refusal(AlreadyExists, "このスキンはすでに持っています。");
    }
    standing.Points -= offer->points;
    standings_.Put(userId, standing);
    auto rewards = possessions_.Give(userId, {offer->goods});
    if (rewards.empty()) throw Refusal(NotFound, "この品とは交換できません。");
    return GachaPointExchangeResultInfo{rewards[0], standing.Points};
  });
}

}
