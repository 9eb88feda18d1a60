#pragma once

#include <memory>
#include <sstream>
#include <string>
#include <vector>

#include "engine/Files/Assets.h"
#include "engine/Files/Template.h"

namespace Vorn {

// The asset of that name in this very bundle, or null without a word: there may be another place to look. `T`
// is engine::Sprite, engine::Template or std::string, for a text.
template <class T> std::shared_ptr<T> FindAsset(engine::Bundle& bundle, const std::string& name) {
  if constexpr (std::is_same_v<T, engine::Sprite>) {
    return bundle.FindOwnSprite(name);
  } else {
    auto text = bundle.Source().Read(name + ".txt");
    if constexpr (std::is_same_v<T, engine::Template>) {
      return text ? bundle.FindTemplate(name) : nullptr;
    } else {
      return text ? std::make_shared<std::string>(std::move(*text)) : nullptr;
    }
  }
}

// The sprites that lie together in the index NAME.sprites, in its order.
inline std::vector<std::shared_ptr<engine::Sprite>> FindSubSprites(engine::Bundle& bundle,
                                                                   const std::string& name) {
  std::vector<std::shared_ptr<engine::Sprite>> sprites;
  std::istringstream lines(bundle.Source().Read(name + ".sprites").value_or(""));
  for (std::string line, word; std::getline(lines, line);) {
    if (!(std::istringstream(line) >> word) || word[0] == '#') continue;
    if (auto sprite = bundle.FindOwnSprite(name + '/' + word)) sprites.push_back(sprite);
  }
  return sprites;
}

}
