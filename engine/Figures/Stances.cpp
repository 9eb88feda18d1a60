/*
 * Parses stances and trails line by line and leaves the result with the bundle, so callers of Of
 * share one object as long as somebody holds it.
 */
#include "engine/Figures/Stances.h"

#include "base/TextLines.h"
#include "engine/Files/Assets.h"

namespace engine {

Stances::Stances(std::string_view text, const std::string& file) {
  std::vector<Angle>* stance = nullptr;
  base::ForEachLine(text, file, [&](const base::TextLine& line) {
    auto& words = line.words;
    if (words[0] == "stance" && words.size() == 2) {
      // A repeated name goes on with the same list. The pointer holds while further stances are
      // added, since a map doesn't move its elements, and a trail line in between doesn't end the
      // stance.
      stance = &stances[std::string(words[1])];
    } else if (words[0] == "trail" && words.size() == 6) {
      trails.push_back({std::string(words[1]),
                        {ReadNumber(words[2]), ReadNumber(words[3])},
                        ReadNumber(words[4]),
                        ReadNumber(words[5])});
    } else if (line.indent && stance && words.size() % 2 == 0) {
      for (std::size_t i = 0; i < words.size(); i += 2) {
        stance->push_back({std::string(words[i]), ReadNumber(words[i + 1])});
      }
    } else {
      throw std::invalid_argument("stance NAME, trail BONE X Y GAIN MOST or BONE DEGREES … expected");
    }
  });
}

std::shared_ptr<Stances> Stances::Of(Bundle& bundle) {
  return bundle.Find<Stances>("clips/stances.txt", [](const std::string& text, const std::string& file) {
    return std::make_shared<Stances>(text, file);
  });
}

}
