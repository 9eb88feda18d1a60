/*
 * Holds the outlines of the four alignment signs and hands out the one asked for.
 */
#include "tools/art/Clothes.h"

namespace art {

std::string_view SideSign(Side side) {
  constexpr std::string_view Signs[] = {
      // flame
      "M2-38C8-18 32-8 30 16C28 34 14 40 0 40C-16 40-30 30-30 12C-30 0-22-8-18-18C-12-12-10-8-8-2C0-10 4-22 "
      "2-38Z"
      "M0 32C10 32 14 24 12 16C10 8 4 6 2-2C-4 6-14 10-12 20C-11 28-6 32 0 32Z",
      // scales
      "M-6-42H6V-34H40V-23H6V30H22V42H-22V30H-6V-23H-40V-34H-6ZM-29-18L-48 8A19 17 0 0 0-10 8ZM29-18L10 8A19 "
      "17 0 0 0 48 8Z",
      // figure
      "M-12-32a12 12 0 1 0 24 0a12 12 0 1 0-24 0ZM-25-15H25V16H14V44H3V20H-3V44H-14V16H-25Z",
      // moon
      "M2-42A42 42 0 1 0 40 18A34 34 0 0 1 2-42ZM24-36Q27-17 44-14Q27-11 24 8Q21-11 4-14Q21-17 24-36Z",
  };
  // Signs must stay in the order of Side's values, 0 to 3. The view outlives the call because it
  // points into a string literal.
  return Signs[int(side)];
}

}
