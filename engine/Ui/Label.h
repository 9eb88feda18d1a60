#pragma once

// A text in a frame. Its style is a role of the theme ("title", "body"), which gives size and weight; what
// the label says itself goes before it. The text is laid out again only when it, its style or the frame's
// size changes.

#include "base/Text.h"
#include "engine/Draw/TextLayout.h"
#include "engine/Ui/Graphic.h"

namespace engine {

// Size and weight of letters. In templates the name of a role: `title = 50 900` in the theme.
struct TextRole {
  float size = 36;
  int weight = 800;

  static TextRole Named(std::string_view role);
};
template <> struct FieldText<TextRole> {
  static void Read(TextRole& value, std::string_view text, const FieldContext& context);
};

// A player's text made safe to put into a text with markup: its "<" opens no tag.
std::string Literal(std::string_view text);

class Label : public Graphic {
public:
  // Taps go through a text unless its template says otherwise.
  Label() { blocksTaps = false; }

  const base::Text& GetText() const { return text; }
  void SetText(base::Text value);

  TextRole style;
  // 0 leaves them to the style.
  float size = 0;
  int weight = 0;
  TextAnchor align = TextAnchor::MiddleCenter;
  // From base line to base line, as a multiple of the size.
  float lineHeight = 1.4f;
  // Width of the ink line as a fraction of the size; 0 for none.
  float outline = 0;
  Colour outlineColour = Colour::FromHex(0x17122B);
  // <b>, <size=40>, <color=#FF5A3C> shape the text instead of being shown.
  bool markup = true;
  // Long lines break at the frame's edge.
  bool wraps = true;
  // A text that doesn't fit the frame shrinks down to this size; 0 never shrinks.
  float leastSize = 0;
  BASE(Graphic)
  FIELDS(text, style, size, weight, align, lineHeight, outline, outlineColour, markup, wraps, leastSize)

  // The text in its lines, as it stands in the frame now.
  const TextLayout& Layout() const;
  // The size of its letters, shrunk if need be.
  float FontSize() const;
  LayoutWish Wish(int axis) const override;

  void Paint(Painter& painter) override;

protected:
  void Fill(Mesh& mesh, const Painter& painter) override;
  std::shared_ptr<Texture> GetTexture() const override { return page_; }
  bool IsColoured() const override;

  base::Text text;

private:
  TextStyle Style() const;

  // What the layout was made of.
  struct Made {
    std::string text;
    TextStyle style;
    Vec2 frame{-1, -1};
    float leastSize = 0;
    bool operator==(const Made&) const = default;
  };
  mutable Made made_;
  mutable TextLayout layout_;
  // The width of the text on one line, and the size that it shrank to.
  mutable float ownWidth_ = 0, fontSize_ = 0;
  std::shared_ptr<Texture> page_;
  // Pixels a unit for which the letters were made; what the last frame asked for, and which frame that was.
  float sharpness_ = 0, asked_ = 0;
  uint64_t askedAt_ = 0;
};

}
