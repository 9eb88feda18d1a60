/*
 * Finds, lists and draws pictures by names such as "folder/name". The constructor loads four texts
 * into members, and the const methods work from these and from the files in the folder. Draw
 * splits the name and lets DrawNamed choose the way of drawing by folder; a folder without a rule
 * of its own is read as a text whose figures come from Cast. Scenes go through Draw once more for
 * each layer, while banners and posters get their figure from Bust.
 */
#include "tools/art/Gallery.h"

#include <algorithm>
#include <fstream>
#include <iterator>
#include <set>
#include <stdexcept>

#include "base/TextLines.h"
#include "tools/art/Cards.h"
#include "tools/art/Closeup.h"

namespace art {

namespace fs = std::filesystem;
using fmt::format;

namespace {

using Painter = Drawing (*)(const FighterLook&);
// The keys are folder names: Folders offers them, List fills them with the fighters, and DrawNamed
// calls the painter. A new entry here serves all three. The lambda gives PiecePicture the
// one-argument form that Painter asks for.
const std::map<std::string, Painter> Painters = {
    {"cards", CardPicture},
    {"faces", FacePicture},
    {"fighters", FullPicture},
    {"panels", PanelPicture},
    {"pieces", [](const FighterLook& look) { return PiecePicture(look); }},
    {"portraits", Portrait},
};

// Of a place, the farthest first. "crossing-blue" is the crossing at another time: what it has no picture for
// is that of "crossing".
constexpr std::string_view Layers[] = {"-far", "-middle", "-near", "-light"};

// Returns a reference into the list, so the list must outlive its use. The message lacks the name,
// which Draw puts in front.
template <class T> const T& Find(const std::vector<T>& list, const std::string& name) {
  auto found = std::find_if(list.begin(), list.end(), [&](auto& one) { return one.name == name; });
  if (found == list.end()) throw std::runtime_error("no such picture");
  return *found;
}

// Runs a reader and puts the file's name before what it complains about.
template <class Function> auto Blaming(const std::string& name, Function read) {
  // Nested calls stack their names, the outermost first. An unknown coat gives "foes/wolf-pink:
  // beasts/wolf-pink: no such coat in colours.txt". Whatever the reader threw leaves here as a
  // runtime_error.
  try {
    return read();
  } catch (const std::exception& error) {
    throw std::runtime_error(format("{}: {}", name, error.what()));
  }
}

// "red body #5A1A48 paint #E8304A" on each line.
std::map<std::string, Palette> ReadCoats(std::string_view text) {
  std::map<std::string, Palette> coats;
  base::ForEachLine(text, "beasts/colours.txt", [&](const base::TextLine& line) {
    auto& words = line.words;
    // Word 0 is the coat, then part and colour alternate: body at 1, paint at 3. An odd word at
    // the end has no partner and is a fault. Several lines with the same coat add up, and a part
    // named again takes the later colour.
    for (size_t i = 1; i < words.size(); i += 2) {
      auto read = i + 1 < words.size() ? Colour::Parse(words[i + 1]) : std::nullopt;
      if (!read) throw std::invalid_argument(format("\"{}\" has no colour", words[i]));
      coats[std::string(words[0])][std::string(words[i])] = *read;
    }
  });
  return coats;
}

// "wolf-red" is wolf and red, "wolf" is wolf and nothing.
std::pair<std::string, std::string> SplitAtLastDash(const std::string& name) {
  // The last dash counts, so "home-night-far" gives "home-night" and "far".
  auto dash = name.rfind('-');
  if (dash == name.npos) return {name, ""};
  return {name.substr(0, dash), name.substr(dash + 1)};
}

// Every picture counts its clips and blends from 1; in one document they must differ.
std::string WithOwnIds(std::string svg, std::string_view prefix) {
  // Definitions and both kinds of reference need the same prefix, or a shape loses its blend or
  // clip: with "far", id="c1" becomes id="farc1" and url(#c1) becomes url(#farc1). The search goes
  // on behind each match, so nothing is prefixed twice.
  for (std::string_view before : {" id=\"", "url(#", "href=\"#"}) {
    for (size_t at = 0; (at = svg.find(before, at)) != svg.npos;) svg.insert(at += before.size(), prefix);
  }
  return svg;
}

std::string Lower(std::string_view name) {
  std::string lower(name);
  // std::tolower is undefined for negative values, which a plain char can hold; hence the cast.
  for (char& c : lower) c = char(std::tolower(uint8_t(c)));
  return lower;
}

}

Gallery::Gallery(fs::path folder) : folder_(std::move(folder)) {
  // Read needs folder_, which the initializer list has already set. An exception from any of the
  // four texts means that there is no gallery.
  fighters_ = ReadFighters(Read("fighters.txt"));
  stickers_ = ReadStickers(Read("stickers.txt"));
  banners_ = ReadBanners(Read("banners.txt"));
  coats_ = ReadCoats(Read("beasts/colours.txt"));
}

std::string Gallery::Read(const std::string& file) const {
  // Binary keeps the bytes as they are. The file is opened at each call, so a changed picture
  // shows at the next Draw, while the four texts stay as the constructor found them.
  std::ifstream stream(folder_ / file, std::ios::binary);
  if (!stream) throw std::runtime_error("no such picture");
  return std::string(std::istreambuf_iterator<char>(stream), {});
}

std::vector<std::string> Gallery::Folders() const {
  // Folders that need not exist on disk. "beasts" is missing here because it is a real directory,
  // which the loop below finds; naming it here too would list it twice.
  std::vector<std::string> folders = {"banners", "cutins",   "foes",   "posters",
                                      "scenes",  "stickers", "titles", "weapons"};
  for (auto& [name, painter] : Painters) folders.push_back(name);
  for (auto& entry : fs::directory_iterator(folder_)) {
    if (entry.is_directory()) folders.push_back(entry.path().filename());
  }
  std::sort(folders.begin(), folders.end());
  return folders;
}

// An unknown folder gives an empty list, not an error.
std::vector<std::string> Gallery::List(const std::string& folder) const {
  std::vector<std::string> names;
  auto add = [&](std::string_view name) { names.push_back(format("{}/{}", folder, name)); };
  if (Painters.contains(folder)) {
    for (auto& [name, look] : fighters_) add(name);
  } else if (folder == "stickers") {
    for (auto& sticker : stickers_) add(sticker.name);
  } else if (folder == "banners" || folder == "posters" || folder == "titles") {
    for (auto& banner : banners_) add(banner.name);
  } else if (folder == "scenes") {
    // A place has up to four layers but should be listed once, so a set gathers them: "home-far"
    // and "home-near" both give "home".
    std::set<std::string> places;
    for (auto& picture : List("places")) {
      auto [place, layer] = SplitAtLastDash(fs::path(picture).filename());
      // The dash is put back because the entries of Layers carry it. A name without a dash is
      // looked up as "-" and drops out.
      if (std::ranges::count(Layers, "-" + layer)) places.insert(place);
    }
    for (auto& place : places) add(place);
  } else if (folder == "cutins") {
    for (auto& [name, look] : fighters_) {
      // The whole name is put in lower case, the fighter's part too, but DrawNamed looks the
      // fighter up as written. Fighters' names must therefore be in lower case.
      for (auto& kind : base::EnumEntries<Closeup>) add(Lower(format("{}-{}", name, kind.name)));
    }
  } else if (folder == "weapons") {
    for (auto& weapon : base::EnumEntries<Weapon>) {
      if (weapon.value == Weapon::None) continue;
      for (auto& side : base::EnumEntries<Side>) add(Lower(format("{}-{}", weapon.name, side.name)));
    }
  } else {
    // Foes are drawn from the texts of the beasts. Only the files are listed, without their coats.
    fs::path texts = folder_ / (folder == "foes" ? "beasts" : folder);
    if (!fs::is_directory(texts)) return names;
    for (auto& entry : fs::directory_iterator(texts)) {
      if (entry.path().extension() == ".svg") add(entry.path().stem().string());
    }
    // A directory is walked in no particular order.
    std::sort(names.begin(), names.end());
  }
  return names;
}

bool Gallery::HasBeast(const std::string& name) const {
  // What follows the last dash is taken for a coat, so the file name of a beast must not contain a
  // dash itself.
  auto [beast, coat] = SplitAtLastDash(name);
  return fs::exists(folder_ / "beasts" / (beast + ".svg")) && (coat.empty() || coats_.contains(coat));
}

Drawing Gallery::Draw(const std::string& name, const Palette& palette, std::string_view words) const {
  return Blaming(name, [&] {
    fs::path path = name;
    return DrawNamed(path.parent_path(), path.filename(), palette, words);
  });
}

Drawing Gallery::DrawNamed(const std::string& folder, const std::string& name, const Palette& palette,
                           std::string_view words) const {
  // Palette and words reach only ReadDrawing at the end; the folders handled before it ignore
  // them.
  if (auto painter = Painters.find(folder); painter != Painters.end())
    return painter->second(fighters_.At(name));
  if (folder == "stickers") {
    const Sticker& sticker = Find(stickers_, name);
    return DrawSticker(sticker, fighters_.At(sticker.fighter));
  }
  // Twice the size of the home screen's carousel.
  if (folder == "banners") return DrawBanner(name, 1024, 412);
  if (folder == "posters") {
    // The upper half of the login sheet; its title is a picture of its own.
    Banner banner = Find(banners_, name);
    // Works on a copy, since the banner in banners_ must keep its words for the titles.
    banner.small = banner.big = "";
    Brush brush;
    // The member DrawBanner hides the free function of that name, hence art::. Bust and banner
    // share one brush so that their ids do not clash.
    return art::DrawBanner(banner, brush, Bust(brush, banner.who), 1024, 730);
  }
  if (folder == "titles") return DrawTitle(Find(banners_, name));
  if (folder == "scenes") return DrawScene(name);
  if (folder == "beasts" || folder == "foes") {
    Brush brush;
    Beast beast = ReadBeast(brush, name);
    return folder == "beasts" ? BeastPicture(beast) : FoePicture(brush, beast);
  }
  auto [first, second] = SplitAtLastDash(name);
  if (folder == "weapons") {
    auto weapon = base::ParseEnum<Weapon>(first);
    auto side = base::ParseEnum<Side>(second);
    if (!weapon || !side) throw std::runtime_error("no such weapon");
    return WeaponPicture(*weapon, *side);
  }
  if (folder == "cutins") {
    // Splitting at the last dash lets a fighter's name have dashes of its own, as no kind of
    // close-up can contain one.
    auto kind = base::ParseEnum<Closeup>(second);
    if (!kind) throw std::runtime_error("no such close-up");
    return DrawCloseup(fighters_.At(first), *kind);
  }
  auto cast = [this](Brush& brush, const std::string& who, const std::string& stance,
                     const std::string& mood) { return Cast(brush, who, stance, mood); };
  return ReadDrawing(Read(format("{}/{}.svg", folder, name)), palette, cast, words);
}

Drawing Gallery::DrawScene(const std::string& place) const {
  Drawing scene;
  std::string svg;
  // Later layers cover earlier ones, so the order of Layers matters. For "crossing-blue" each
  // layer is sought as "crossing-blue-far" first, then as "crossing-far", and is left out if
  // neither exists.
  for (auto layer : Layers) {
    auto usual = SplitAtLastDash(place).first;
    auto isDrawn = [&](auto& name) { return fs::exists(folder_ / format("places/{}{}.svg", name, layer)); };
    if (!isDrawn(place) && !isDrawn(usual)) continue;
    auto drawing = Draw(format("places/{}{}", isDrawn(place) ? place : usual, layer));
    svg += WithOwnIds(drawing.svg, layer.substr(1));
    // The last layer found sets the size of the scene, so all layers should have the same size.
    scene.width = drawing.width, scene.height = drawing.height;
  }
  if (svg.empty()) throw std::runtime_error("no such place");
  return Frame(0, 0, scene.width, scene.height, svg);
}

Beast Gallery::ReadBeast(Brush& brush, const std::string& name) const {
  return Blaming("beasts/" + name, [&] {
    auto [beast, coat] = SplitAtLastDash(name);
    if (!coat.empty() && !coats_.contains(coat)) throw std::runtime_error("no such coat in colours.txt");
    return art::ReadBeast(brush, Read(format("beasts/{}.svg", beast)),
                          coat.empty() ? Palette{} : coats_.at(coat));
  });
}

std::string Gallery::Cast(Brush& brush, const std::string& who, const std::string& stance,
                          const std::string& mood) const {
  // Fighters come first: a beast with a fighter's name cannot be reached here. For a beast, stance
  // and mood are ignored.
  const FighterLook* look = fighters_.Find(who);
  if (!look) return Assemble(ReadBeast(brush, who), {});
  // Both branches become an optional, which is empty only if the given word was not understood. An
  // empty word means the fighter's usual stance, and below a plain face.
  auto pose = stance.empty() ? look->stance : base::ParseEnum<Stance>(stance);
  auto face = mood.empty() ? Expression::Plain : base::ParseEnum<Expression>(mood);
  if (!pose || !face) throw std::runtime_error(format("\"{}\" is no stance or \"{}\" no mood", stance, mood));
  return Figure(brush, *look, *pose, *face);
}

std::string Gallery::Bust(Brush& brush, const std::string& who) const {
  // Moving down by 370 and dividing by 400 puts the crown at (-570 + 370) / 400 = -0.5 and the
  // armband at (-170 + 370) / 400 = 0.5.
  if (const FighterLook* look = fighters_.Find(who)) {
    // The crown lies at -570, the armband at -170; what hangs lower is cut off.
    return Scale(Move(Figure(brush, *look, Stance::Card), 10, 370), 1 / 400., 1 / 400.);
  }
  // By the same sum, -455 to 25 in a beast's own measure becomes -0.5 to 0.5.
  return Scale(Move(Assemble(ReadBeast(brush, who), {}), 0, 215), 1 / 480., 1 / 480.);
}

Drawing Gallery::DrawBanner(const std::string& name, double width, double height) const {
  const Banner& banner = Find(banners_, name);
  Brush brush;
  return art::DrawBanner(banner, brush, Bust(brush, banner.who), width, height);
}

}
