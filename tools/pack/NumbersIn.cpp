#include "tools/pack/NumbersIn.h"

namespace pack {

std::vector<int64_t> NumbersIn(std::string_view text, std::string_view unit) {
  auto isDigit = [](char letter) { return letter >= '0' && letter <= '9'; };
  std::vector<int64_t> numbers;
  for (std::size_t at = 0; at < text.size(); ++at) {
    if (!isDigit(text[at])) continue;
    int64_t number = 0;
    for (; at < text.size() && (isDigit(text[at]) || text[at] == ','); ++at) {
      if (text[at] != ',') number = number * 10 + (text[at] - '0');
    }
    if (text.substr(at).starts_with(unit)) numbers.push_back(number);
  }
  return numbers;
}

}
