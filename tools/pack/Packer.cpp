#include "tools/pack/Packer.h"

#include <algorithm>

#include <fmt/format.h>

#include "base/Home.h"
#include "tools/pack/Pages.h"
#include "tools/pack/Pictures.h"
#include "tools/pack/World.h"

namespace pack {

namespace {

namespace fs = std::filesystem;

// Folders of content/ that are sources only; the files of all others are read by the game as they are.
constexpr std::string_view Sources[] = {"tables", "pictures", "server"};
// Templates name each other without their folder: "parts/button".
constexpr std::string_view Templates = "templates";

std::vector<fs::path> FilesBelow(const fs::path& folder) {
  std::vector<fs::path> files;
  for (auto& entry : fs::recursive_directory_iterator(folder)) {
    if (entry.is_regular_file()) files.push_back(entry.path());
  }
  std::sort(files.begin(), files.end());
  return files;
}

// Draws sets of pictures. A set is drawn anew when a text that it is drawn from changes.
class Painter {
public:
  explicit Painter(const fs::path& folder)
      : folder_(folder), gallery_(std::make_shared<art::Gallery>(folder)) {
    for (auto& entry : fs::directory_iterator(folder)) {
      if (entry.is_regular_file()) people_ += base::ReadFile(entry.path());
    }
  }

  const art::Gallery& Gallery() const { return *gallery_; }

  // Pages lie under `page`, single pictures under their own name; `folder` comes before both.
  Job Draw(const PictureSet& set, const std::string& folder, const std::string& page) const {
    std::string sources = PackerFingerprint() + folder + page;
    for (auto& [name, picture, palette] : set.pictures) {
      sources += fmt::format("\n{} {}", name, picture);
      for (auto& [colour, value] : palette) sources += fmt::format(" {}={}", colour, value);
      auto text = folder_ / (picture + ".svg");
      sources += fs::exists(text) ? base::ReadFile(text) : people_;
    }
    return {Fingerprint(sources), [set, folder, page, gallery = gallery_] {
              std::vector<SpritePicture> sprites;
              for (auto& [name, picture, palette] : set.pictures) {
                auto drawing = gallery->Draw(picture, palette);
                SpritePicture sprite{name, art::Rasterise(drawing)};
                std::copy(std::begin(drawing.borders), std::end(drawing.borders), sprite.border.begin());
                std::copy(std::begin(drawing.margins), std::end(drawing.margins), sprite.margin.begin());
                sprites.push_back(std::move(sprite));
              }
              if (sprites.size() > 1) return MakePages(folder + page, std::move(sprites));
              return PackedFiles{{folder + sprites[0].name + ".png", art::EncodePng(sprites[0].image)}};
            }};
  }

private:
  fs::path folder_;
  std::shared_ptr<const art::Gallery> gallery_;
  // Fighters, stickers and banners: whatever is drawn by name.
  std::string people_;
};

}

std::vector<Job> BuiltInJobs(const fs::path& content) {
  std::vector<Job> jobs;
  for (auto& entry : fs::directory_iterator(content)) {
    auto name = entry.path().filename().string();
    if (std::find(std::begin(Sources), std::end(Sources), name) != std::end(Sources)) continue;
    for (auto& file : entry.is_directory() ? FilesBelow(entry.path()) : std::vector{entry.path()}) {
      auto root = name == Templates ? content / Templates : content;
      PackedFile packed{file.lexically_relative(root).generic_string(), base::ReadFile(file)};
      jobs.push_back(
          {Fingerprint(packed.path + '\n' + packed.content), [packed] { return PackedFiles{packed}; }});
    }
  }
  Painter painter(content / "pictures");
  for (auto& set : BuiltInPictures(painter.Gallery())) jobs.push_back(painter.Draw(set, "", set.name));
  return jobs;
}

Packer::Packer(const fs::path& content, base::DateTime today, Problems& problems) {
  auto world = World::Read(content / "tables", today, problems);
  CheckColumns(world, problems);
  CheckWorld(world, problems);
  Painter painter(content / "pictures");
  auto sets = WorldPictures(world, painter.Gallery(), problems);
  if (!problems.empty()) return;
  builtIn_ = BuiltInJobs(content);
  for (auto& set : sets) server_.push_back(painter.Draw(set, set.name + "/", "sprites"));
}

void Packer::Pack(const fs::path& target, const Cache& cache,
                  const std::function<void(std::size_t done, std::size_t all)>& progress) const {
  auto all = builtIn_.size() + server_.size();
  FillFolder(target / "built-in", builtIn_, cache, [&](std::size_t done) { progress(done, all); });
  FillFolder(target / "server", server_, cache,
             [&](std::size_t done) { progress(builtIn_.size() + done, all); });
}

}
