#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/Time.h"

namespace base {

// A clock reading by "yyyy/MM/dd HH:mm" and the like, or by one letter for the forms that a Japanese device
// uses: "d" 2024/05/01, "t" 9:00, "g" and "G" both of them without and with seconds, "D" 2024年5月1日, "M"
// 5月1日. Throws std::invalid_argument for a letter that stands for nothing.
std::string DateText(DateTime clock, std::optional<int> offsetMinutes, std::string_view format);

// A span by "hh\:mm\:ss" and the like; without a format "1.02:03:04.5000000", days and fraction only when
// there are.
std::string SpanText(TimeSpan span, std::string_view format);

}
