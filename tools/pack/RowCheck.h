#pragma once

#include <set>

#include <fmt/format.h>

#include "tools/pack/World.h"

namespace pack {

// What the checks of whole rows share. Rows are reached on many ways; each fault is told once, with the file
// and the line of its row.
class RowCheck {
public:
  RowCheck(const World& world, Problems& problems) : world_(world), problems_(problems) {}

protected:
  template <class Container> const typename Container::Obzekt* Find(int64_t id) const {
    return world_.Find<Container>(id);
  }
  void Lack(std::string_view table, std::string_view what) {
    problems_.push_back({world_.Of(table).text.file, 1, fmt::format("the game needs {}", what)});
  }
  void Fail(std::string_view table, int64_t id, std::string_view reason) {
    auto& where = world_.Of(table);
    auto problem = where.ProblemOf(where.places.at(id), fmt::format("{}: {}", id, reason));
    if (said_.insert(problem.Text()).second) problems_.push_back(std::move(problem));
  }

  const World& world_;

private:
  Problems& problems_;
  std::set<std::string> said_;
};

// That a battle can be fought: ground, ways, waves, stages.
void CheckBattles(const World& world, Problems& problems);
// That a card can be dressed and can grow, and that its skills do what they say.
void CheckCards(const World& world, Problems& problems);

}
