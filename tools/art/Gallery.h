#pragma once

// Every picture of the game by name. "icons/home" is a text in content/pictures; the other folders are drawn
// for each fighter, beast, sticker or banner:
//
//   fighters pieces cards portraits    ren, shion …, as content/pictures/fighters.txt names them
//   faces panels                       the same in battle: who is on the board, who is chosen
//   beasts foes                        the whole beast; its face as an icon; wolf-red is the wolf in red
//   weapons                            katana-law: kind and side
//   cutins                             ren-eyes, ren-duo0 …: see Closeup.h
//   stickers banners                   as their texts name them; DrawBanner gives other sizes
//   posters titles                     a banner's picture and its words apart, for the login sheet
//   scenes                             home-night: the layers of a place in one picture
//
// A gallery is read once and may then be used from any number of threads.

#include <filesystem>

#include "tools/art/Banners.h"
#include "tools/art/Beast.h"
#include "tools/art/Fighter.h"
#include "tools/art/Stickers.h"

namespace art {

class Gallery {
public:
  // Throws std::invalid_argument with file and line of a fault.
  explicit Gallery(std::filesystem::path folder = "content/pictures");

  const base::Dictionary<std::string, FighterLook>& Fighters() const { return fighters_; }
  std::vector<std::string> Folders() const;
  // The names of all pictures in a folder.
  std::vector<std::string> List(const std::string& folder) const;

  // Palette and words replace those that a text names, see Markup.h. Throws std::runtime_error with the
  // picture's name.
  Drawing Draw(const std::string& name, const Palette& palette = {}, std::string_view words = {}) const;
  Drawing DrawBanner(const std::string& name, double width, double height) const;
  // "wolf", or "wolf-red" in one of the coats of beasts/colours.txt.
  Beast ReadBeast(Brush& brush, const std::string& name) const;
  bool HasBeast(const std::string& name) const;

private:
  std::string Read(const std::string& file) const;
  Drawing DrawNamed(const std::string& folder, const std::string& name, const Palette& palette,
                    std::string_view words) const;
  Drawing DrawScene(const std::string& place) const;
  std::string Cast(Brush& brush, const std::string& who, const std::string& stance,
                   const std::string& mood) const;
  // A fighter's head and shoulders, or a whole beast, 1 high around 0 0.
  std::string Bust(Brush& brush, const std::string& who) const;

  std::filesystem::path folder_;
  base::Dictionary<std::string, FighterLook> fighters_;
  std::vector<Sticker> stickers_;
  std::vector<Banner> banners_;
  std::map<std::string, Palette> coats_;
};

}
