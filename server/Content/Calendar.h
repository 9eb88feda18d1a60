#pragma once

// Terms that begin anew by the calendar: draws, events, gifts of the season. A row of the tables has the
// first one, and content/server/Calendar.txt says after how long it comes again. A row that isn't named there
// has only one term.

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "base/Time.h"
#include "server/World.h"

namespace server {

class Calendar {
public:
  // Both included.
  struct Term {
    base::DateTime start, end;

    // What never ends names the year 2099 in the tables.
    bool IsEndless() const { return end.Year() >= 2099; }
  };

  explicit Calendar(World& world) : Calendar(world.Rules("Calendar.txt")) {}
  // Throws std::runtime_error that names the first wrong line.
  explicit Calendar(std::string_view rules);

  // The row's term that runs now; none before the first, after the last and between two. The last minute that
  // the row names belongs to the term.
  template <class Row> std::optional<Term> Running(std::string_view table, const Row& row) const {
    return Running({std::string(table), row.id}, {row.startAt, row.endAt});
  }
  // The same for the row that a rule names, such as "Gacha 3", or for the raid's "Season". None for an
  // unknown row.
  std::optional<Term> Running(const std::string& name) const;

private:
  // A table and the id of its row.
  using Name = std::pair<std::string, int64_t>;
  struct Interval {
    int count = 0;
    bool isMonths = false;
  };

  static Name ReadName(const std::string& text);
  std::optional<Term> Running(const Name& name, Term first) const;

  std::map<Name, Interval> intervals_;
};

}
