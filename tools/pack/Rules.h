#pragma once

#include <optional>
#include <span>
#include <string_view>

namespace pack {

// What a column may hold. A series is named with # for its number.
struct Rule {
  enum Kind {
    // The id of a row of the table `what`, or, with a dot, a value that a column there has
    // ("BattleReward.groupId").
    // Where the column is a text it holds the id's digits.
    Needs,
    // The same, or 0 or less for none.
    May,
    // The same, or less than 0 for none: 0 is looked up like any other.
    MayFromZero,
    // The id of what the content type in the column `what` says.
    Content,
    // One of these words, parted by |; `Word` also allows none.
    OneOf,
    Word,
    AtLeast,
    // A text of so many Japanese letters: what the narrowest place that shows it holds.
    Fits,
    // A grid of zones, which is written as players see it and stored from the near row on.
    Board,
  };

  std::string_view table;
  std::string_view column;
  Kind kind;
  std::string_view what;
};

std::span<const Rule> Rules();

// What the id beside a content type (or a condition for a story) refers to: "Item",
// "CharacterCard.uniqueCardId". Empty for any number, absent where nothing but 0 has a meaning.
std::optional<std::string_view> ContentTarget(std::string_view type);

}
