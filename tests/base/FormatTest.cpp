#include "base/Format.h"

#include <cmath>
#include <limits>

#include <gtest/gtest.h>

using namespace base;

namespace {

ENUM(Mood, Calm, Angry)

struct Case {
  Argument value;
  const char* format;
  const char* text;
};

void Check(std::initializer_list<Case> cases) {
  for (auto& [value, format, text] : cases)
    EXPECT_EQ(ToText(value, format), text) << "format \"" << format << '"';
}

TEST(Format, Numbers) {
  Check({
      {0, "", "0"},
      {-1234567, "", "-1234567"},
      {std::numeric_limits<int64_t>::min(), "N0", "-9,223,372,036,854,775,808"},
      {std::numeric_limits<uint64_t>::max(), "", "18446744073709551615"},
      {1234567, "N0", "1,234,567"},
      {999, "N0", "999"},
      {1234.5, "N", "1,234.50"},
      {7, "D3", "007"},
      {-7, "D3", "-007"},
      {42, "F1", "42.0"},
      {99.95, "F1", "100.0"},
      {1.005, "F2", "1.01"},
      {2.5, "N0", "3"},
      {-2.5, "N0", "-3"},
      {-0.4, "N0", "0"},
      {0.004, "F2", "0.00"},
      {0.1234, "P1", "12.3%"},
      {1, "P0", "100%"},
      {255, "X2", "FF"},
      {10, "x4", "000a"},
      {-2147483647 - 1, "X8", "80000000"},
      {1500, "G", "1500"},
      {1234.0, "G2", "1.2E+03"},
      {0.1f, "", "0.1"},
      {0.1f + 0.2f, "", "0.3"},
      {0.1 + 0.2, "", "0.30000000000000004"},
      {16777216.f, "", "16777216"},
      {1e20, "", "1E+20"},
      {0.0001, "", "0.0001"},
      {0.00001, "", "1E-05"},
      {std::nan(""), "N0", "NaN"},
      {-HUGE_VAL, "", "-∞"},
  });
}

TEST(Format, PicturesOfNumbers) {
  Check({
      {0, "000,000,000", "000,000,000"},
      {100000, "000,000,000", "000,100,000"},
      {12345678901, "000,000,000", "12,345,678,901"},
      {0, "#", ""},
      {120, "#", "120"},
      {1234567, "#,0", "1,234,567"},
      {0, "#,0", "0"},
      {12.5, "0.0", "12.5"},
      {12.25, "0.0", "12.3"},
      {12.0, "0.#", "12"},
      {0.5, "#.##", ".5"},
      {0.375, "0.0%", "37.5%"},
      {1234567, "0,", "1235"},
      {-5, "+0;-0;±0", "-5"},
      {0.2, "+0;-0;±0", "±0"},
      {3, "'Lv.'0", "Lv.3"},
      {3, "0個", "3個"},
  });
}

TEST(Format, Times) {
  DateTime morning(2024, 5, 1, 9, 5, 7);
  Check({
      {morning, "d", "2024/05/01"},
      {morning, "t", "9:05"},
      {morning, "T", "9:05:07"},
      {morning, "g", "2024/05/01 9:05"},
      {morning, "", "2024/05/01 9:05:07"},
      {morning, "M", "5月1日"},
      {morning, "yyyy/MM/dd HH:mm", "2024/05/01 09:05"},
      {morning, "MM/dd\nHH:mm", "05/01\n09:05"},
      {morning, "yy年M月d日(ddd) tth時", "24年5月1日(水) 午前9時"},
      {DateTime(2024, 5, 1, 0, 30), "h:mm", "12:30"},
      {DateTimeOffset(morning, -570), "HH:mm zzz", "09:05 -09:30"},
      {TimeSpan::Make(1, 2, 3, 4), "", "1.02:03:04"},
      {TimeSpan::Make(0, 2, 3, 4), "h\\:mm", "2:03"},
      {TimeSpan{-5'000'000}, "", "-00:00:00.5000000"},
  });
}

TEST(Format, FillsTexts) {
  EXPECT_EQ(Format("{0:N0} {1}", 1500, "ジェム"), "1,500 ジェム");
  EXPECT_EQ(Format("{1}/{0} {{{0}}}", 1, Text("a")), "a/1 {1}");
  EXPECT_EQ(Format("[{0,4}|{0,-4:D2}]", 7), "[   7|07  ]");
  EXPECT_EQ(Format("{0}{1}{2}", nullptr, true, Mood::Angry), "TrueAngry");
}

TEST(Format, RefusesWhatItCantFill) {
  for (auto format : {"{0", "}", "{1}", "{}", "{x}", "{0:Q}", "{0:N100}", "{0,9999999}", "{0:D2"}) {
    EXPECT_THROW(Format(format, 5), std::invalid_argument) << format;
  }
  EXPECT_THROW(ToText(1.5, "D2"), std::invalid_argument);
  EXPECT_EQ(FormatLoosely("{0}人} {1} {0:Q} {", 5), "5人} {1} {0:Q} {");
}

}
