#include "tools/look/ContentSource.h"

#include <fmt/ranges.h>

#include "base/Home.h"
#include "base/Task.h"
#include "base/Utf.h"
#include "tools/art/Image.h"

namespace look {

namespace {
constexpr std::string_view Index = "pictures.sprites";
}

ContentSource::ContentSource(const std::string& folder)
    : gallery_(folder + "/pictures"), templates_(folder + "/templates"), folder_(folder) {
  std::vector<std::pair<std::string, std::string>> sprites;
  for (std::string group : {"ui", "icons", "items", "effects", "grounds", "places"}) {
    for (auto& picture : gallery_.List(group)) {
      auto name = picture.substr(picture.rfind('/') + 1);
      bool isSign = name.starts_with("class-") || name.starts_with("side-");
      if (group == "icons" && !isSign) name = "icon-" + name;
      if (group == "items") name = "item-" + name;
      if (group == "effects") name = "effect-" + name;
      if (group == "places" || group == "grounds") name = picture;
      sprites.emplace_back(name, picture);
    }
  }
  std::vector<base::Task<std::string>> lines;
  for (auto& [name, picture] : sprites) {
    pictures_[base::ToLower(picture) + ".png"] = picture;
    lines.push_back(base::Run([this, name, picture] {
      art::Drawing drawing = gallery_.Draw(picture);
      return fmt::format("{} {}.png 0 0 {} {} border {} margin {}\n", name, picture, drawing.width,
                         drawing.height, fmt::join(drawing.borders, " "), fmt::join(drawing.margins, " "));
    }));
  }
  for (auto& line : lines) index_ += line.Result();
}

std::optional<std::string> ContentSource::Read(std::string_view path) const {
  auto name = base::ToLower(path);
  if (name == Index) return index_;
  if (name == "theme.txt") return base::ReadFile(folder_ + "/theme.txt");
  auto picture = pictures_.find(name);
  if (picture == pictures_.end()) return templates_.Read(path);
  return art::EncodePng(art::Rasterise(gallery_.Draw(picture->second)));
}

std::vector<std::string> ContentSource::List() const {
  auto paths = templates_.List();
  paths.emplace_back(Index);
  return paths;
}

}
