#pragma once

// How a game table is written down. One file holds one table, content/tables/Item.txt that of the items:
//
//   # A line that begins with # is a comment.
//   [*]                                columns that all rows below share, until the next [*]
//   rarity = 1
//
//   [tape-1 2101001]                   a row: the key that other rows call it by, and its id
//   name = ほこりのテープ
//   description = 深夜ラジオの録音。
//     聴くと少しだけ強くなる。         an indented line goes on after a line break
//
//   [tape-2 2101002 like tape-1]       a row that begins as a copy of another one
//   rarity = 2
//
//   | key    | id      | name |        or as a grid, for short rows; an empty cell leaves the column out,
//   | tape-3 | 2101003 | 青いテープ |  and a column "like" names the row to copy
//
//   [3001..3003]                       several rows at once: numbers with commas are dealt to them in order,
//   level = 1..3                       and a range counts up
//   exp = 20, 24, 29
//
// Columns that aren't named are 0, false or absent. A series is written once, with # for its number:
//
//   enemyId# enemyWait# = wolf 500, wolf 1500, moth 800
//   Destination#Wait = -1 ...          the last one repeats to the end of the series
//
// Where a column refers to another table, the row's key may stand for its id. The ground of a battle is drawn
// line by line as players see it, the far row first.

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace pack {

// Something that a person has to mend.
struct Problem {
  std::string file;
  int line = 0;
  std::string reason;

  std::string Text() const;
};
using Problems = std::vector<Problem>;

struct Cell {
  std::string value;
  int line = 0;
};

struct TextRow {
  std::string key;
  // The ids are dealt from here on; 0 when the row has none.
  int64_t id = 0;
  int64_t count = 1;
  int line = 0;
  // By the column as written, in the order of writing.
  std::vector<std::pair<std::string, Cell>> cells;
};

struct TextTable {
  // Without folders and ending: the table's name.
  std::string name;
  std::string file;
  std::vector<TextRow> rows;
};

// Adds what it can't read to `problems` and goes on with the next line.
TextTable ReadTableText(const std::string& file, std::string_view text, Problems& problems);

}
