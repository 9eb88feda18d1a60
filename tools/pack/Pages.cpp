#include "tools/pack/Pages.h"

#include <algorithm>
#include <cstring>

#include <fmt/format.h>
#include <fmt/ranges.h>

namespace pack {

namespace {

// Any graphics chip takes pages of this size.
constexpr int PageSize = 2048;
// So that no sprite bleeds into its neighbour when it is shown down to a quarter of its size.
constexpr int Gap = 4;

struct Place {
  int page, x, y;
};

// One page while it is filled from the top. It knows for each column how far down that is taken, and puts a
// sprite where it can lie highest; what stays free above it is lost.
class PageRoom {
public:
  explicit PageRoom(int width) : width_(width), steps_{{0, 0}} {}

  // Takes the room for a sprite; false when the page has none. A page takes its first sprite whatever its
  // height.
  bool Add(int width, int height, int& x, int& y) {
    x = -1;
    for (std::size_t first = 0; first < steps_.size() && steps_[first].x + width <= width_; ++first) {
      int taken = 0;
      for (std::size_t i = first; i < steps_.size() && steps_[i].x < steps_[first].x + width + Gap; ++i)
        taken = std::max(taken, steps_[i].taken);
      if (x < 0 || taken < y) x = steps_[first].x, y = taken;
    }
    if (x < 0 || (y > 0 && y + height > PageSize)) return false;
    Take(x, x + width + Gap, y + height + Gap);
    usedHeight_ = std::max(usedHeight_, y + height);
    return true;
  }
  int Width() const { return width_; }
  int UsedHeight() const { return usedHeight_; }

private:
  // From x to the next step, the columns are taken down to there.
  struct Step {
    int x, taken;
  };

  void Take(int from, int to, int taken) {
    auto behind = std::ranges::find_if(steps_, [to](auto& step) { return step.x > to; });
    Step rest{to, std::prev(behind)->taken};
    std::erase_if(steps_, [&](auto& step) { return step.x >= from && step.x <= to; });
    auto next = std::ranges::find_if(steps_, [from](auto& step) { return step.x > from; });
    next = std::next(steps_.insert(next, {from, taken}));
    if (to < width_) steps_.insert(next, rest);
  }

  int width_, usedHeight_ = 0;
  std::vector<Step> steps_;
};

struct Layout {
  std::vector<Place> places;
  std::vector<PageRoom> pages;

  // Pages first, then pixels.
  auto Cost() const {
    int64_t pixels = 0;
    for (auto& page : pages) pixels += int64_t(page.Width()) * page.UsedHeight();
    return std::pair(pages.size(), pixels);
  }
};

Layout LayOut(const std::vector<SpritePicture>& sprites, int pageWidth) {
  Layout layout;
  for (auto& sprite : sprites) {
    auto& image = sprite.image;
    Place place{0, 0, 0};
    auto fits = [&](auto& page) { return page.Add(image.width, image.height, place.x, place.y); };
    auto page = std::ranges::find_if(layout.pages, fits);
    place.page = int(page - layout.pages.begin());
    if (page == layout.pages.end()) fits(layout.pages.emplace_back(std::max(pageWidth, image.width)));
    layout.places.push_back(place);
  }
  return layout;
}

// A page takes its whole size in memory, so its width is tried out too.
Layout FindSmallest(const std::vector<SpritePicture>& sprites) {
  constexpr int Step = 128;
  int widest = 0;
  for (auto& sprite : sprites) widest = std::max(widest, sprite.image.width);
  auto smallest = LayOut(sprites, PageSize);
  for (int width = widest; width < PageSize; width += Step) {
    auto other = LayOut(sprites, width);
    if (other.Cost() < smallest.Cost()) smallest = std::move(other);
  }
  return smallest;
}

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
  auto layout = FindSmallest(sprites);
  std::vector<art::Image> pages;
  for (auto& page : layout.pages) {
    auto& image = pages.emplace_back(art::Image{.width = page.Width(), .height = page.UsedHeight()});
    image.pixels.resize(std::size_t(image.width) * image.height * 4);
  }

  PackedFile index{fmt::format("{}.sprites", name), ""};
  auto folder = name.rfind('/') == std::string_view::npos ? name : name.substr(name.rfind('/') + 1);
  for (std::size_t i = 0; i < sprites.size(); ++i) {
    auto& [sprite, image, border, margin] = sprites[i];
    auto [page, left, top] = layout.places[i];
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
