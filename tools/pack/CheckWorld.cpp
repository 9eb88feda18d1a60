/*
 * Compares rows with each other, with the texts that players read and with the rows and types that
 * the program counts on, and reports where they disagree. WorldCheck::Run goes through the checks
 * one after the other and doesn't stop at a failure, so one pass tells them all. CheckWorld then
 * hands the same world and list of problems to CheckBattles and CheckCards.
 */
#include <algorithm>

#include "core/Battle/Skills/SkillEffectType.h"
#include "core/Master/NamedRows.h"
#include "tools/pack/NumbersIn.h"
#include "tools/pack/RowCheck.h"
#include "tools/pack/SkinPart.h"

namespace pack {

namespace {

// What screens look for among the items.
constexpr std::string_view ItemTypes[] = {"Enhancement", "Stamina",    "Stamp",
                                          "CircleIcon",  "PlayerIcon", "IconFrame"};

class WorldCheck : RowCheck {
public:
  using RowCheck::RowCheck;

  void Run() {
    Named();
    for (auto& [name, table] : world_.Tables()) Terms(name, table);
    for (auto& effect : world_.RowsOf<SkillEffectObzekt>()) Effect(effect);
    for (auto& item : world_.RowsOf<ItemObzekt>()) {
      if (item.type != "Stamina") continue;
      if (item.imageId != std::to_string(item.id))
        Fail("Item", item.id, "the picture of a stamina item is called by its id");
      // The text must tell this one number and no other: with an effectValue1 of 50, a text that
      // gives 50 and 100 fails as well.
      if (NumbersIn(item.description) != std::vector<int64_t>{item.effectValue1})
        Fail("Item", item.id, fmt::format("its text doesn't tell that it gives {}", item.effectValue1));
    }
    for (auto& product : world_.RowsOf<PlatformProductObzekt>()) {
      auto told = NumbersIn(product.name, "個");
      // A name without such a number promises nothing and passes. Otherwise its first number must
      // be paid and free points together: 100 paid and 20 free have to be called 120.
      if (!told.empty() && told.front() != product.paidPoint + product.freePoint)
        Fail("PlatformProduct", product.id,
             fmt::format("doesn't bring the {} that it is called by", told[0]));
    }
    for (auto& gacha : world_.RowsOf<GachaObzekt>()) Rates(gacha), Mileage(gacha);
    for (auto& mission : world_.RowsOf<MissionObzekt>()) {
      auto told = NumbersIn(mission.text);
      // A text without a number asks for one time, so its conditionValue must be 1.
      if ((told.empty() ? 1 : told.front()) != mission.conditionValue)
        Fail("Mission", mission.id, fmt::format("its text doesn't ask for {}", mission.conditionValue));
    }
    std::vector<Span> rewards, ranks;
    for (auto& row : world_.RowsOf<SeasonRewardObzekt>())
      rewards.push_back({row.groupId, row.contributionStart, row.contributionEnd, row.id});
    // These rows have no groups; the shared 0 makes Borders compare them all as one.
    for (auto& row : world_.RowsOf<UserExpTableObzekt>())
      ranks.push_back({0, row.expMin, row.expMax, row.id});
    Borders("SeasonReward", rewards);
    Borders("UserExpTable", ranks);
    std::set<int64_t> told;
    for (auto& episode : world_.RowsOf<ScenarioObzekt>()) told.insert(episode.groupId);
    for (auto& group : world_.RowsOf<ScenarioGroupObzekt>()) {
      if (!told.contains(group.id)) Fail("ScenarioGroup", group.id, "has no episode");
    }
    for (auto& sheet : world_.RowsOf<EventLoginBonusObzekt>()) {
      // Nine hours turn startAt into the time in Japan. A start at 15:00 becomes 0:00 of the next
      // day and passes; one at 0:00 becomes 9:00 and is reported.
      auto start = sheet.startAt + base::TimeSpan::FromHours(9);
      if (start != start.Date())
        Fail("EventLoginBonus", sheet.id, "begins in the middle of a day in Japan, which would count twice");
    }
  }

private:
  // From `start` to `end`, both included.
  struct Span {
    int64_t groupId = 0, start = 0, end = 0, id = 0;
    // Compares the fields in the order they are declared. Borders needs groupId first and start
    // second, so that its sort brings neighbours together.
    auto operator<=>(const Span&) const = default;
  };

  // What lies between two spans of a group would belong to neither, what lies in two to both.
  void Borders(std::string_view table, std::vector<Span> spans) {
    std::ranges::sort(spans);
    for (std::size_t i = 1; i < spans.size(); ++i) {
      auto &below = spans[i - 1], &span = spans[i];
      // After a span from 1 to 100 the next must begin at 101: 102 would leave a gap, 100 would
      // overlap. The first span of each group has nothing below it and isn't compared.
      if (span.groupId == below.groupId && span.start != below.end + 1)
        Fail(table, span.id,
             fmt::format("begins at {}, but row {} below it ends at {}", span.start, below.id, below.end));
    }
  }

  void Named() {
    for (auto& [table, id, use] : Vorn::NamedRows::All) {
      if (!world_.Of(table).places.contains(id)) Lack(table, fmt::format("the row {}: {}", id, use));
    }
    for (auto type : ItemTypes) {
      auto isOfType = [&](auto& item) { return item.type == type; };
      if (std::ranges::none_of(world_.RowsOf<ItemObzekt>(), isOfType))
        Lack("Item", fmt::format("an item of the type {}", type));
    }
    // A skin of another part with the same modelId doesn't count, since it is the model itself
    // that must be there.
    auto isFallback = [](auto& skin) {
      return PartOf(skin) == SkinPart::Model && skin.modelId == Vorn::NamedRows::FirstFighter;
    };
    if (std::ranges::none_of(world_.RowsOf<SkinObzekt>(), isFallback))
      Lack("Skin", fmt::format("the model {}", Vorn::NamedRows::FirstFighter));
  }

  // Rates are told to players in thousandths of a percent.
  void Rates(const GachaObzekt::Obzekt& gacha) {
    int64_t normal = gacha.gachaPartLineup1NormalRate + gacha.gachaPartLineup2NormalRate +
                     gacha.gachaPartLineup3NormalRate + gacha.gachaPartLineup4NormalRate +
                     gacha.gachaPartLineup5NormalRate,
            special = gacha.gachaPartLineup1SpecialRate + gacha.gachaPartLineup2SpecialRate +
                      gacha.gachaPartLineup3SpecialRate + gacha.gachaPartLineup4SpecialRate +
                      gacha.gachaPartLineup5SpecialRate;
    // The normal and the special rates are two separate draws of five lineups, and each must make
    // 100 percent by itself, which is 100000 thousandths.
    for (int64_t rates : {normal, special}) {
      if (rates != 100'000) Fail("Gacha", gacha.id, fmt::format("its rates make {}, not 100000", rates));
    }
  }

  // Only when a gacha ends does its mileage become points, which buy other things.
  void Mileage(const GachaObzekt::Obzekt& gacha) {
    // An end in 2099 or later stands for no end. Mileage of such a gacha never becomes points, so
    // it needs a row in GachaExchangeItem to be worth something; FirstGacha is excepted.
    bool isEndless = gacha.endAt.Year() >= 2099;
    if (isEndless && gacha.id != Vorn::NamedRows::FirstGacha &&
        !std::ranges::count(world_.RowsOf<GachaExchangeItemObzekt>(), gacha.id,
                            &GachaExchangeItemObzekt::Obzekt::gachaId))
      Fail("Gacha", gacha.id, "its mileage buys nothing: GachaExchangeItem has no row for it");
  }

  void Terms(std::string_view name, const World::Table& table) {
    auto *start = table.rows->Find("startAt"), *end = table.rows->Find("endAt");
    // Run passes each table through here, and those without both columns have no term to check.
    if (!start || !end) return;
    for (auto& [id, place] : table.places) {
      auto* row = (*table.rows)[place];
      if (Field<base::DateTime>(row, *end) < Field<base::DateTime>(row, *start))
        Fail(name, id, "ends before it begins");
    }
  }

  void Effect(const SkillEffectObzekt::Obzekt& effect) {
    auto type = base::ParseEnum<Battle::SkillEffectType>(effect.type);
    // The id of an effect has to equal the enum's number for its type. A type that the enum
    // doesn't know is passed over here.
    if (type && effect.id != int64_t(*type))
      Fail("SkillEffect", effect.id, fmt::format("{} has the id {}", effect.type, int64_t(*type)));
  }
};

}

void CheckWorld(const World& world, Problems& problems) {
  WorldCheck(world, problems).Run();
  CheckBattles(world, problems);
  CheckCards(world, problems);
}
}
