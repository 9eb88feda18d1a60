/*
 * Draws a picture on each read: fighters/ren.png is looked up as fighters/ren in the folder
 * fighters, and a name that isn't listed gives nullopt.
 */
#include "tools/strip/GallerySource.h"

#include <algorithm>

#include "tools/art/Image.h"

std::optional<std::string> GallerySource::Read(std::string_view path) const {
  if (!path.ends_with(".png")) return std::nullopt;
  std::string name(path.substr(0, path.size() - 4)), folder = name.substr(0, name.find('/'));
  if (name == folder) return std::nullopt;
  auto names = gallery_.List(folder);
  if (std::ranges::find(names, name) == names.end()) return std::nullopt;
  return art::EncodePng(art::Rasterise(gallery_.Draw(name)));
}
