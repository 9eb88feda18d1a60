#pragma once

#include "engine/Files/Files.h"
#include "tools/art/Gallery.h"

// Pictures that the game downloads, drawn when they are asked for: whole fighters, beasts and cards, by their
// names in the gallery.
class GallerySource final : public engine::FileSource {
public:
  std::optional<std::string> Read(std::string_view path) const override;
  std::vector<std::string> List() const override { return {}; }

private:
  art::Gallery gallery_;
};
