// Which stories a player may read, and has read. A story is released while its own condition and that of its
// group hold, and for good once it has been paid for or read. One that costs items must be paid for.

#include "core/Master/MasterDataCollection.h"
#include "core/Shared/Services/ScenarioService.h"
#include "server/Players/Deeds.h"
#include "server/Possessions/Purse.h"
#include "server/World.h"

namespace server {

using namespace VORN;
using Vorn::MasterDataCollection;

namespace {

using ScenarioRow = ScenarioObzekt::Obzekt;

bool CostsItems(const ScenarioRow& story) { return story.conditionsType == "RequireItem"; }

// One player as the conditions see them.
struct Reader {
  int32_t rank;
  Owned owned;
  // The stories that were paid for or read.
  List<Ref<ScenarioInfo>> kept;

  template <class Row> bool Meets(const Row& row) const {
    auto& type = row.conditionsType;
    if (type == "Level") return rank >= row.conditionsValue;
    if (type == "GetSkin") return owned.HasSkin(row.conditionsValue);
    if (type == "RequireItem") return owned.QuantityOf(row.conditionsValue) >= row.conditionsOptionValue;
    if (type != "GetCharacter") return true;
    return std::ranges::any_of(owned.Cards, [&](auto& card) {
      auto* kind = MasterDataCollection::characterCardMaster.FindById(card->CharacterCardId);
      return kind && kind->characterId == row.conditionsValue;
    });
  }
  bool ReachesGroupOf(const ScenarioRow& story) const {
    auto* group = MasterDataCollection::scenarioGroupMaster.FindById(story.groupId);
    return group && Meets(*group);
  }
  Ref<ScenarioInfo> Kept(const ScenarioRow& story) const {
    return FindBy(kept, &ScenarioInfo::ScenarioId, story.id);
  }
  bool MayRead(const ScenarioRow& story) const {
    return Kept(story) || (!CostsItems(story) && ReachesGroupOf(story) && Meets(story));
  }
  bool HasRead(const ScenarioRow& story) const { return Kept(story) && Kept(story)->Isread; }
};

class Stories {
public:
  explicit Stories(World& world)
      : database_(world.Get<Database>()), players_(world.Get<Players>()),
        possessions_(world.Get<Possessions>()), purse_(world.Get<Purse>()), deeds_(world.Get<Deeds>()) {}

  List<Ref<ScenarioInfo>> Released(int64_t userId) const {
    auto reader = ReaderOf(userId);
    auto released = List<Ref<ScenarioInfo>>::Empty();
    for (auto& story : MasterDataCollection::scenarioMaster.All()) {
      if (reader.MayRead(story)) released.push_back(ScenarioInfo{story.id, reader.HasRead(story)});
    }
    return released;
  }

  Ref<ReleaseScenarioResultInfo> Release(int64_t userId, int64_t id, const Ref<ResourceInfo>& offer) {
    return database_.Change([&] {
      auto& story = Find(id);
      auto reader = ReaderOf(userId);
      if (reader.MayRead(story)) throw Refusal(AlreadyExists, "このシナリオは解放済みです。");
      if (!CostsItems(story) || !reader.ReachesGroupOf(story))
        throw Refusal(FailedPrecondition, "このシナリオはまだ解放できません。");
      int64_t item = story.conditionsValue, amount = story.conditionsOptionValue;
      if (!offer || offer->Id != item || offer->Amount != amount)
        throw Refusal(InvalidArgument, "解放に必要なアイテムが正しくありません。");
      if (amount > 0) purse_.Take(userId, {RewardContentType::Item, item, amount});
      reader.kept.push_back(ScenarioInfo{id, false});
      kept_.Put(userId, reader.kept);
      return ReleaseScenarioResultInfo{id, item, amount};
    });
  }

  void Read(int64_t userId, int64_t id) {
    database_.Change([&] {
      auto& story = Find(id);
      auto reader = ReaderOf(userId);
      if (!reader.MayRead(story)) throw Refusal(FailedPrecondition, "このシナリオは解放されていません。");
      if (reader.HasRead(story)) return;
      if (!reader.Kept(story)) reader.kept.push_back(ScenarioInfo{id});
      reader.Kept(story)->Isread = true;
      kept_.Put(userId, reader.kept);
      deeds_.Report(userId, Deed::ReadStory);
    });
  }

private:
  static const ScenarioRow& Find(int64_t id) {
    auto* story = MasterDataCollection::scenarioMaster.FindById(id);
    if (!story) throw Refusal(NotFound, "シナリオが見つかりません。");
    return *story;
  }
  Reader ReaderOf(int64_t userId) const {
    return {players_.Get(userId).Info->UserPropertyInfo->Rank, possessions_.Get(userId),
            kept_.Find(userId).value_or(List<Ref<ScenarioInfo>>())};
  }

  Database& database_;
  const Players& players_;
  const Possessions& possessions_;
  Purse& purse_;
  Deeds& deeds_;
  Shelf<int64_t, List<Ref<ScenarioInfo>>> kept_{database_, "stories"};
};

}

void RegisterStories(World& world) {
  auto& services = world.Get<Services>();
  auto& stories = world.Get<Stories>();
  services.On(IScenarioService::GetReleasedScenarioListAsync,
              [&](const Caller& caller) { return stories.Released(caller.userId); });
  services.On(IScenarioService::ReleaseScenarioAsync,
              [&](const Caller& caller, int64_t id, const Ref<ResourceInfo>& resource) {
                return stories.Release(caller.userId, id, resource);
              });
  services.On(IScenarioService::ReadScenario,
              [&](const Caller& caller, int64_t id) { stories.Read(caller.userId, id); });
}

}
