#pragma once

// The pictures in content/pictures are SVG text with a few elements more, one for each stroke of the brush,
// so that an outline is written once and its ink, light and shadow follow from it:
//
//   <cel d="M…" fill="#E8304A" rim="#FFF" depth="12">drawn on it</cel>   also line, turn, ink, lit
//   <glow x="0" y="4" r="62" fill="#FFD23A" opacity=".5"/>
//   <fade d="M…" colours="#15123A #FFC08A/.5" y="0 900"/>                x="0 900" blends sideways
//   <plate d="M…" top="#FFE873" low="#FF9F2E"/>                          also line, edge, drop
//   <dots width="960" height="112" step="16" r="6.5"/>                   halftone
//   <tape x="0" y="0" width="64" height="16"/>                           warning tape
//   <neon d="M…" width="7" fill="#FF4FA3"/>                              a lit line
//   <ink d="M…"/>                                                        the silhouette under a limb
//   <say x="0" y="0" size="46" weight="900" anchor="middle" line="9" skew="6">出撃</say>
//   <say …><words>称号</words></say>                                     unless who draws it has others
//   <shape name="paw">…</shape>                                          drawn only by the next one
//   <put shape="paw" x="0" y="9" scale="2" turn="8" flip="1" tint="$body*.5"/>
//   <who name="ren" stance="card" mood="joy" x="540" y="900" scale="1"/> a fighter by the hips, or a beast
//
// The root may name colours (main="#FFB020") that the picture uses as fill="$main", "$main*.3" for its
// shadow, "$main+.5" lighter or "$main-.6" towards ink. Who draws the picture can replace them: one tape
// serves all rarities. The root's borders="left top right bottom" never stretch in a nine-sliced picture.

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "tools/art/Brush.h"

namespace pugi {
class xml_node;
}

namespace art {

using Palette = std::map<std::string, Colour, std::less<>>;
// Draws somebody whom a picture names: who, stance, mood; the last two may be empty.
using Casting =
    std::function<std::string(Brush&, const std::string&, const std::string&, const std::string&)>;

// Throws std::runtime_error that says what is wrong, and where in the text.
Drawing ReadDrawing(std::string_view text, const Palette& palette = {}, const Casting& casting = {},
                    std::string_view words = {});

// The colours that a picture names, where the palette doesn't replace them.
Palette RootColours(const pugi::xml_node& root, Palette palette);

// Turns the children of one element into plain SVG.
class Expander {
public:
  Expander(Brush& brush, Palette palette, Casting casting = {}, std::string_view words = {})
      : brush_(brush), palette_(std::move(palette)), casting_(std::move(casting)), words_(words) {}

  std::string Children(const pugi::xml_node& parent);
  Colour ReadColour(std::string_view text) const;

private:
  std::string Element(const pugi::xml_node& node);
  std::string Cel(const pugi::xml_node& node);
  // Draws a shape that stands at the root, with its own $tint.
  std::string Put(const pugi::xml_node& node);
  std::string Who(const pugi::xml_node& node);
  std::string Plain(const pugi::xml_node& node);

  Brush& brush_;
  Palette palette_;
  Casting casting_;
  std::string words_;
  int depth_ = 0; // of shapes within shapes
};

}
