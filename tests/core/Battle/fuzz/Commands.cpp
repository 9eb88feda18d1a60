// Other members may send anything, and tables may hold any number: a battle goes on all the same.

#include <cstring>

#include "core/Battle/BattleData.h"
#include "core/Battle/Lockstep/CommandRelay.h"
#include "core/Battle/Lockstep/StateHash.h"
#include "tests/core/Battle/TestWorld.h"

using namespace Battle;

namespace {

// Cuts the fuzzer's bytes into numbers, front to back, without owning them; they must outlive this
// object.
class Input {
public:
  Input(const uint8_t* data, size_t size) : data_(data), size_(size) {}
  // Never reads past the end: bytes that are missing stay zero. With one byte 05 left, an int32_t
  // becomes 5 on a little-endian machine, and each later call gives 0. Callers can thus finish a
  // command without checking. Copying also spares the bytes any need for alignment. T must be a
  // plain type that may be filled byte by byte.
  template <class T> T Take() {
    T value{};
    size_t count = std::min(sizeof value, size_);
    std::memcpy(&value, data_, count);
    data_ += count, size_ -= count;
    return value;
  }
  bool IsEmpty() const { return size_ == 0; }

private:
  const uint8_t* data_;
  size_t size_;
};

void FillTables() {
  TestWorld world;
  // Brings the first wave almost at once, as an input runs for few ticks.
  world.waves[0].waitTime1 = 1;
  world.operations[0].waveGroup2 = 2;
  // Both cards share one skill for use and for destruction, and one passive, so whatever is
  // summoned can set off effects.
  for (auto& card : world.cards) card.activeSkillId = card.destructSkillId = 1, card.passiveSkill1Id = 1;
  world.skills = {{.id = 1,
                   .rangeDataId1 = 5,
                   .skillEffectId1 = 1,
                   .rangeDataId2 = 3,
                   .skillEffectId2 = 3,
                   .rangeDataId3 = 4,
                   .skillEffectId3 = 18,
                   .maxLevel = 1}};
  world.passives = {{.id = 1,
                     .triggerId = 1,
                     .rangeDataId1 = 4,
                     .skillEffectId1 = 12,
                     .rangeDataId2 = 3,
                     .skillEffectId2 = 24,
                     .skillEffectId3 = -1,
                     .maxLevel = 1}};
  // Passives hang on damage, so skills and fights set off further skills.
  world.triggers = {{.id = 1, .type = "Damaged"}};
  world.Fill();
}

VORN::Ref<VORN::BattleCommandBase> TakeCommand(Input& input) {
  // One signed byte gives -128 to 127: often a real place or id, often one just outside.
  auto number = [&] { return int32_t(input.Take<int8_t>()); };
  // Six kinds for eight remainders: 5 summons with full 32-bit numbers, 6 and 7 with small ones
  // that hit existing cards more often.
  switch (input.Take<uint8_t>() % 8) {
  case 0: return VORN::CommandRetreat(number());
  case 1: return VORN::CommandHaraKiri(number());
  case 2: return VORN::CommandUseUnitSkill(number());
  case 3: return VORN::CommandJoinSkillCombination(number(), number());
  case 4: return VORN::CommandSummonTactical(number(), number(), number());
  case 5:
    return VORN::CommandSummonUnit(input.Take<int32_t>(), input.Take<int32_t>(), input.Take<int32_t>(),
                                   number());
  default: return VORN::CommandSummonUnit(number(), number(), number(), number());
  }
}

}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  // The tables are filled once per process, as they are the same for each input; the battle is
  // built anew each time.
  static bool isFilled = (FillTables(), true);
  (void)isFilled;
  BattleStart start{.OperationId = 1, .RoomId = "a", .SelfId = 1};
  start.data.WaveInfoList = {VORN::WaveInfo{.WaveId = 1}, VORN::WaveInfo{.WaveId = 2}};
  for (int64_t id : {1, 2}) {
    VORN::RoomMember member;
    member.UserCharacterCardInfo = {VORN::UserCardInfo{.CharacterCardId = id, .Level = 1}};
    start.RoomMembers[id] = member;
  }
  auto made = BattleData::Make(start);
  // The start does not depend on the input, so a battle that cannot be made is an error in the
  // setup and must stop the run.
  if (!made) __builtin_trap();

  Input input(data, size);
  auto& battle = *made;
  // Any bit pattern goes: negative or huge values, and for the speed infinity or NaN too.
  for (auto& piece : battle.AllPieces) {
    piece->MaxHp = input.Take<int32_t>();
    piece->Atk = input.Take<int32_t>();
    piece->Def = input.Take<int32_t>();
    piece->SetMoveSpead(input.Take<float>());
  }
  // Ends for every input, because TakeCommand uses up at least one byte per round.
  while (!input.IsEmpty()) {
    auto command = TakeCommand(input);
    // Gives 0, 1 or 2, and 0 is no member of the room.
    command->UserId = input.Take<uint8_t>() % 3;
    command->SequenceNo = input.Take<int8_t>();
    // Dates the command zero to three ticks ahead: with 30 ticks done and a 3 taken, 33 / 15 is
    // 2.2 seconds.
    command->Time =
        base::DateTime((battle.ProcessedTickCount + input.Take<uint8_t>() % 4) * base::TicksPerSecond / 15);
    CommandRelay::ReceiveBattleCommand(&battle, command);
    for (int ticks = input.Take<uint8_t>() % 64; ticks > 0; --ticks) battle.TickStep();
    // The value is not compared; the call makes the hash walk through whatever state the commands
    // have left.
    StateHash(battle);
    battle.表示更新が必要な方々.使い終わった();
  }
  return 0;
}
