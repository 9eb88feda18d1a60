/*
 * Keeps the one list of table containers and builds two things from it: a loop over their types
 * and the declarations that stop each MasterTable from being compiled again in every source file
 * that includes this header. A new table has to be added to VORN_TABLES, or ForEachTable passes it
 * by.
 */
#pragma once

// All tables, for code that treats them alike.

#include "core/Master/Cards.h"
#include "core/Master/Gachas.h"
#include "core/Master/Grids.h"
#include "core/Master/Growth.h"
#include "core/Master/Items.h"
#include "core/Master/Quests.h"
#include "core/Master/Rewards.h"
#include "core/Master/Seasons.h"
#include "core/Master/Skills.h"
#include "core/Master/Stages.h"
#include "core/Master/Stories.h"
#include "core/Master/Waves.h"

// The 54 containers, by name.
#define VORN_TABLES                                                                                          \
  ActiveSkillObzekt, AwakeObzekt, BattleObzekt, BattleGroupObzekt, BattleRewardObzekt,                       \
      BeginnerLoginBonusObzekt, CharacterObzekt, CharacterCardObzekt, ChestItemObzekt,                       \
      ChestLineupItemObzekt, CombatZoneObzekt, ContributionRewardObzekt, EnemyObzekt, EnemySquadObzekt,      \
      EventLoginBonusObzekt, EvolutionRecipesObzekt, FixedBossObzekt, FormationEffectObzekt, GachaObzekt,    \
      GachaExchangeItemObzekt, GachaPartLineupObzekt, GachaPartLineupItemObzekt, HelpObzekt, HonorObzekt,    \
      ItemObzekt, LevelTableObzekt, LoginBonusObzekt, LoginBonusRewardObzekt, MissionObzekt,                 \
      MissionGroupObzekt, ObstacleCourseObzekt, OperationObzekt, OperationSetObzekt, PassiveSkillObzekt,     \
      PlatformProductObzekt, QuestObzekt, QuestGroupObzekt, RangeDataObzekt, ScenarioObzekt,                 \
      ScenarioGroupObzekt, SeasonObzekt, SeasonRewardObzekt, SkillEffectObzekt, SkillLevelUpRecipesObzekt,   \
      SkinObzekt, SpecialLoginBonusObzekt, StageObzekt, TacticsCardObzekt, TrackObzekt, TriggerDataObzekt,   \
      UnitObzekt, UserExpTableObzekt, WaveObzekt, WaveGroupObzekt

namespace Vorn {

// Calls visit.template operator()<Container>() for each container.
template <class Visitor> void ForEachTable(Visitor&& visit) {
  // The fold over the comma operator calls the visitor once for each container, in the order of
  // the list. Only types are handed over, no objects, and it is the same visitor each time, so it
  // can gather state across the tables.
  auto visitAll = [&]<class... Containers>() { (visit.template operator()<Containers>(), ...); };
  visitAll.template operator()<VORN_TABLES>();
}

// The tables' code is made once, in Tables.cpp: whoever asks for a row would else compile all 54 of them.
#define VORN_OUTSIDE_TABLE(Container) extern template class MasterTable<Container>;
// Each extern declaration relies on a matching explicit instantiation elsewhere; without it, the
// linker would miss the table's non-inline members.
VORN_EACH(VORN_OUTSIDE_TABLE, VORN_TABLES)
#undef VORN_OUTSIDE_TABLE

}
