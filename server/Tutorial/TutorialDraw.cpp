#include "server/Tutorial/TutorialDraw.h"

#include "core/Master/MasterDataCollection.h"

namespace server {

using namespace VORN;

TutorialDraw::TutorialDraw(World& world)
    : database_(world.Get<Database>()), catalog_(world.Get<GachaCatalog>()), gachas_(world.Get<Gachas>()),
      players_(world.Get<Players>()), possessions_(world.Get<Possessions>()) {}

void TutorialDraw::CheckDue(int64_t userId) const {
  if (players_.Get(userId).Info->UserPropertyInfo->TutorialProgress == Due) return;
  throw Refusal(FailedPrecondition, "はじめての人員募集は、いまは行えません。");
}

List<Ref<TutorialGachaResultInfo>> TutorialDraw::Roll(int64_t userId) {
  return database_.Change([&] {
    CheckDue(userId);
    std::set<int64_t> known;
    for (auto owned = possessions_.Get(userId); auto& card : owned.Cards) {
      auto* row = Vorn::MasterDataCollection::characterCardMaster.FindById(card->CharacterCardId);
      if (row) known.insert(row->uniqueCardId);
    }
    auto ids = catalog_.Draw(catalog_.Find(GachaCatalog::TutorialGachaId), GachaCatalog::TenDraw);
    drawn_.Put(userId, ids);
    auto result = List<Ref<TutorialGachaResultInfo>>::Empty();
    for (int64_t id : ids) result.push_back(TutorialGachaResultInfo{id, !known.insert(id).second});
    return result;
  });
}

Ref<TutorialGachaConfirmResultInfo> TutorialDraw::Confirm(int64_t userId, int32_t progress) {
  return database_.Change([&]() -> Ref<TutorialGachaConfirmResultInfo> {
    CheckDue(userId);
    auto ids = drawn_.Find(userId);
    if (!ids || progress != Confirmed) throw Refusal(FailedPrecondition, "確定できる募集結果がありません。");
    TutorialGachaConfirmResultInfo result;
    for (auto& item : gachas_.Grant(userId, *ids)) {
      item->IsExchanged ? result.Items.push_back(item->ItemInfo) : result.Cards.push_back(item->CardInfo);
    }
    drawn_.Remove(userId);
    players_.Change(userId,
                    [](Player& player) { player.Info->UserPropertyInfo->TutorialProgress = Confirmed; });
    return result;
  });
}

void RegisterTutorialDraw(World& world) {
  auto& services = world.Get<Services>();
  auto& draw = world.Get<TutorialDraw>();
  services.On(ITutorialService::RollGachaAsync,
              [&](const Caller& caller) { return draw.Roll(caller.userId); });
  services.On(ITutorialService::ConfirmGachaAsync,
              [&](const Caller& caller, int32_t progress) { return draw.Confirm(caller.userId, progress); });
}

}
