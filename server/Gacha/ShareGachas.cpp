#include "server/Gacha/ShareGachas.h"

#include "base/Clock.h"
#include "server/Circles/Circles.h"
#include "server/Gacha/Gachas.h"
#include "server/Players/JapaneseTime.h"

namespace server {

using namespace VORN;

ShareGachas::ShareGachas(World& world)
    : database_(world.Get<Database>()), catalog_(world.Get<GachaCatalog>()), gachas_(world.Get<Gachas>()),
      circles_(world.Get<Circles>()), players_(world.Get<Players>()) {}

auto ShareGachas::Running(int64_t circleId) const -> Shares {
  auto shares = shares_.Find(circleId).value_or(Shares::Empty());
  std::erase_if(shares, [now = base::Clock::UtcNow()](auto& share) { return share->EndsAt <= now; });
  return shares;
}

void ShareGachas::Open(int64_t circleId, int64_t buyerId, int64_t gachaId) {
  database_.Change([&] {
    Share share{.Id = counters_.Find("share gacha").value_or(0) + 1,
                .GachaId = catalog_.Find(gachaId).id,
                .BuyerId = buyerId,
                .EndsAt = base::Clock::UtcNow() + Duration};
    counters_.Put("share gacha", share.Id);
    for (auto circle = circles_.Get(circleId); auto& member : circle.Members) {
      share.UserIds.push_back(member->UserId);
    }
    auto shares = Running(circleId);
    shares.push_back(share);
    shares_.Put(circleId, shares);
  });
}

List<Ref<ShareGachaInfo>> ShareGachas::Waiting(int64_t circleId, int64_t userId) const {
  auto infos = List<Ref<ShareGachaInfo>>::Empty();
  for (auto& share : Running(circleId)) {
    if (!std::ranges::count(share->UserIds, userId)) continue;
    infos.push_back(
        ShareGachaInfo{share->Id, share->GachaId, InJapan(share->EndsAt), players_.Get(share->BuyerId).Info});
  }
  return infos;
}

Ref<GachaResultInfo> ShareGachas::Roll(int64_t circleId, int64_t userId, int64_t shareGachaId) {
  return database_.Change([&] {
    circles_.GetAsMember(circleId, userId);
    auto shares = Running(circleId);
    auto share = FindBy(shares, &Share::Id, shareGachaId);
    if (!share) throw Refusal(NotFound, "このシェアガチャは終了しました。");
    if (!std::erase(share->UserIds, userId))
      throw Refusal(PermissionDenied, "このシェアガチャは引けません。");
    shares_.Put(circleId, shares);
    return gachas_.Draw(userId, catalog_.Find(share->GachaId), GachaCatalog::TenDraw);
  });
}

}
