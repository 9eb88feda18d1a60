/*
 * Keeps a box of waiting and received presents for each player. BoxOf loads it without the expired
 * ones, and whatever changes the box stores it again inside a database change. Receive and
 * ReceiveAll both end in Take, which moves presents into the history and gives their contents.
 * Presents that IsKnown denies are hidden and can't be received, yet stay in the box until they
 * expire.
 */
#include "server/Boxes/Presents.h"

#include "base/Clock.h"
#include "core/Master/MasterDataCollection.h"
#include "server/Players/JapaneseTime.h"

namespace server {

using namespace VORN;
using base::Clock;

namespace {

// Casts by number, as Send does the other way, so both enums must give a kind the same number.
Gift GiftOf(const PresentInfo& present) {
  return {RewardContentType(present.ContentType), present.ItemId, present.ItemNum};
}

base::DateTimeOffset LimitFromNow() {
  return InJapan(Clock::UtcNow() + base::TimeSpan::FromDays(Presents::KeptDays));
}

Text NameOf(const Gift& gift) {
  using Tables = Vorn::MasterDataCollection;
  auto nameOf = [&](auto& table) -> Text {
    auto* row = table.FindById(gift.id);
    return row ? row->name : "";
  };
  switch (gift.kind) {
  case RewardContentType::Item: return nameOf(Tables::itemMaster);
  case RewardContentType::Skin: return nameOf(Tables::skinMaster);
  case RewardContentType::CharacterCard: return nameOf(Tables::characterCardMaster);
  case RewardContentType::TacticsCard: return nameOf(Tables::tacticsCardMaster);
  case RewardContentType::Gem: return "煌貨";
  case RewardContentType::Gold: return "コイン";
  case RewardContentType::GachaGem: return "蒼環石";
  default: throw std::invalid_argument("The present box can't hold " + base::EnumText(gift.kind));
  }
}

}

void Presents::Send(int64_t userId, const Gift& gift, const Text& condition) {
  // NameOf throws for a kind it can't name, before the box is touched.
  PresentInfo present{.Name = NameOf(gift),
                      .Condition = condition,
                      .ItemId = gift.id,
                      .ItemNum = int32_t(gift.quantity),
                      .TimeLimit = LimitFromNow(),
                      .ContentType = PresentContentType(gift.kind)};
  database_.Change([&] {
    auto box = BoxOf(userId);
    // Counts on from the last id, so that no later present takes the id of one already received.
    present.Id = ++box.LastId;
    box.Waiting.insert(box.Waiting.begin(), present);
    boxes_.Put(userId, box);
  });
}

void Presents::BeginDays(int64_t userId) {
  // Stores the full term that BoxOf grants to a Tutee, so it has to run while the user still is
  // one. Were the tutorial to end on day 40 without this, a present stored on day 0 would count as
  // expired.
  database_.Change([&] { boxes_.Put(userId, BoxOf(userId)); });
}

Presents::Rewards Presents::Receive(int64_t userId, int64_t presentId) {
  return database_.Change([&] {
    auto box = BoxOf(userId);
    auto present = FindBy(Known(box.Waiting), &PresentInfo::Id, presentId);
    if (!present) throw Refusal(NotFound, "このプレゼントは受け取り済みか、期限が切れています。");
    return Take(userId, box, {present});
  });
}

Presents::Rewards Presents::ReceiveAll(int64_t userId) {
  return database_.Change([&] {
    auto box = BoxOf(userId);
    return Take(userId, box, Known(box.Waiting));
  });
}

Presents::Rewards Presents::Take(int64_t userId, Box box, const Infos& presents) {
  std::vector<Gift> gifts;
  for (auto& present : presents) {
    gifts.push_back(GiftOf(*present));
    std::erase(box.Waiting, present);
    // In the history this field holds the time of receipt.
    present->TimeLimit = InJapan(Clock::UtcNow());
  }
  box.Received.insert(box.Received.begin(), presents.begin(), presents.end());
  // Cuts off the oldest: 95 entries and 10 new ones make 105, of which the last 5 go.
  box.Received.resize(std::min(box.Received.size(), PageSize));
  boxes_.Put(userId, box);
  return PresentRewardInfo{possessions_.Give(userId, gifts), List<int64_t>::Empty()};
}

Presents::Box Presents::BoxOf(int64_t userId) const {
  auto box = boxes_.Find(userId).value_or(Box{});
  if (players_.Get(userId).Info->UserKind == UserKind::Tutee) {
    for (auto& present : box.Waiting) present->TimeLimit = LimitFromNow();
  }
  std::erase_if(box.Waiting,
                [now = Clock::UtcNow()](auto& present) { return present->TimeLimit.ToUtc() < now; });
  return box;
}

Presents::Infos Presents::Known(Infos presents) {
  std::erase_if(presents, [](auto& present) { return !IsKnown(GiftOf(*present)); });
  return presents;
}

Presents::Infos Presents::Page(const Infos& all, int32_t page) {
  if (page < 0) throw Refusal(InvalidArgument, "ページが正しくありません。");
  // Past the end both bounds meet there: of 130 entries, page 1 has 30 and page 2 none.
  size_t first = std::min(size_t(page) * PageSize, all.size());
  return {all.begin() + ptrdiff_t(first), all.begin() + ptrdiff_t(std::min(first + PageSize, all.size()))};
}

}
