#include "engine/Draw/TextLayout.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "base/Utf.h"
#include "engine/Draw/Clusters.h"
#include "engine/Draw/Font.h"
#include "engine/Draw/GlyphPage.h"
#include "engine/Draw/Markup.h"
#include "engine/Draw/TextDirection.h"

namespace engine {

namespace {

// The base line lies this far below the middle of a line, so that kana, kanji and capitals look centred.
constexpr float BaseLine = 0.36f;
// Letters larger than this are enlarged; no page would hold many of them.
constexpr float LargestLetter = 400;
constexpr float Lean = 0.2f;

constexpr std::u32string_view NeverFirst = U"、。，．・：；？！゛゜ヽヾゝゞ々ー）］｝」』】〉》〕’”…‥〜～％℃"
                                           U"ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶ"
                                           U"｡｣､･ｧｨｩｪｫｬｭｮｯｰﾞﾟ,.!?:;)]}%\u3099\u309A";
constexpr std::u32string_view NeverLast = U"（［｛「『【〈《〔‘“￥＄｢([{¥$";

bool IsLineEnd(char32_t code) { return code == U'\n' || code == U'\r'; }
bool IsBlank(char32_t code) { return code == U' ' || code == U'\t' || code == U'\u3000' || IsLineEnd(code); }

// Holds words together, unless a line would have to end within a word.
constexpr char32_t NoBreakSpace = 0xA0;

// Whether a line may end after `a` when `b` follows.
bool MayBreak(char32_t a, char32_t b) {
  if (IsBlank(b)) return false;
  if (IsBlank(a)) return true;
  if (NeverFirst.find(b) != NeverFirst.npos || NeverLast.find(a) != NeverLast.npos) return false;
  // Words of an alphabet stay whole: those below, and its ornate letters such as 𝓥.
  constexpr char32_t FirstSymbol = 0x2000, FirstOrnate = 0x1D400, LastOrnate = 0x1D7FF;
  auto isSymbol = [](char32_t c) { return c >= FirstSymbol && (c < FirstOrnate || c > LastOrnate); };
  return isSymbol(a) || isSymbol(b) || a == U'-';
}

// The page that is being filled.
std::shared_ptr<GlyphPage>& CurrentPage() {
  static auto page = std::make_shared<GlyphPage>();
  return page;
}

}

TextLayout::TextLayout(std::string_view text, const TextStyle& style, float width) : style_(style) {
  Parse(text);
  Shape();
  Break(width);
}

void TextLayout::Parse(std::string_view text) {
  std::u32string codes = base::ToUtf32(text);
  characters_.resize(codes.size());
  looks_ = {{style_.size, style_.weight, style_.colour, false}};
  std::vector<Tag> open;
  uint32_t look = 0;
  for (std::size_t i = 0; i < codes.size(); ++i) {
    // Stands for a "<" that opens no tag.
    constexpr std::u32string_view lessThan = U"<lt>";
    if (style_.markup && std::u32string_view(codes).substr(i).starts_with(lessThan)) {
      for (std::size_t k = 0; k < lessThan.size(); ++k) {
        characters_[i + k] = {.code = codes[i + k], .isTag = k > 0, .look = look};
      }
      i += lessThan.size() - 1;
      continue;
    }
    auto tag =
        style_.markup && codes[i] == U'<' ? Tag::Read(std::u32string_view(codes).substr(i)) : std::nullopt;
    if (tag && tag->closes) {
      auto opened =
          std::find_if(open.rbegin(), open.rend(), [&](const Tag& one) { return one.kind == tag->kind; });
      if (opened == open.rend()) {
        tag.reset();
      } else {
        open.erase(std::next(opened).base());
      }
    } else if (tag) {
      open.push_back(*tag);
    }
    if (tag) {
      Look next = looks_[0];
      for (const Tag& one : open) {
        switch (one.kind) {
        case Tag::Kind::Bold: next.weight = std::max(700, std::min(900, style_.weight + 200)); break;
        case Tag::Kind::Italic: next.leans = true; break;
        case Tag::Kind::Size: next.size = one.size; break;
        case Tag::Kind::Colour:
          next.colour = one.colour;
          next.colour.a = uint8_t(one.colour.a * looks_[0].colour.a / 255);
          break;
        case Tag::Kind::Material: break;
        }
      }
      if (next != looks_[look]) {
        look = uint32_t(looks_.size());
        looks_.push_back(next);
      }
      for (std::size_t k = 0; k < tag->length; ++k) {
        characters_[i + k] = {.code = codes[i + k], .isTag = true, .look = look};
      }
      i += tag->length - 1;
      continue;
    }
    characters_[i] = {
        .code = codes[i], .isBlank = IsBlank(codes[i]), .isAttached = IsAttached(codes, i), .look = look};
  }
}

void TextLayout::Shape() {
  auto isShaped = [](const Character& one) {
    return !one.isTag && !IsLineEnd(one.code) && one.code != U'\t';
  };
  std::u32string run;
  for (std::size_t i = 0; i < characters_.size();) {
    Character& first = characters_[i];
    const Look& look = looks_[first.look];
    if (!isShaped(first)) {
      if (first.code == U'\t' && !first.isTag) first.width = look.size * 2;
      ++i;
      continue;
    }
    run.clear();
    std::size_t end = i;
    while (end < characters_.size() && isShaped(characters_[end]) && characters_[end].look == first.look) {
      run += characters_[end++].code;
    }
    auto letters = Font::Get(look.weight).Shape(run);
    for (std::size_t k = 0; k < letters.size(); ++k) {
      Character& one = characters_[i + k];
      one.glyph = letters[k].glyph;
      one.isEmpty = letters[k].isEmpty || one.isBlank;
      one.width = letters[k].width * look.size;
      one.shift = letters[k].shift * look.size;
    }
    i = end;
  }
}

void TextLayout::Break(float width) {
  // Forgives the last digit of a width that was measured before.
  width += 0.01f;
  std::size_t first = 0, mayBreak = 0, lastSpace = 0;
  char32_t last = 0;
  float x = 0;
  for (std::size_t i = 0; i < characters_.size(); ++i) {
    Character& one = characters_[i];
    if (one.isTag) {
      one.x = x;
      continue;
    }
    if (last && !one.isAttached && MayBreak(last, one.code)) mayBreak = i;
    if (last == NoBreakSpace) lastSpace = i;
    if (!one.isBlank && one.code != NoBreakSpace && x + one.width > width && last) {
      std::size_t end = mayBreak > first ? mayBreak : lastSpace > first ? lastSpace : i;
      while (characters_[end].isAttached && end > first + 1) --end;
      EndLine(first, end);
      first = mayBreak = end;
      x = 0, last = 0;
      // What moves down begins anew.
      i = end - 1;
      continue;
    }
    one.x = x;
    x += one.width;
    last = one.code;
    bool endsPair = one.code == U'\r' && i + 1 < characters_.size() && characters_[i + 1].code == U'\n';
    if (IsLineEnd(one.code) && !endsPair) {
      EndLine(first, i + 1);
      first = mayBreak = i + 1;
      x = 0, last = 0;
    }
  }
  EndLine(first, characters_.size());
}

void TextLayout::EndLine(std::size_t first, std::size_t end) {
  Line line{.first = uint32_t(first)};
  for (std::size_t i = first; i < end; ++i) {
    Character& one = characters_[i];
    one.line = uint32_t(lines_.size());
    if (one.isTag) continue;
    line.size = std::max(line.size, looks_[one.look].size);
    if (!one.isBlank && one.code != NoBreakSpace) line.width = one.x + one.width;
  }
  PlaceRightToLeft(first, end);
  if (line.size == 0) line.size = style_.size;
  line.height = line.size * style_.lineHeight;
  line.middle = size_.y + line.height / 2;
  size_ = {std::max(size_.x, line.width), size_.y + line.height};
  lines_.push_back(line);
}

// Until here all characters stand from left to right.
void TextLayout::PlaceRightToLeft(std::size_t first, std::size_t end) {
  auto is = [&](std::size_t i, auto&& kind) { return !characters_[i].isTag && kind(characters_[i].code); };
  auto isDigit = [](char32_t code) { return code >= U'0' && code <= U'9'; };
  auto turn = [&](std::size_t from, std::size_t behind) {
    float sum = characters_[from].x + characters_[behind - 1].x + characters_[behind - 1].width;
    for (std::size_t i = from; i < behind; ++i)
      characters_[i].x = sum - characters_[i].x - characters_[i].width;
  };
  for (std::size_t i = first; i < end; ++i) {
    if (!is(i, IsRightToLeft)) continue;
    std::size_t from = i, behind = i + 1;
    for (; i < end && !is(i, IsLeftToRight); ++i) {
      if (is(i, IsRightToLeft)) behind = i + 1;
    }
    turn(from, behind);
    // Numbers keep their order.
    for (std::size_t digit = from; digit < behind; ++digit) {
      std::size_t start = digit;
      while (digit < behind && is(digit, isDigit)) ++digit;
      if (digit > start) turn(start, digit);
    }
  }
}

Vec2 TextLayout::Start(const Line& line, Rect place) const {
  // The anchors' names count by columns, then by rows.
  int column = int(style_.anchor) % 3, row = int(style_.anchor) / 3;
  float top = place.high.y - (place.Size().y - size_.y) * float(row) / 2;
  return {place.low.x + (place.Size().x - line.width) * float(column) / 2, top - line.middle};
}

std::shared_ptr<Texture> TextLayout::Fill(Mesh& mesh, Rect place, float pixelsPerUnit) const {
  if (!(pixelsPerUnit > 0)) pixelsPerUnit = 1;
  auto& page = CurrentPage();
  // A full page is left to the texts that show it. A text that fills a whole page alone gets coarser letters.
  bool isFresh = page->glyphs.empty();
  float largest = LargestLetter;
  while (!TryFill(mesh, place, pixelsPerUnit, largest, *page) && largest > 4) {
    if (isFresh) largest /= 2;
    page = std::make_shared<GlyphPage>();
    isFresh = true;
  }
  return page;
}

bool TextLayout::TryFill(Mesh& mesh, Rect place, float pixelsPerUnit, float largest, GlyphPage& page) const {
  auto& vertices = mesh.Edit();
  vertices.clear();
  mesh.pixelsPerUnit = pixelsPerUnit;
  for (std::size_t number = 0; number < lines_.size(); ++number) {
    const Line& line = lines_[number];
    std::size_t end = number + 1 < lines_.size() ? lines_[number + 1].first : characters_.size();
    while (end > line.first && characters_[end - 1].isBlank) --end;
    Vec2 start = Start(line, place);
    float base = std::round((start.y - line.size * BaseLine) * pixelsPerUnit);
    for (std::size_t i = line.first; i < end; ++i) {
      const Character& one = characters_[i];
      if (one.code == U' ' && !one.isTag) continue;
      const Look& look = looks_[one.look];
      Glyph glyph;
      Vec2 pen(start.x + one.x, base / pixelsPerUnit);
      float enlarged = 1;
      if (!one.isTag && !one.isEmpty) {
        float pixels = look.size * pixelsPerUnit;
        enlarged = std::max(1.0f, pixels / largest);
        float inkLine = style_.outline / 2 * pixels / enlarged;
        if (!Font::Get(look.weight).Find(page, one.glyph, pixels / enlarged, inkLine, glyph)) return false;
      }
      // Letters begin on whole pixels, counted from the text's own origin.
      Vec2 origin = glm::round((pen + one.shift) * pixelsPerUnit);
      Vec2 low = (origin + glyph.place.low * enlarged) / pixelsPerUnit;
      Vec2 high = (origin + glyph.place.high * enlarged) / pixelsPerUnit;
      float lower = look.leans ? (low.y - pen.y) * Lean : 0, upper = look.leans ? (high.y - pen.y) * Lean : 0;
      Vertex corners[4]{{{low.x + lower, low.y, 0}, glyph.uv.low, look.colour},
                        {{low.x + upper, high.y, 0}, {glyph.uv.low.x, glyph.uv.high.y}, look.colour},
                        {{high.x + upper, high.y, 0}, glyph.uv.high, look.colour},
                        {{high.x + lower, low.y, 0}, {glyph.uv.high.x, glyph.uv.low.y}, look.colour}};
      for (int corner : {0, 1, 2, 2, 3, 0}) vertices.push_back(corners[corner]);
    }
  }
  return true;
}

}
