#include "engine/Draw/TextLayout.h"

#include <algorithm>
#include <cmath>
#include <string>

#include <fribidi.h>

#include "base/Utf.h"
#include "engine/Draw/Clusters.h"
#include "engine/Draw/Font.h"
#include "engine/Draw/GlyphPage.h"
#include "engine/Draw/Markup.h"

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

// How bad it is to end a centred line between two letters, where 1 stands for an empty line. Japanese has no
// blanks, but nearly every word begins with a kanji, a katakana or a digit, and ends with hiragana.
float Reluctance(char32_t a, char32_t b) {
  constexpr std::u32string_view ends = U"、。！？…」』）】,.!?";
  if (IsBlank(a) || ends.find(a) != ends.npos) return 0;
  // Ends a part of the sentence wherever it stands, as no other hiragana does.
  if (a == U'を') return 0.01f;
  auto isHiragana = [](char32_t c) { return c >= 0x3041 && c <= 0x309F; };
  // These two stand before a word.
  bool isPolite = a == U'お' || a == U'ご';
  return isHiragana(a) && !isHiragana(b) && !isPolite ? 0.03f : 0.12f;
}

// The page that is being filled.
std::shared_ptr<GlyphPage>& CurrentPage() {
  static auto page = std::make_shared<GlyphPage>();
  return page;
}

}

TextLayout::TextLayout(std::string_view text, const TextStyle& style, float width) : style_(style) {
  Parse(text);
  FindLevels();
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

void TextLayout::FindLevels() {
  auto isRightToLeft = [](const Character& one) {
    auto type = fribidi_get_bidi_type(one.code);
    return !one.isTag && (type == FRIBIDI_TYPE_RTL || type == FRIBIDI_TYPE_AL);
  };
  // Nearly no text has such letters.
  if (std::ranges::none_of(characters_, isRightToLeft)) return;
  std::vector<FriBidiChar> codes;
  std::vector<Character*> letters;
  for (std::size_t i = 0; i < characters_.size(); ++i) {
    if (!characters_[i].isTag) codes.push_back(characters_[i].code), letters.push_back(&characters_[i]);
    bool endsParagraph = i + 1 == characters_.size() || IsLineEnd(characters_[i].code);
    if (!endsParagraph || codes.empty()) continue;
    auto count = FriBidiStrIndex(codes.size());
    std::vector<FriBidiCharType> types(codes.size());
    std::vector<FriBidiBracketType> brackets(codes.size());
    std::vector<FriBidiLevel> levels(codes.size());
    fribidi_get_bidi_types(codes.data(), count, types.data());
    fribidi_get_bracket_types(codes.data(), count, types.data(), brackets.data());
    FriBidiParType direction = FRIBIDI_PAR_LTR;
    if (fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), count, &direction,
                                            levels.data())) {
      for (std::size_t k = 0; k < letters.size(); ++k) letters[k]->level = uint8_t(levels[k]);
    }
    codes.clear(), letters.clear();
  }
  // A tag doesn't part the letters around it.
  for (std::size_t i = 1; i < characters_.size(); ++i) {
    if (characters_[i].isTag) characters_[i].level = characters_[i - 1].level;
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
    auto isInRun = [&](const Character& one) {
      return isShaped(one) && one.look == first.look && one.level == first.level;
    };
    while (end < characters_.size() && isInRun(characters_[end])) {
      FriBidiChar code = characters_[end++].code;
      // A bracket opens to the other side.
      if (first.level % 2) fribidi_get_mirror_char(code, &code);
      run += code;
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
  bool isCentred = int(style_.anchor) % 3 == 1;
  auto endsLine = [&](std::size_t i) {
    const Character& one = characters_[i];
    bool isPair = one.code == U'\r' && i + 1 < characters_.size() && characters_[i + 1].code == U'\n';
    return !one.isTag && IsLineEnd(one.code) && !isPair;
  };
  std::size_t first = 0, end = 0;
  for (bool isOver = false; !isOver; first = end) {
    while (end < characters_.size() && !endsLine(end)) ++end;
    isOver = end == characters_.size();
    if (!isOver) ++end;
    auto starts = FullLines(first, end, width);
    if (isCentred && starts.size() > 1) {
      if (auto even = EvenLines(first, end, width); !even.empty()) starts = std::move(even);
    }
    starts.push_back(end);
    for (std::size_t line = 1; line < starts.size(); ++line) EndLine(starts[line - 1], starts[line]);
  }
}

std::vector<std::size_t> TextLayout::FullLines(std::size_t first, std::size_t end, float width) const {
  std::vector<std::size_t> starts{first};
  std::size_t firstLetter = first, mayBreak = first, lastSpace = first;
  char32_t last = 0;
  float x = 0;
  for (std::size_t i = first; i < end; ++i) {
    const Character& one = characters_[i];
    if (one.isTag) continue;
    if (!last) firstLetter = i;
    if (last && !one.isAttached && MayBreak(last, one.code)) mayBreak = i;
    if (last == NoBreakSpace) lastSpace = i;
    bool isFull = last && !one.isBlank && one.code != NoBreakSpace && x + one.width > width;
    if (!isFull) {
      x += one.width;
      last = one.code;
      continue;
    }
    std::size_t start = starts.back(), next = mayBreak > start ? mayBreak : lastSpace > start ? lastSpace : i;
    while (next > firstLetter && characters_[next].isAttached) --next;
    // A letter with more accents than a line holds is parted all the same.
    if (next <= firstLetter) next = i;
    starts.push_back(next);
    x = 0, last = 0;
    // What moves down begins anew.
    i = next - 1;
  }
  return starts;
}

std::vector<std::size_t> TextLayout::EvenLines(std::size_t first, std::size_t end, float width) const {
  // Where a line may end, and the best way to break all that stands before.
  struct Place {
    std::size_t at = 0;
    // From the first line's start: where the next line would begin, and where this one's letters end.
    float begin = 0, letters = 0;
    float cost = 0;
    int lines = 0;
    std::size_t before = 0;
  };
  std::vector<Place> places{{.at = first}};
  char32_t last = 0;
  float x = 0, letters = 0;
  for (std::size_t i = first; i < end; ++i) {
    const Character& one = characters_[i];
    if (one.isTag) continue;
    if (last && !one.isAttached && MayBreak(last, one.code))
      places.push_back({.at = i, .begin = x, .letters = letters, .cost = Reluctance(last, one.code)});
    x += one.width;
    last = one.code;
    if (!one.isBlank && last != NoBreakSpace) letters = x;
  }
  places.push_back({.at = end, .letters = letters});

  for (std::size_t i = 1; i < places.size(); ++i) {
    Place& place = places[i];
    Place best;
    for (std::size_t k = i; k-- > 0 && place.letters - places[k].begin <= width;) {
      const Place& before = places[k];
      if (k > 0 && before.lines == 0) continue;
      float free = 1 - (place.letters - before.begin) / width;
      float cost = before.cost + place.cost + free * free;
      bool isBetter = best.lines == 0 || std::pair(before.lines + 1, cost) < std::pair(best.lines, best.cost);
      if (isBetter) best = {.cost = cost, .lines = before.lines + 1, .before = k};
    }
    place.cost = best.cost, place.lines = best.lines, place.before = best.before;
  }
  std::vector<std::size_t> starts;
  if (places.back().lines == 0) return starts;
  for (std::size_t i = places.size() - 1; i > 0; i = places[i].before)
    starts.insert(starts.begin(), places[places[i].before].at);
  return starts;
}

void TextLayout::EndLine(std::size_t first, std::size_t end) {
  Line line{.first = uint32_t(first)};
  float x = 0;
  for (std::size_t i = first; i < end; ++i) {
    Character& one = characters_[i];
    one.line = uint32_t(lines_.size());
    one.x = x;
    if (one.isTag) continue;
    x += one.width;
    line.size = std::max(line.size, looks_[one.look].size);
    if (!one.isBlank && one.code != NoBreakSpace) line.width = x;
  }
  PlaceRightToLeft(first, end);
  if (line.size == 0) line.size = style_.size;
  line.height = line.size * style_.lineHeight;
  line.middle = size_.y + line.height / 2;
  size_ = {std::max(size_.x, line.width), size_.y + line.height};
  lines_.push_back(line);
}

// Until here all characters stand from left to right. A level turns all that has it or a higher one.
void TextLayout::PlaceRightToLeft(std::size_t first, std::size_t end) {
  // Blanks stay at the line's end.
  while (end > first && (characters_[end - 1].isTag || characters_[end - 1].isBlank)) --end;
  uint8_t highest = 0;
  for (std::size_t i = first; i < end; ++i) highest = std::max(highest, characters_[i].level);
  for (uint8_t level = 1; level <= highest; ++level) {
    for (std::size_t i = first; i < end; ++i) {
      std::size_t from = i;
      float left = NoLimit, right = 0;
      for (; i < end && characters_[i].level >= level; ++i) {
        left = std::min(left, characters_[i].x);
        right = std::max(right, characters_[i].x + characters_[i].width);
      }
      for (std::size_t k = from; k < i; ++k)
        characters_[k].x = left + right - characters_[k].x - characters_[k].width;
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
