#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace base {

// A number as people write it: its decimal digits and where the point stands. Formats round and group these
// digits, so that what is shown follows from what the shortest text of the number says: 1.005 has its half,
// although no binary fraction does.
struct Digits {
  bool isNegative = false;
  // Without zeros at either end; none for zero.
  std::string digits;
  // The number of digits before the point; negative for zeros right after it.
  int point = 0;
  // Set for what is no number or endless, and then all there is to show.
  std::string special;

  static Digits Of(int64_t value);
  static Digits Of(uint64_t value);
  static Digits Of(float value);
  static Digits Of(double value);

  // Halves go away from zero.
  void Round(int decimals);
  std::string Whole(int minimum = 1) const;
  std::string Decimals(int count) const;
};

// "N0", "F2", "D3", "P1", "G" and none; `isWhole` tells integers, which alone know "D". False for an unknown
// format.
bool StandardNumber(Digits number, char kind, int precision, bool isWhole, std::string& text);
// "#,0.0", "000,000", "0.#%", "+0;-0;0" and the like.
std::string CustomNumber(Digits number, std::string_view format);

}
