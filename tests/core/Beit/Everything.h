/*
 * Gives the Beit tests and the fuzzer a type to send through the format. The macros name the
 * members that take part, Point appears alone, in a list and as a dictionary's value, and next
 * leads from one Everything to another. MakeEverything fills the outer object and hangs a nearly
 * empty one behind it, so one call yields filled values, defaults and recursion.
 */
#pragma once

// A class with a member of every type that can be stored, and an object of it with something in each.

#include "core/Beit/Beit.h"

namespace BeitLeader {

using base::DateTime, base::DateTimeKind, base::Dictionary, base::List, base::Text, base::TimeSpan;

ENUM(Colour, None, Red, Blue)

struct Point {
  int32_t x = 0, y = 0;
  // Lets a test compare a point that was read with the one it expects.
  bool operator==(const Point&) const = default;
  FIELDS(x, y)
  BEITABLE()
};

struct Everything {
  Text Title;
  bool truth = false;
  int8_t tiny = 0;
  uint16_t port = 0;
  int64_t id = 0;
  float ratio = 0;
  double exact = 0;
  char16_t letter = 0;
  Colour colour = Colour::None;
  Decimal price;
  Guid guid;
  TimeSpan span;
  DateTime time;
  std::string 名前;
  List<uint8_t> bytes;
  List<Text> words;
  std::vector<float> numbers;
  List<List<int32_t>> nested;
  Dictionary<Text, std::vector<int32_t>> map;
  Dictionary<int32_t, Point> points;
  Point point;
  List<Point> path;
  std::shared_ptr<Everything> next;
  std::optional<int32_t> maybe;
  PROPERTIES(Title)
  FIELDS(truth, tiny, port, id, ratio, exact, letter, colour, price, guid, span, time, 名前, bytes, words,
         numbers, nested, map, points, point, path, next, maybe)
  BEITABLE()
};

inline Everything MakeEverything() {
  Everything object{.Title = "題",
                    .truth = true,
                    .tiny = -3,
                    .port = 65535,
                    .id = int64_t(1) << 40,
                    .ratio = 0.1f,
                    .exact = 0.1,
                    .letter = u'あ',
                    .colour = Colour::Blue,
                    .price = {.Low = 5},
                    .guid = {1, 2, 3, {4}},
                    .span = TimeSpan::FromSeconds(-1.5),
                    .time = DateTime(2024, 5, 1, 12, 0, 0, DateTimeKind::Utc),
                    .名前 = "猫",
                    .bytes = {1, 2, 3},
                    .words = {"a", "", "長い名前"},
                    .numbers = {1.5f, 2.5f},
                    .nested = {{1, 2}, List<int32_t>::Empty(), {3}},
                    .map = {{"b", {2}}, {"a", {1, 1}}},
                    .points = {{7, {1, 2}}},
                    .point = {3, 4},
                    .path = {{5, 6}, {7, 8}}};
  // The second object keeps its defaults, a null next among them, so the chain ends after two. The
  // outer maybe stays empty and the inner one holds 9, which covers both states of the optional.
  object.next = std::make_shared<Everything>();
  object.next->maybe = 9;
  return object;
}

}
