#pragma once

// The fighters: who they are, and the cards that put them into battle. A card family shares `uniqueCardId`;
// each of its evolution stages is a row. Statistics grow from their value at `minLevel` to the one at
// `maxLevel`.

#include "core/Master/Table.h"

// A person, as the profile tells it.
struct CharacterObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text name, kana;
    int32_t gender = 0;
    base::Text age;
    int32_t bloodType = 0; // A, B, O, AB; anything else is a secret
    base::Text height;
    base::DateTime birthDay;
    base::Text background, characterVoice, design, belongs;
    FIELDS(id, name, kana, gender, age, bloodType, height, birthDay, background, characterVoice, design,
           belongs)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "CharacterObzekt";
};

// A fighter at one stage of evolution.
struct CharacterCardObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text name, subTitle;
    int64_t characterId = 0, uniqueCardId = 0;
    int32_t rarity = 0;
    int32_t aliment = 0;    // Chaos 1, Law 2, Human 3, Beyond 4
    base::Text role;        // a Piece::ClassType by name
    base::Text sectionType; // "A" for the short-range row of a deck, "B" for the long-range row
    base::Text weaponType;
    int32_t summonCost = 0;  // thousandths
    int32_t respawnTick = 0; // milliseconds
    int64_t awakeId = 0;
    int32_t evolutionNumber = 0;
    int32_t minLevel = 0, maxLevel = 0;
    int32_t growthKind = 0;        // 1 even, 2 late, 3 early
    int64_t levelTableGroupId = 0; // rows of LevelTable
    int32_t maxHpMin = 0, maxHpMax = 0, attackMin = 0, attackMax = 0;
    int32_t levelMaxHpBonus = 0, levelMaxAttackBonus = 0; // at maxLevel only
    int32_t attackCoolTick = 0;                           // milliseconds between two attacks
    int64_t attackRangeDataId = 0;
    int32_t defenseMin = 0, defenseMax = 0, forceDefenseMin = 0, forceDefenseMax = 0;
    int64_t blockRangeDataId = 0;
    base::Text attackSpeed, imageId;
    base::Text modelName; // the digits of a Skin id
    int32_t modelScale = 0;
    // Worn when nobody owns the card; 0: none
    int64_t defaultSkin1Id = 0, defaultSkin2Id = 0, defaultSkin3Id = 0, defaultSkin4Id = 0,
            defaultSkin5Id = 0, defaultSkin6Id = 0;
    base::Text leftHandWeaponId, rightHandWeaponId; // the digits of a Skin id, or nothing
    int64_t activeSkillId = 0, destructSkillId = 0; // of ActiveSkill; 0 or less: none
    int64_t classSkillId = 0;
    int64_t passiveSkill1Id = 0, passiveSkill2Id = 0, passiveSkill3Id = 0, passiveSkill4Id = 0,
            passiveSkill5Id = 0;
    int64_t nature1Id = 0, nature2Id = 0, nature3Id = 0, nature4Id = 0, nature5Id = 0;
    int32_t blockCount = 0;
    int64_t formationEffectId = 0;
    int64_t awakeItemId = 0, awakeItemGachaPoint = 0;
    int64_t iconId = 0; // the Item that stands for this card
    FIELDS(id, name, subTitle, characterId, uniqueCardId, rarity, aliment, role, sectionType, weaponType,
           summonCost, respawnTick, awakeId, evolutionNumber, minLevel, maxLevel, growthKind,
           levelTableGroupId, maxHpMin, maxHpMax, attackMin, attackMax, levelMaxHpBonus, levelMaxAttackBonus,
           attackCoolTick, attackRangeDataId, defenseMin, defenseMax, forceDefenseMin, forceDefenseMax,
           blockRangeDataId, attackSpeed, imageId, modelName, modelScale, defaultSkin1Id, defaultSkin2Id,
           defaultSkin3Id, defaultSkin4Id, defaultSkin5Id, defaultSkin6Id, leftHandWeaponId,
           rightHandWeaponId, activeSkillId, destructSkillId, classSkillId, passiveSkill1Id, passiveSkill2Id,
           passiveSkill3Id, passiveSkill4Id, passiveSkill5Id, nature1Id, nature2Id, nature3Id, nature4Id,
           nature5Id, blockCount, formationEffectId, awakeItemId, awakeItemGachaPoint, iconId)
    BEITABLE(.AllowMissing = true)

    auto DefaultSkinIds() const { return Vorn::Slots<int64_t, 6, &Obzekt::defaultSkin1Id>(*this); }
    auto PassiveSkillIds() const { return Vorn::Slots<int64_t, 5, &Obzekt::passiveSkill1Id>(*this); }
  };
  static constexpr std::string_view Name = "CharacterCardObzekt";
};

// A model, a part of one, or a weapon that a card can wear.
struct SkinObzekt {
  struct Obzekt {
    int64_t id = 0;
    int64_t modelId = 0;
    base::Text name, description;
    int64_t characterId = 0; // below 1: anybody's
    base::Text imageId, charaImageId;
    // 1 model, 2 eyes, 3 mouth, 4 head, 5 tail, 6 weapon, 7 second weapon, 8 aura
    int32_t skinCategory = 0;
    base::Text weaponType;
    int32_t modelPosY = 0, modelScale = 0; // thousandths
    FIELDS(id, modelId, name, description, characterId, imageId, charaImageId, skinCategory, weaponType,
           modelPosY, modelScale)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "SkinObzekt";
};

// A card that is placed on the grid instead of fighting.
struct TacticsCardObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text name;
    int64_t characterId = 0;
    int32_t rarity = 0, aliment = 0;
    int64_t awakeId = 0;
    base::Text imageId, modelName;
    int32_t modelScale = 0;
    base::Text moveType; // a Piece::MoveType by name
    int32_t maxHp = 0, attack = 0, defense = 0, forceDefense = 0, blockCount = 0;
    int64_t blockRangeDataId = 0;
    int32_t summonCost = 0; // thousandths
    int64_t passiveSkill1Id = 0, passiveSkill2Id = 0, passiveSkill3Id = 0;
    int32_t nature1Id = 0, nature2Id = 0, nature3Id = 0, nature4Id = 0, nature5Id = 0;
    int64_t awakeItemId = 0, awakeItemGachaPoint = 0;
    FIELDS(id, name, characterId, rarity, aliment, awakeId, imageId, modelName, modelScale, moveType, maxHp,
           attack, defense, forceDefense, blockCount, blockRangeDataId, summonCost, passiveSkill1Id,
           passiveSkill2Id, passiveSkill3Id, nature1Id, nature2Id, nature3Id, nature4Id, nature5Id,
           awakeItemId, awakeItemGachaPoint)
    BEITABLE(.AllowMissing = true)

    auto PassiveSkillIds() const { return Vorn::Slots<int64_t, 3, &Obzekt::passiveSkill1Id>(*this); }
  };
  static constexpr std::string_view Name = "TacticsCardObzekt";
};

// A fighter without a card.
struct UnitObzekt {
  struct Obzekt {
    int64_t id = 0;
    base::Text modelName, costumeName;
    int32_t scale = 0;
    base::Text name;
    int32_t imageId = 0;
    base::Text role, weaponPath, weaponType, weaponHand, sectionType;
    int32_t levelTableId = 0, maxHp = 0, maxStamina = 0, atk = 0, attackCoolTick = 0, attackUseStamina = 0;
    int32_t attackRangeDataId = 0, def = 0, moveSpead = 0, blockRangeDataId = 0, summonCost = 0,
            respawnTick = 0;
    int32_t formationEffectId = 0, activeSkillId = 0;
    FIELDS(id, modelName, costumeName, scale, name, imageId, role, weaponPath, weaponType, weaponHand,
           sectionType, levelTableId, maxHp, maxStamina, atk, attackCoolTick, attackUseStamina,
           attackRangeDataId, def, moveSpead, blockRangeDataId, summonCost, respawnTick, formationEffectId,
           activeSkillId)
    BEITABLE(.AllowMissing = true)
  };
  static constexpr std::string_view Name = "UnitObzekt";
};

namespace Vorn {

class CharacterMaster : public MasterTable<CharacterObzekt> {};
class CharacterCardMaster : public MasterTable<CharacterCardObzekt> {
public:
  base::List<const Row*> FindCharacterCardsByUniqueCardId(int64_t uniqueCardId) const {
    return Select(&Row::uniqueCardId, uniqueCardId);
  }
};
class SkinMaster : public MasterTable<SkinObzekt> {};
class TacticsCardMaster : public MasterTable<TacticsCardObzekt> {};
class UnitMaster : public MasterTable<UnitObzekt> {};

// Takes two cards of one character for the same, so that a set of cards keeps one for each.
struct CharacterCardObzektComparer {
  using Row = CharacterCardObzekt::Obzekt;
  static bool Equals(const Row* x, const Row* y) {
    return x == y || (x && y && x->characterId == y->characterId);
  }
  static int32_t GetHashCode(const Row* card) {
    return card ? int32_t(uint64_t(card->characterId) ^ (uint64_t(card->characterId) >> 32)) : 0;
  }

  // As the equality and the hash of a standard container.
  bool operator()(const Row* x, const Row* y) const { return Equals(x, y); }
  std::size_t operator()(const Row* card) const { return std::size_t(GetHashCode(card)); }
};

}
