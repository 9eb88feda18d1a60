#include "tools/pack/Pages.h"

#include <algorithm>
#include <cstring>

#include <fmt/format.h>
#include <fmt/ranges.h>

namespace pack {

namespace {

// Any graphics chip takes pages of this size.
constexpr int PageSize = 2048;
// So that no sprite bleeds into its neighbour when it is scaled.
constexpr int Gap = 2;

struct Place {
  int page, x, y;
};

void Copy(const art::Image& image, art::Image& page, int x, int y) {
  for (int row = 0; row < image.height; ++row) {
    std::memcpy(&page.pixels[(std::size_t(y + row) * page.width + x) * 4],
                &image.pixels[std::size_t(row) * image.width * 4], std::size_t(image.width) * 4);
  }
}

}

PackedFiles MakePages(std::string_view name, std::vector<SpritePicture> sprites) {
  std::sort(sprites.begin(), sprites.end(), [](auto& a, auto& b) {
    return a.image.height != b.image.height ? a.image.height > b.image.height : a.name < b.name;
  });
  // Rows from the left, each as high as its first sprite.
  std::vector<Place> places;
  std::vector<art::Image> pages;
  int x = 0, y = 0, rowHeight = 0;
  for (auto& [sprite, image, border, margin] : sprites) {
    if (!pages.empty() && x + image.width > pages.back().width) x = 0, y += rowHeight + Gap, rowHeight = 0;
    if (pages.empty() || image.width > pages.back().width || y + image.height > PageSize) {
      pages.push_back({.width = std::max(PageSize, image.width)});
      x = y = rowHeight = 0;
    }
    places.push_back({int(pages.size()) - 1, x, y});
    x += image.width + Gap;
    rowHeight = std::max(rowHeight, image.height);
    pages.back().height = std::max(pages.back().height, y + image.height);
  }
  for (auto& page : pages) page.pixels.resize(std::size_t(page.width) * page.height * 4);

  PackedFile index{fmt::format("{}.sprites", name), ""};
  auto folder = name.rfind('/') == std::string_view::npos ? name : name.substr(name.rfind('/') + 1);
  for (std::size_t i = 0; i < sprites.size(); ++i) {
    auto& [sprite, image, border, margin] = sprites[i];
    auto [page, left, top] = places[i];
    Copy(image, pages[std::size_t(page)], left, top);
    index.content += fmt::format("{} {}-{}.png {} {} {} {}", sprite, folder, page + 1, left, top, image.width,
                                 image.height);
    for (auto& [word, edge] : {std::pair("border", border), std::pair("margin", margin)}) {
      if (edge != std::array<int, 4>{}) index.content += fmt::format(" {} {}", word, fmt::join(edge, " "));
    }
    index.content += '\n';
  }
  PackedFiles files{std::move(index)};
  for (std::size_t i = 0; i < pages.size(); ++i) {
    files.push_back({fmt::format("{}-{}.png", name, i + 1), art::EncodePng(pages[i])});
  }
  return files;
}

}
