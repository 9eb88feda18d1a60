/*
 * Turns table rows into the groups, chapters and stories of the list, and judges and words their
 * unlock conditions. The constructors copy a row and check its condition at once against the
 * cached account data, so those caches must be filled first. IsOpen is a snapshot: when the
 * account changes, it stays as it is until someone checks again.
 */
#include "client/Scenes/Story/ScenarioDatum.h"

#include <algorithm>

#include "client/Api/Cards/Holdings.h"
#include "core/Master/MasterDataCollection.h"
#include "core/State/Account.h"
#include "core/State/UserData.h"

namespace Vorn::ScenarioList {

namespace {

// A template because stories and groups have different row types with the same columns. Type is
// left to the constructors, as a story takes it from its group.
template <class Row> void TakeRow(ScenarioDatumBase& datum, const Row& row) {
  datum.Id = row.id;
  datum.Title = row.title;
  datum.ConditionsType = ScenarioUtility::GetScenarioConditionsType(row.conditionsType);
  datum.ConditionsValue = row.conditionsValue;
  datum.ConditionsOptionValue = row.conditionsOptionValue;
  // Comes last, since the check reads the three condition fields set above.
  datum.IsOpen = ScenarioUtility::CheckConditions(datum);
}

// A missing row gives an empty name, so a message can still be built.
template <class Row> std::string NameOf(const Row* row) { return row ? row->name.Str() : ""; }

}

void ScenarioDatumBase::SetLock(bool isLock, const ScenarioDatumBase* datum) {
  IsOpen = isLock;
  if (!datum) return;
  ConditionsType = datum->ConditionsType;
  ConditionsValue = datum->ConditionsValue;
  ConditionsOptionValue = datum->ConditionsOptionValue;
  // Overrides `isLock`. With false and a datum that asks for level 10, a player of rank 12 still
  // ends up with an open entry.
  IsOpen = ScenarioUtility::CheckConditions(*this);
}

ScenarioDatum::ScenarioDatum(const ScenarioObzekt::Obzekt& row, ScenarioType type)
    : Outline(row.outline), GroupId(row.groupId), SubGroup(row.subGroup), ScenarioAsset(row.scenarioAsset) {
  TakeRow(*this, row);
  Type = type;
  subGroupBanner = row.subGroupBanner;
}

// The original stays untouched. Its IsOpen may have been overwritten since it was built, so the
// copy decides afresh.
ScenarioDatum ScenarioDatum::FreshCopy() const {
  auto copy = *this;
  copy.subGroupBanner = 0;
  copy.IsRead = false;
  copy.IsOpen = ScenarioUtility::CheckConditions(copy);
  return copy;
}

ScenarioGroupDatum::ScenarioGroupDatum(const ScenarioGroupObzekt::Obzekt& row) : SubTitle(row.subTitle) {
  TakeRow(*this, row);
  Type = ScenarioUtility::GetScenarioType(row.type);
  // Needs the Id from TakeRow and the Type set above, which is handed to each story.
  for (auto* scenario : MasterDataCollection::FindScenariosByGroupId(Id))
    Scenarios.push_back(std::make_shared<ScenarioDatum>(*scenario, Type));
}

// The chapter keeps the group's id, title and condition but owns copies of its stories, so marking
// one as read here doesn't change the group's. A number that no story has gives an empty chapter.
ScenarioGroupDatum::ScenarioGroupDatum(const ScenarioGroupDatum& group, int64_t subGroup)
    : ScenarioDatumBase(group), SubTitle(group.SubTitle) {
  for (auto& scenario : group.Scenarios) {
    if (scenario->SubGroup == subGroup)
      Scenarios.push_back(std::make_shared<ScenarioDatum>(scenario->FreshCopy()));
  }
  IsOpen = ScenarioUtility::CheckConditions(*this);
}

ScenarioType ScenarioUtility::GetScenarioType(std::string_view type) {
  return base::ParseEnum<ScenarioType>(type, false).value_or(ScenarioType::None);
}

ScenarioConditionsType ScenarioUtility::GetScenarioConditionsType(std::string_view type) {
  // An unknown condition becomes None, which CheckConditions counts as met.
  return base::ParseEnum<ScenarioConditionsType>(type, false).value_or(ScenarioConditionsType::None);
}

bool ScenarioUtility::CheckConditions(ScenarioConditionsType type, int64_t value, int64_t optionValue) {
  switch (type) {
  case ScenarioConditionsType::Level: return Account::headerInfo->UserInfo->UserPropertyInfo->Rank >= value;
  case ScenarioConditionsType::GetCharacter:
    // The value is a character's id, but the player holds cards, so each card is traced to its
    // character. One match is enough; a card without a row doesn't count.
    return std::ranges::any_of(Holdings::Cards(), [&](auto& card) {
      auto* row = MasterDataCollection::FindCharacterCard(card->CharacterCardId);
      return row && row->characterId == value;
    });
  // The value is the item and the option value the amount: for 5, holding exactly 5 is enough.
  // Nothing is spent here.
  case ScenarioConditionsType::RequireItem: {
    auto item = Holdings::FindItem(value);
    return item && item->Quantity >= optionValue;
  }
  case ScenarioConditionsType::GetSkin:
    for (auto& [id, skin] : UserData::Instance().UserSkins()) {
      if (skin->SkinId == value) return true;
    }
    return false;
  default: return true;
  }
}

bool ScenarioUtility::CheckConditions(std::string_view type, int64_t value, int64_t optionValue) {
  return CheckConditions(GetScenarioConditionsType(type), value, optionValue);
}

bool ScenarioUtility::CheckConditions(const ScenarioDatumBase& datum) {
  return CheckConditions(datum.ConditionsType, datum.ConditionsValue, datum.ConditionsOptionValue);
}

std::string ScenarioUtility::ConditionsMessage(const ScenarioDatumBase& datum) {
  auto value = datum.ConditionsValue;
  switch (datum.ConditionsType) {
  case ScenarioConditionsType::Level: return fmt::format("Lv{0}で解放されます。", value);
  case ScenarioConditionsType::GetCharacter:
    return NameOf(MasterDataCollection::FindCharacter(value)) + "を執行局に迎えると解放されます。";
  case ScenarioConditionsType::RequireItem:
    return fmt::format("{0}×{1}を消費して解放しますか。", NameOf(MasterDataCollection::FindItem(value)),
                       datum.ConditionsOptionValue);
  case ScenarioConditionsType::GetSkin:
    return NameOf(MasterDataCollection::FindSkin(value)) + "を入手すると解放されます。";
  // Also serves an entry without a condition that SetLock has closed.
  default: return "ロックされています";
  }
}

std::string ScenarioUtility::RefusalMessage(const ScenarioDatumBase& datum) {
  // For the other conditions the explanation is already the reason. For an item it would be the
  // question whether to pay, so a shortage is reported instead.
  if (datum.ConditionsType != ScenarioConditionsType::RequireItem) return ConditionsMessage(datum);
  return NameOf(MasterDataCollection::FindItem(datum.ConditionsValue)) + "が不足しています。";
}

}
