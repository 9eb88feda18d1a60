#include "tools/battle/Content.h"

#include <algorithm>
#include <random>
#include <set>
#include <stdexcept>

#include "base/Clock.h"
#include "core/Master/MasterDataCollection.h"
#include "tools/pack/World.h"

namespace battle {

using Data = Vorn::MasterDataCollection;

void Content::Load(const std::filesystem::path& tables) {
  pack::Problems problems;
  auto world = pack::World::Read(tables, base::Clock::UtcNow(), problems);
  if (!problems.empty()) throw std::runtime_error(problems.front().Text());
  auto fill = [&](auto&... masters) {
    auto one = [&](auto& master) {
      auto blob = world.Of(master.Name.substr(0, master.Name.rfind("Obzekt"))).rows->Blob();
      master.InitializeFromBeit(base::List<uint8_t>(blob.begin(), blob.end()));
    };
    (one(masters), ...);
  };
  fill(Data::activeSkillMaster, Data::awakeMaster, Data::characterCardMaster, Data::combatZoneMaster,
       Data::enemyMaster, Data::enemySquadMaster, Data::fixedBossMaster, Data::operationMaster,
       Data::passiveSkillMaster, Data::rangeDataMaster, Data::skillEffectMaster, Data::skinMaster,
       Data::tacticsCardMaster, Data::trackMaster, Data::triggerDataMaster, Data::waveMaster,
       Data::waveGroupMaster);
}

Script Content::Draw(int64_t operation, int64_t difficulty, int members, int32_t level, uint32_t seed) {
  auto course = Operation::Read(operation);
  if (!course) throw std::runtime_error("there is no such operation");
  Script script{.operation = operation};
  script.start.data.Difficulty = difficulty;
  script.start.RoomId = std::to_string(seed);
  BattleRandom random{int32_t(seed)};
  for (auto& group : course->waveGroups) {
    script.start.data.WaveInfoList.push_back(VORN::WaveInfo{.WaveId = group.GachaWaveId(random)});
  }

  std::vector<const CharacterCardObzekt::Obzekt*> cards;
  for (auto& card : Data::characterCardMaster.All()) cards.push_back(&card);
  std::mt19937 shuffle(seed);
  for (int member = 1; member <= members; ++member) {
    std::ranges::shuffle(cards, shuffle);
    std::vector<std::pair<int64_t, int32_t>> deck;
    for (std::string_view section : {"A", "B"}) {
      std::set<int64_t> characters;
      for (auto* card : cards) {
        if (characters.size() == 4) break;
        if (card->sectionType != section || !characters.insert(card->characterId).second) continue;
        deck.emplace_back(card->id, std::clamp(level, card->minLevel, card->maxLevel));
      }
    }
    script.AddMember(member, deck);
  }
  return script;
}

}
