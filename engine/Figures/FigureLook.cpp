#include "engine/Figures/FigureLook.h"

#include <algorithm>

#include "base/TextLines.h"

namespace engine {

namespace {

// Their order is that of FigureSide, since Load stores by this index and View reads by the side.
// Even ones are fronts and odd ones backs.
constexpr std::string_view Sides[] = {"front", "back", "front-right", "back-right"};

// Reads a line's words one after the other.
class Words {
public:
  explicit Words(const base::TextLine& line) : words_(line.words) {}
  std::string_view Next() {
    if (at_ == words_.size()) throw std::invalid_argument("more words expected");
    return words_[at_++];
  }
  Vec2 Pair() {
    float x = ReadNumber(Next());
    return {x, ReadNumber(Next())};
  }

private:
  const std::vector<std::string_view>& words_;
  std::size_t at_ = 0;
};

}

int FigureView::FindBone(std::string_view name) const {
  auto bone = std::ranges::find(bones, name, &Bone::name);
  return bone == bones.end() ? -1 : int(bone - bones.begin());
}

// A bone also hangs from itself, so a part on the very bone counts as well.
bool FigureView::Hangs(int bone, int from) const {
  while (bone >= 0 && bone != from) bone = bones[std::size_t(bone)].parent;
  return bone >= 0;
}

FigureView ReadFigureView(std::string_view text, const std::string& file, Bundle& bundle) {
  FigureView view;
  float scale = 1;
  // Keeps the slash, as in "a/b/" for "a/b/figure.txt"; without any slash, rfind's npos + 1 is 0
  // and the folder is empty.
  std::string folder = file.substr(0, file.rfind('/') + 1);
  auto find = [&](std::string_view name) {
    int bone = view.FindBone(name);
    if (bone < 0) throw std::invalid_argument("no such bone: " + std::string(name));
    return bone;
  };
  base::ForEachLine(text, file, [&](const base::TextLine& line) {
    Words words(line);
    auto kind = words.Next();
    if (kind == "scale") {
      scale = ReadNumber(words.Next());
      // Put this way round, the check also turns away a NaN.
      if (!(scale > 0)) throw std::invalid_argument("a scale is larger than 0");
    } else if (kind == "clips") {
      view.clips = words.Next();
    } else if (kind == "colour") {
      view.colour = ReadColour(words.Next(), {});
    } else if (kind == "bone") {
      FigureView::Bone bone{.name = std::string(words.Next())};
      auto parent = words.Next();
      if (parent != "-") bone.parent = find(parent);
      bone.joint = words.Pair();
      view.bones.push_back(std::move(bone));
    } else if (kind == "part" || kind == "swap") {
      FigureView::Part part{.name = std::string(words.Next())};
      part.bone = std::size_t(find(words.Next()));
      // The scale counts for parts and swaps on the lines after it, not for joints, soles or
      // marks. At scale 2, corner 100 40 and size 60 80 give a place from (50, 20) to (80, 60).
      Vec2 corner = words.Pair() / scale, size = words.Pair() / scale;
      part.place = {corner, corner + size};
      part.sprite = bundle.FindSprite(folder + part.name);
      // Figure::Build uses the sprite without asking, so a part must not get by without one.
      if (!part.sprite) throw std::invalid_argument("there is no picture of it");
      if (kind == "part")
        view.parts.push_back(std::move(part));
      else
        view.swaps[part.name] = part;
    } else if (kind == "sole") {
      FigureView::Sole sole{.bone = std::size_t(find(words.Next()))};
      sole.place = words.Pair();
      sole.radius = ReadNumber(words.Next());
      view.soles.push_back(sole);
    } else if (kind == "mark") {
      FigureView::Mark mark{.name = std::string(words.Next())};
      auto bone = words.Next();
      if (bone != "ground") mark.bone = find(bone);
      mark.place = words.Pair();
      view.marks.push_back(std::move(mark));
    } else {
      throw std::invalid_argument("a figure has no " + std::string(kind));
    }
  });
  return view;
}

std::shared_ptr<FigureLook> FigureLook::Load(Bundle& bundle, std::string_view folder) {
  auto look = std::make_shared<FigureLook>();
  auto read = [&](const std::string& folder) {
    return bundle.Find<FigureView>(folder + "/figure.txt",
                                   [&](const std::string& text, const std::string& file) {
                                     return std::make_shared<FigureView>(ReadFigureView(text, file, bundle));
                                   });
  };
  look->views_[0] = read(std::string(folder));
  if (!look->views_[0]) return nullptr;
  if (!folder.ends_with(Sides[0])) return look;
  // Leaves "knight/" of "knight/front", to which the other sides' names are added. A folder with
  // another ending has been returned above with its single view.
  folder.remove_suffix(Sides[0].size());
  for (std::size_t i = 1; i < look->views_.size(); ++i) {
    std::string side = std::string(folder) + std::string(Sides[i]);
    // Beasts are painted from one side only.
    if (!bundle.ReadFile(side + "/figure.txt")) continue;
    auto view = read(side);
    // All sides share the front's poses.
    if (view && view->bones.size() == look->views_[0]->bones.size()) look->views_[i] = view;
  }
  return look;
}

// A missing right side is shown by its left one, which the figure mirrors: back-right is 3, and 3
// % 2 gives 1, the back. If that is missing too, the front serves, which Load has made sure of.
const FigureView& FigureLook::View(FigureSide side) const {
  if (auto& exact = views_[std::size_t(side)]) return *exact;
  auto& mirrored = views_[std::size_t(side) % 2];
  return mirrored ? *mirrored : *views_[0];
}

}
