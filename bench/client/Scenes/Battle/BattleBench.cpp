// A full field: three members with 24 units against 60 enemies that don't die, with their effects running.
//
//   p99_ms, longest_ms   what the main thread computes in a frame, with drawing left out
//   paint_ms             what putting a picture together adds to that
//   draw_calls           the most of any picture
//   grown_mb             how much more memory is in use after twenty battles than after the second

#include <benchmark/benchmark.h>
#include <malloc.h>

#include "bench/client/ThreadTime.h"
#include "tests/client/Scenes/Battle/BattleScreen.h"

namespace Battle {
namespace {

constexpr int64_t GardenBattle = 3001;
constexpr int DeckRow = 4, Enemies = 60;
constexpr int32_t Endless = 100'000'000;

double MegabytesInUse() {
  auto heap = mallinfo2();
  return double(heap.uordblks + heap.hblkhd) / (1 << 20);
}

struct FullField : BattleScreen {
  // Every member has four different fighters for each row.
  static VORN::Ref<VORN::BattleData> FullRoom() {
    auto start = FillRoom(GardenBattle);
    std::map<Zone::SectionType, std::vector<VORN::UserCardInfo>> rows;
    std::set<int64_t> characters;
    for (auto& card : Vorn::MasterDataCollection::characterCardMaster.All()) {
      if (!characters.insert(card.characterId).second) continue;
      rows[Unit::Read(card.id, nullptr)->SectionType].push_back(
          {.Id = card.id, .CharacterCardId = card.id, .CharacterId = card.characterId, .Level = 20});
    }
    for (std::size_t next = 0; auto& [id, member] : Vorn::BattleHubHandlerConverter::RoomMembers()) {
      member->UserCharacterCardInfo.clear();
      for (int i = 0; i < DeckRow; ++i, ++next) {
        for (auto& [section, cards] : rows)
          member->UserCharacterCardInfo.push_back(cards[next % cards.size()]);
      }
    }
    return start;
  }

  void Fill() {
    Begin(FullRoom());
    Model().MaxLife = 999;
    Model().CurrentWave->TimeLimit = 0;
    for (auto& piece : Model().AllPieces) {
      if (piece->PieceType == Piece::Type::Enemy) piece->Hp = piece->MaxHp = Endless;
    }
    // Never beaten, since it never comes.
    Model().CurrentWave->enemySquads.back()->tickCount = -Endless;
    auto& zones = Model().CombatZone->Zones();
    for (Unit* unit : Model().Units) {
      auto zone = std::ranges::find_if(zones, [&](auto& one) { return BattleData::IsFreeFor(one, *unit); });
      SummonAt(*unit, {zone->X, zone->Y});
      unit->Hp = unit->MaxHp = Endless;
    }
  }

  // The first enemy of each of the wave's squads in turn.
  static int32_t KindOf(std::size_t number) {
    using Tables = Vorn::MasterDataCollection;
    auto squads = Tables::FindWave(Model().CurrentWave->Id)->Squads();
    auto [squadId, wait] = squads[number % Model().CurrentWave->enemySquads.size()];
    auto [enemyId, enemyWait] = Tables::FindEnemySquad(squadId)->Members()[0];
    return enemyId;
  }

  // Two frames; `watch` is called after each.
  static void Tick(const auto& watch) {
    for (int frame = 0; frame < 2; ++frame) {
      double began = Vorn::ThreadMilliseconds();
      if (frame == 0) {
        auto count = std::ranges::count(Model().ActivePiece, Piece::Type::Enemy, &Piece::PieceType);
        if (count < Enemies) {
          Enemy& enemy = Enter(KindOf(std::size_t(count)), std::size_t(count));
          enemy.Hp = enemy.MaxHp = Endless;
        }
        Model().TickStep();
      }
      engine::Loop::RunFrame();
      watch(Vorn::ThreadMilliseconds() - began);
    }
  }
};

void Frames(benchmark::State& state) {
  constexpr int TicksToGather = 150, TicksToWatch = 450, FramesBetweenPictures = 60;
  Vorn::BenchSession<FullField> field;
  field.Fill();
  for (int tick = 0; tick < TicksToGather; ++tick) field.Tick([](double) {});
  std::vector<double> frames;
  double paint = 0, calls = 0;
  for (auto _ : state) {
    for (int tick = 0; tick < TicksToWatch; ++tick) {
      field.Tick([&](double computed) {
        frames.push_back(computed);
        if (frames.size() % FramesBetweenPictures) return;
        double began = Vorn::ThreadMilliseconds();
        engine::Stage::Paint(true);
        paint += Vorn::ThreadMilliseconds() - began;
        engine::Stage::Shoot();
        calls = std::max<double>(calls, engine::Stage::Calls());
      });
    }
  }
  field.Shoot("battle-full");
  std::ranges::sort(frames);
  state.counters["median_ms"] = frames[frames.size() / 2];
  state.counters["p99_ms"] = frames[frames.size() * 99 / 100];
  state.counters["longest_ms"] = frames.back();
  state.counters["paint_ms"] = paint / double(frames.size() / FramesBetweenPictures);
  state.counters["draw_calls"] = calls;
}
BENCHMARK(Frames)->Iterations(1)->Unit(benchmark::kSecond);

void TwentyBattles(benchmark::State& state) {
  constexpr int Battles = 20, Ticks = 90;
  Vorn::BenchSession<FullField> field;
  double afterSecond = 0;
  for (auto _ : state) {
    for (int battle = 1; battle <= Battles; ++battle) {
      field.Fill();
      for (int tick = 0; tick < Ticks; ++tick) field.Tick([](double) {});
      if (battle == 2) afterSecond = MegabytesInUse();
    }
  }
  state.counters["in_use_mb"] = afterSecond;
  state.counters["grown_mb"] = MegabytesInUse() - afterSecond;
}
BENCHMARK(TwentyBattles)->Iterations(1)->Unit(benchmark::kSecond);

}
}
