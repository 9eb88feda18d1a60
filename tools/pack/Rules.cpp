/*
 * Holds what the columns of the tables may contain, as one list of rules, and finds the table that
 * a content type points to. The last text of a rule is read according to its kind: a target table,
 * a list of words, a limit, or the column that holds the type. RowReader goes through the same
 * rules to turn keys into ids and to recognize boards, so changing a rule can change what is
 * stored, not just what is accepted. A '#' stands for the number within a series, and the type and
 * id of one content share that number.
 */
#include "tools/pack/Rules.h"

namespace pack {

namespace {

// Shared by the roles of CharacterCard, Enemy and Unit, so a word added here counts for all three.
// Words are divided by '|' without spaces around it, and are written exactly as the tables hold
// them, since text that is no key is stored unchanged.
constexpr std::string_view Classes = "Fighter|Attacker|Guardian|FullForce|Sniper|OverForce";
// For the moveType of both Enemy and TacticsCard. The pickType of RangeData has its own words for
// walking and flying enemies and doesn't follow this list.
constexpr std::string_view Moves = "Walk|Fly";
// "Ax/hammer" is a single word, as only '|' divides. CharacterCard and Unit use the list with
// Rule::OneOf, Skin with Rule::Word, so a new weapon is entered once for all of them.
constexpr std::string_view Weapons =
    "Katana|Sword|Rapier|LargeSword|Ax/hammer|Scythe|Gun|Bow|Book|Gatling|Wand|Odachi";
// Types of content that can be given or sold. Item, Skin, CharacterCard, TacticsCard and
// ShareGacha point to rows, so their id may be written as a key. Gem, Gold, GachaGem and VIP have
// no target in ContentTarget, so their id has to be a number. A new type that points to rows needs
// a line there as well. What a Gacha takes as payment is a shorter list of its own, written in its
// rule.
constexpr std::string_view Contents = "Item|Skin|CharacterCard|TacticsCard|Gem|Gold|GachaGem|VIP|ShareGacha";
// Used for the group kind in Mission and for the kind in MissionGroup, which keeps the spelling
// equal in both. The list doesn't say that a mission and its group must have the same kind.
constexpr std::string_view MissionKinds = "Daily|Monthly|Beginner|Event|Season";
// What players do (server/Players/Deeds.h), and what they have done of it.
constexpr std::string_view Deeds = "Login|Draw|EnhanceCard|EnhanceSkill|EvolveCard|AwakeCard|ChangeSkin|"
                                   "SaveDeck|Buy|OpenChest|RecoverStamina|"
                                   "JoinCircle|FightBattle|WinBattle|DefeatBoss|SendChat|SendStamp|SendGift|"
                                   "MakeFriend|Like|ReadStory|MissionClear";
// The conditions of Scenario and ScenarioGroup. Each word also has an answer in ContentTarget,
// because conditionsValue is read by it. A word added only here would leave keys in
// conditionsValue without a table to look in.
constexpr std::string_view Conditions = "Level|GetCharacter|RequireItem|GetSkin";

// clang-format off
constexpr Rule All[] = {
    {"ActiveSkill", "name", Rule::Fits, "13"},
    {"ActiveSkill", "description", Rule::Fits, "56"},
    {"ActiveSkill", "rangeDataId#", Rule::May, "RangeData"},
    {"ActiveSkill", "skillEffectId#", Rule::MayFromZero, "SkillEffect"},
    {"ActiveSkill", "levelUpRecipeGroupId", Rule::Needs, "SkillLevelUpRecipes.groupId"},
    {"ActiveSkill", "maxLevel", Rule::AtLeast, "1"},

    {"Battle", "operationId", Rule::Needs, "Operation"},
    {"Battle", "difficultyType", Rule::OneOf, "Easy|Normal|Hard|Vulcrest"},
    {"Battle", "bossId", Rule::May, "Enemy"},
    {"Battle", "winRewardGroupId", Rule::Needs, "BattleReward.groupId"},
    {"Battle", "drawRewardGroupId", Rule::May, "BattleReward.groupId"},
    {"BattleGroup", "battle#Id", Rule::May, "Battle"},
    {"BattleReward", "contentType", Rule::OneOf, Contents},
    {"BattleReward", "contentId", Rule::Content, "contentType"},

    {"BeginnerLoginBonus", "rewardGroupId", Rule::Needs, "LoginBonusReward.rewardGroupId"},
    {"EventLoginBonus", "rewardGroupId", Rule::Needs, "LoginBonusReward.rewardGroupId"},
    {"SpecialLoginBonus", "rewardGroupId", Rule::Needs, "LoginBonusReward.rewardGroupId"},
    {"LoginBonus", "rewardGroupId", Rule::Needs, "LoginBonusReward.rewardGroupId"},
    {"LoginBonus", "characterId", Rule::Needs, "Character"},
    {"LoginBonusReward", "dayCount", Rule::AtLeast, "1"},
    {"LoginBonusReward", "content#Type", Rule::Word, Contents},
    {"LoginBonusReward", "content#Id", Rule::Content, "content#Type"},

    {"CharacterCard", "name", Rule::Fits, "6.5"},
    {"CharacterCard", "characterId", Rule::Needs, "Character"},
    {"CharacterCard", "rarity", Rule::OneOf, "1|2|3|4|5"},
    {"CharacterCard", "aliment", Rule::OneOf, "1|2|3|4"},
    {"CharacterCard", "role", Rule::OneOf, Classes},
    {"CharacterCard", "sectionType", Rule::OneOf, "A|B"},
    {"CharacterCard", "weaponType", Rule::OneOf, Weapons},
    {"CharacterCard", "awakeId", Rule::Needs, "Awake"},
    {"CharacterCard", "minLevel", Rule::AtLeast, "1"},
    {"CharacterCard", "growthKind", Rule::OneOf, "1|2|3"},
    {"CharacterCard", "levelTableGroupId", Rule::Needs, "LevelTable.groupId"},
    {"CharacterCard", "attackCoolTick", Rule::AtLeast, "1"},
    {"CharacterCard", "attackRangeDataId", Rule::Needs, "RangeData"},
    {"CharacterCard", "blockRangeDataId", Rule::Needs, "RangeData"},
    {"CharacterCard", "modelName", Rule::Needs, "Skin"},
    {"CharacterCard", "defaultSkin#Id", Rule::May, "Skin"},
    {"CharacterCard", "leftHandWeaponId", Rule::May, "Skin"},
    {"CharacterCard", "rightHandWeaponId", Rule::May, "Skin"},
    {"CharacterCard", "activeSkillId", Rule::Needs, "ActiveSkill"},
    {"CharacterCard", "destructSkillId", Rule::Needs, "ActiveSkill"},
    {"CharacterCard", "passiveSkill#Id", Rule::May, "PassiveSkill"},
    {"CharacterCard", "awakeItemId", Rule::Needs, "Item"},
    {"CharacterCard", "iconId", Rule::Needs, "Item"},
    {"CharacterCard", "formationEffectId", Rule::May, "FormationEffect"},

    {"ChestItem", "lineupGroupId", Rule::Needs, "ChestLineupItem.groupId"},
    {"ChestLineupItem", "contentType", Rule::OneOf, Contents},
    {"ChestLineupItem", "contentId", Rule::Content, "contentType"},
    {"ChestLineupItem", "weight", Rule::AtLeast, "1"},
    {"CombatZone", "zone", Rule::Board, ""},
    {"CombatZone", "placementData", Rule::Board, ""},
    {"ContributionReward", "contentType", Rule::OneOf, Contents},
    {"ContributionReward", "contentId", Rule::Content, "contentType"},

    {"Enemy", "name", Rule::Fits, "20"},
    {"Enemy", "scale", Rule::AtLeast, "1"},
    {"Enemy", "moveType", Rule::OneOf, Moves},
    {"Enemy", "role", Rule::Word, Classes},
    {"Enemy", "maxHp", Rule::AtLeast, "1"},
    {"Enemy", "attackCoolTick", Rule::AtLeast, "1"},
    {"Enemy", "attackRangeDataId", Rule::Needs, "RangeData"},
    {"Enemy", "passiveSkill#Id", Rule::May, "PassiveSkill"},
    {"EnemySquad", "trackId", Rule::Needs, "Track"},
    {"EnemySquad", "enemyId#", Rule::May, "Enemy"},
    {"EvolutionRecipes", "characterCardId", Rule::Needs, "CharacterCard"},
    {"EvolutionRecipes", "resource#Id", Rule::May, "Item"},
    {"FixedBoss", "enemyId", Rule::Needs, "Enemy"},
    {"FixedBoss", "zoneData", Rule::Board, ""},

    {"Gacha", "payResource#Type", Rule::Word, "Item|Gem|Gold|GachaGem"},
    {"Gacha", "payResource#Id", Rule::Content, "payResource#Type"},
    {"Gacha", "gachaPartLineup#Id", Rule::May, "GachaPartLineup"},
    {"GachaExchangeItem", "gachaId", Rule::Needs, "Gacha"},
    {"GachaExchangeItem", "contentType", Rule::OneOf, Contents},
    {"GachaExchangeItem", "contentId", Rule::Content, "contentType"},
    {"GachaPartLineup", "gachaLineupItemGroupId", Rule::Needs, "GachaPartLineupItem.groupId"},
    {"GachaPartLineupItem", "contentType", Rule::OneOf, Contents},
    {"GachaPartLineupItem", "contentId", Rule::Content, "contentType"},
    {"GachaPartLineupItem", "weight", Rule::AtLeast, "1"},

    {"Honor", "name", Rule::Fits, "7"},

    {"Item", "subCategory", Rule::OneOf,
     "playericon|iconframe|circleicon|stamp|Enhancement|Evolutionskill|AwakenItem|ticket|Event|flagment|release key|"
     "stamina|chest"},
    {"Item", "rarity", Rule::OneOf, "1|2|3|4|5"},

    {"Mission", "groupId", Rule::Needs, "MissionGroup"},
    {"Mission", "text", Rule::Fits, "24"},
    {"Mission", "condition", Rule::OneOf, Deeds},
    {"Mission", "conditionGroupKind", Rule::Word, MissionKinds},
    {"Mission", "conditionValue", Rule::AtLeast, "1"},
    {"Mission", "contentType", Rule::OneOf, Contents},
    {"Mission", "contentId", Rule::Content, "contentType"},
    {"Mission", "contentQuantity", Rule::AtLeast, "1"},
    {"Mission", "honorId", Rule::May, "Honor"},
    {"MissionGroup", "missionGroupKind", Rule::OneOf, MissionKinds},

    {"Operation", "waveGroup#", Rule::May, "WaveGroup"},
    {"Operation", "MaxLife", Rule::AtLeast, "1"},
    {"Operation", "SummonCostRecoveryInterval#", Rule::AtLeast, "1"},
    {"OperationSet", "operationId#", Rule::May, "Operation"},

    {"PassiveSkill", "name", Rule::Fits, "13"},
    {"PassiveSkill", "description", Rule::Fits, "56"},
    {"PassiveSkill", "triggerId", Rule::Needs, "TriggerData"},
    {"PassiveSkill", "rangeDataId#", Rule::May, "RangeData"},
    {"PassiveSkill", "skillEffectId#", Rule::MayFromZero, "SkillEffect"},
    {"PassiveSkill", "levelUpRecipeGroupId", Rule::Needs, "SkillLevelUpRecipes.groupId"},
    {"PassiveSkill", "maxLevel", Rule::AtLeast, "1"},
    {"PlatformProduct", "platform", Rule::OneOf, "Google|Apple"},
    {"PlatformProduct", "price", Rule::AtLeast, "1"},

    {"Quest", "questGroupId", Rule::Needs, "QuestGroup"},
    {"Quest", "previousQuestId", Rule::May, "Quest"},
    {"Quest", "battleId", Rule::May, "Battle"},

    {"RangeData", "attackRange", Rule::Word,
     "Center|Line1|Line2|Line3|Line4|Line5|Diamond1|Diamond2|Diamond3|Diamond4|Square1"},
    {"RangeData", "pickType", Rule::OneOf, "None|Piece|Enemy|Enemy_Walk|Enemy_Flay|Player|Unit|Tactical"},

    {"Scenario", "groupId", Rule::Needs, "ScenarioGroup"},
    {"Scenario", "conditionsType", Rule::Word, Conditions},
    {"Scenario", "conditionsValue", Rule::Content, "conditionsType"},
    {"ScenarioGroup", "type", Rule::OneOf, "Main|Character|SkinStory"},
    {"ScenarioGroup", "conditionsType", Rule::Word, Conditions},
    {"ScenarioGroup", "conditionsValue", Rule::Content, "conditionsType"},
    {"Season", "stageGroupId", Rule::Needs, "Stage.groupId"},
    {"Season", "seasonRewardGroupId", Rule::Needs, "SeasonReward.groupId"},
    {"Season", "contributionRewardGroupId", Rule::Needs, "ContributionReward.groupId"},
    {"SeasonReward", "content#Type", Rule::Word, Contents},
    {"SeasonReward", "content#Id", Rule::Content, "content#Type"},
    {"SkillEffect", "type", Rule::OneOf,
     "HpDamage|HpFixDamage|HpHeal|HpFixHeal|AtkStatusCoef|AtkStatusFix|DefStatusCoef|DefStatusFix|MdefStatusCoef|"
     "MdefStatusFix|AtkSpdStatusCoef|MoveSpdStatusCoef|SummonCostCoef|SummonCostFix|Burn|Freeze|Paralysis|Poison|"
     "MoveSpdStatusFix|AddSkillGauge|SubSkillGauge|AddSummonCost|SubSummonCost|HpConsumption|InvalidBurn|"
     "InvalidFreeze|InvalidParalysis|InvalidPoison|InvalidAll"},
    {"SkillLevelUpRecipes", "resource#Id", Rule::May, "Item"},
    {"Skin", "name", Rule::Fits, "14"},
    {"Skin", "characterId", Rule::May, "Character"},
    {"Skin", "skinCategory", Rule::OneOf, "1|2|3|4|5|6|7|8"},
    {"Skin", "weaponType", Rule::Word, Weapons},
    {"Skin", "modelScale", Rule::AtLeast, "1"},
    {"Stage", "name", Rule::Fits, "16"},
    {"Stage", "durability", Rule::AtLeast, "1"},
    {"Stage", "bossEnemyId", Rule::Needs, "Enemy"},
    {"Stage", "bossBattleGroupId", Rule::Needs, "BattleGroup.groupId"},
    {"Stage", "normalBattleGroupId", Rule::Needs, "BattleGroup.groupId"},

    {"TacticsCard", "characterId", Rule::May, "Character"},
    {"TacticsCard", "awakeId", Rule::May, "Awake"},
    {"TacticsCard", "awakeItemId", Rule::May, "Item"},
    {"TacticsCard", "moveType", Rule::OneOf, Moves},
    {"TacticsCard", "blockRangeDataId", Rule::Needs, "RangeData"},
    {"TacticsCard", "passiveSkill#Id", Rule::May, "PassiveSkill"},
    {"TriggerData", "type", Rule::OneOf,
     "OnlyOnce|Dead|Enter|Damaged|Blocked|Defeated|WalkAttacked|FlyAttacked|TimeInterval|UnderrunHpRate|Destruct"},

    {"Unit", "role", Rule::OneOf, Classes},
    {"Unit", "weaponType", Rule::OneOf, Weapons},
    {"Unit", "sectionType", Rule::OneOf, "A|B"},
    {"Unit", "levelTableId", Rule::May, "LevelTable.groupId"},
    {"Unit", "attackRangeDataId", Rule::Needs, "RangeData"},
    {"Unit", "blockRangeDataId", Rule::Needs, "RangeData"},
    {"Unit", "formationEffectId", Rule::May, "FormationEffect"},
    {"Unit", "activeSkillId", Rule::May, "ActiveSkill"},

    {"Wave", "combatZoneId", Rule::Needs, "CombatZone"},
    {"Wave", "fixedBossId", Rule::May, "FixedBoss"},
    {"Wave", "enemySquadId#", Rule::May, "EnemySquad"},
    {"WaveGroup", "waveId#", Rule::May, "Wave"},
};
// clang-format on

}

// A view of the constant table, without a copy. It stays valid for the whole run, so callers may
// keep references to single rules. The order is that of the table, and RowReader tries the rules
// of a column in this order when it looks for a key.
std::span<const Rule> Rules() { return All; }

// Tells where the id beside a content type leads. There are three answers: a table, with a column
// behind a dot if the id isn't that of the row; an empty text for a known type whose value is no
// id; and nothing for types without a target. If content2Type is "CharacterCard", the answer for
// content2Id is "CharacterCard.uniqueCardId". Case matters, so "item" gets no answer.
std::optional<std::string_view> ContentTarget(std::string_view type) {
  // Here the type is itself the name of the table. The result is then a view of the caller's own
  // text and must not outlive it, unlike the other answers, which are constants.
  if (type == "Item" || type == "Skin" || type == "TacticsCard") return type;
  // Cards are meant by their uniqueCardId, not by the id of the row. The form with a dot is the
  // one that rules such as "LevelTable.groupId" use, so both can be taken apart in the same way.
  if (type == "CharacterCard") return "CharacterCard.uniqueCardId";
  if (type == "ShareGacha") return "Gacha";
  // This leads to Character and not to CharacterCard: a condition names the character, whichever
  // of its cards a player has.
  if (type == "GetCharacter") return "Character";
  if (type == "RequireItem") return "Item";
  if (type == "GetSkin") return "Skin";
  // The value is the level itself. With "Level" and 20 the 20 is stored as it stands, and there is
  // no row to look for. The empty text keeps this apart from a type that isn't known here.
  if (type == "Level") return "";
  // Also reached by Gem, Gold, GachaGem and VIP, which are valid types. No answer therefore
  // doesn't prove that a word is wrong; that is for the word lists above to decide.
  return std::nullopt;
}

}
