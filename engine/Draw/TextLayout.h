#pragma once

// A text in its lines. The layout is counted in the caller's units and doesn't depend on the screen; only
// Fill, which makes the letters' quads, asks how many pixels a unit has.
//
// Lines break by Japanese rules: between any two characters, but never before a closing bracket, a full stop
// or a small kana, never after an opening bracket, and not inside a Latin word. CR LF, LF and CR are line
// ends. Centred lines are about as long as each other, and rather end with a word: none holds a last syllable
// alone.
//
// With markup on, <b>, <i>, <size=40>, <color=#FF5A3C>, <color=red> and their closing tags shape the text. A
// tag that is never closed holds to the end, so a text may be shown letter by letter. Everything else is
// shown as it stands.

#include <limits>
#include <memory>
#include <string_view>
#include <vector>

#include "base/Enum.h"
#include "engine/Draw/Mesh.h"
#include "engine/Draw/Texture.h"

namespace engine {

class GlyphPage;

ENUM(TextAnchor, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft,
     LowerCenter, LowerRight)

struct TextStyle {
  float size = 36;
  int weight = 800;
  Colour colour;
  // From base line to base line, as a multiple of the size.
  float lineHeight = 1.4f;
  // Width of the ink line's stroke as a fraction of the size; half of it lies outside the letters. 0 for
  // none.
  float outline = 0;
  bool markup = true;
  TextAnchor anchor = TextAnchor::MiddleCenter;

  bool operator==(const TextStyle&) const = default;
};

class TextLayout {
public:
  static constexpr float NoLimit = std::numeric_limits<float>::infinity();

  TextLayout() = default;
  // Throws std::runtime_error when there is no font.
  TextLayout(std::string_view text, const TextStyle& style, float width = NoLimit);

  // The widest line, without blanks at its end, and the height of all lines.
  Vec2 Size() const { return size_; }

  // Makes the quads for a text that lies in `place`, and returns the page that they show. Six vertices a
  // character, in the order of the text, those of tags included as empty quads; none for line ends, for
  // blanks at a line's end and for the space " ".
  std::shared_ptr<Texture> Fill(Mesh& mesh, Rect place, float pixelsPerUnit = 1) const;

  // One of the text's characters (UTF-32), tags included.
  struct Character {
    char32_t code = 0;
    // A tag's characters take no place. Blanks don't count at a line's end.
    bool isTag = false, isBlank = false, isEmpty = true;
    // It belongs to the character before it.
    bool isAttached = false;
    // Odd where letters run from right to left, by the Unicode Bidirectional Algorithm.
    uint8_t level = 0;
    uint32_t look = 0, glyph = 0, line = 0;
    // From the line's left end.
    float x = 0, width = 0;
    Vec2 shift{0, 0};
  };
  struct Line {
    // The first character; the line ends where the next begins.
    uint32_t first = 0;
    float width = 0, height = 0;
    // From the text's upper edge down to the middle of the line, and the largest size in it.
    float middle = 0, size = 0;
  };
  const std::vector<Character>& Characters() const { return characters_; }
  const std::vector<Line>& Lines() const { return lines_; }
  // Where a line's left end lies, at half its height, when the text is put into `place`: for carets and
  // selections.
  Vec2 Start(const Line& line, Rect place) const;

private:
  // How a run of characters looks.
  struct Look {
    float size;
    int weight;
    Colour32 colour;
    bool leans;
    bool operator==(const Look&) const = default;
  };

  void Parse(std::string_view text);
  void FindLevels();
  void Shape();
  void Break(float width);
  // Where the lines of a paragraph begin when each takes all that fits; and when they are even, but not more.
  // The latter gives none where a word would have to be parted.
  std::vector<std::size_t> FullLines(std::size_t first, std::size_t end, float width) const;
  std::vector<std::size_t> EvenLines(std::size_t first, std::size_t end, float width) const;
  void EndLine(std::size_t first, std::size_t end);
  void PlaceRightToLeft(std::size_t first, std::size_t end);
  bool TryFill(Mesh& mesh, Rect place, float pixelsPerUnit, float largest, GlyphPage& page) const;

  TextStyle style_;
  std::vector<Character> characters_;
  std::vector<Look> looks_;
  std::vector<Line> lines_;
  Vec2 size_{0, 0};
};

}
