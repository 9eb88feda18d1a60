#pragma once

#include <map>

#include "engine/Files/Files.h"
#include "tools/art/Gallery.h"

namespace look {

// The built-in resources straight from content/, for looking at screens before anything is packed: templates
// and theme are read where they are written, and each picture is drawn when it is first asked for. Sprites
// have the names that they have in the game: plate-main, icon-home, item-coin, effect-glow,
// places/home-night-far.
class ContentSource final : public engine::FileSource {
public:
  explicit ContentSource(const std::string& folder = "content");
  std::optional<std::string> Read(std::string_view path) const override;
  std::vector<std::string> List() const override;

private:
  art::Gallery gallery_;
  engine::FolderSource templates_;
  std::string folder_, index_;
  // Files that are drawn, and what they show.
  std::map<std::string, std::string, std::less<>> pictures_;
};

}
