#include "engine/Draw/Font.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <stdexcept>

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H
#include <hb.h>

#include "engine/Draw/GlyphPage.h"

namespace engine {

namespace {

constexpr std::array Names{"Thin",     "ExtraLight", "Light",     "Regular", "Medium",
                           "SemiBold", "Bold",       "ExtraBold", "Black"};

// Where Debian's fonts-mplus puts them.
constexpr const char* Folder = "/usr/share/fonts/opentype/mplus/";

FT_Library Library() {
  static FT_Library library = [] {
    FT_Library made = nullptr;
    if (FT_Init_FreeType(&made)) throw std::runtime_error("Letters can't be drawn: FreeType doesn't start");
    return made;
  }();
  return library;
}

// Common signs that the fonts lack are drawn as the nearest ones that they have.
char32_t Drawable(char32_t letter) {
  switch (letter) {
  case U'【': return U'〈';
  case U'】': return U'〉';
  case U'［': return U'[';
  case U'］': return U']';
  case U'～': return U'〜';
  case U'※':
  case U'＊': return U'*';
  default: return letter;
  }
}

// Adds one channel of a letter's picture. The picture's first row is its top, the page's first row its
// bottom.
void Paint(const FT_Bitmap& bitmap, int left, int bottom, uint8_t* to) {
  for (int y = 0; y < int(bitmap.rows); ++y) {
    const uint8_t* from = bitmap.buffer + (int(bitmap.rows) - 1 - y) * bitmap.pitch;
    uint8_t* row = to + std::ptrdiff_t(bottom + y) * GlyphPage::Stride + std::ptrdiff_t(left) * 2;
    for (int x = 0; x < int(bitmap.width); ++x) row[x * 2] = std::max(row[x * 2], from[x]);
  }
}

}

struct Font::Faces {
  FT_Face drawn = nullptr;
  hb_font_t* shaped = nullptr;
  float unitsPerSize = 1000;

  ~Faces() {
    hb_font_destroy(shaped);
    if (drawn) FT_Done_Face(drawn);
  }
};

Font& Font::Get(int weight) {
  static std::array<std::unique_ptr<Font>, Names.size()> fonts;
  int index = std::clamp((weight + 50) / 100, 1, int(Names.size())) - 1;
  if (!fonts[index]) fonts[index].reset(new Font((index + 1) * 100));
  return *fonts[index];
}

Font::Font(int weight) : faces_(std::make_unique<Faces>()), weight_(weight) {
  std::string file = std::string(Folder) + "Mplus1-" + Names[std::size_t(weight / 100 - 1)] + ".otf";
  // Both libraries map the file: reading all of it would cost the frame in which a weight is first seen.
  if (FT_New_Face(Library(), file.c_str(), 0, &faces_->drawn)) {
    throw std::runtime_error(file + " is missing, or no font");
  }
  hb_blob_t* blob = hb_blob_create_from_file(file.c_str());
  hb_face_t* face = hb_face_create(blob, 0);
  faces_->shaped = hb_font_create(face);
  faces_->unitsPerSize = float(hb_face_get_upem(face));
  hb_face_destroy(face);
  hb_blob_destroy(blob);
}

Font::~Font() = default;

std::vector<Font::Letter> Font::Shape(std::u32string_view text) const {
  std::vector<Letter> letters(text.size());
  static hb_buffer_t* buffer = hb_buffer_create();
  hb_buffer_clear_contents(buffer);
  hb_buffer_set_cluster_level(buffer, HB_BUFFER_CLUSTER_LEVEL_CHARACTERS);
  std::u32string drawable(text);
  std::ranges::transform(text, drawable.begin(), Drawable);
  hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(drawable.data()), int(drawable.size()), 0,
                      int(drawable.size()));
  hb_buffer_guess_segment_properties(buffer);
  hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
  // Letters that melt into one would leave characters without a picture of their own.
  static const std::array features = [] {
    std::array<hb_feature_t, 3> list{};
    const char* names[] = {"-liga", "-clig", "-calt"};
    for (std::size_t i = 0; i < list.size(); ++i) hb_feature_from_string(names[i], -1, &list[i]);
    return list;
  }();
  hb_shape(faces_->shaped, buffer, features.data(), unsigned(features.size()));

  unsigned count = 0;
  const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
  const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
  for (unsigned i = 0; i < count; ++i) {
    Letter& letter = letters[infos[i].cluster];
    letter.width += float(positions[i].x_advance) / faces_->unitsPerSize;
    // A letter that the font puts together from several keeps the first, its body.
    if (!letter.isEmpty) continue;
    letter.isEmpty = false;
    letter.glyph = infos[i].codepoint;
    letter.shift = Vec2(positions[i].x_offset, positions[i].y_offset) / faces_->unitsPerSize;
  }
  return letters;
}

bool Font::Find(GlyphPage& page, uint32_t glyph, float size, float line, Glyph& found) const {
  auto quarters = [](float pixels) { return uint16_t(std::clamp(std::lround(pixels * 4), 0l, 65535l)); };
  GlyphKey key{glyph, uint16_t(weight_), std::max<uint16_t>(quarters(size), 4), quarters(line)};
  if (auto known = page.glyphs.find(key); known != page.glyphs.end()) {
    found = known->second;
    return true;
  }
  found = {};
  FT_Face face = faces_->drawn;
  // FreeType counts in 64ths of a pixel.
  FT_Set_Char_Size(face, 0, key.size * 16, 72, 72);
  if (FT_Load_Glyph(face, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP)) return true;
  FT_Glyph inked = nullptr;
  if (key.line && FT_Get_Glyph(face->glyph, &inked) == 0) {
    static FT_Stroker stroker = [] {
      FT_Stroker made = nullptr;
      FT_Stroker_New(Library(), &made);
      return made;
    }();
    FT_Stroker_Set(stroker, key.line * 16, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    if (FT_Glyph_Stroke(&inked, stroker, 1) ||
        FT_Glyph_To_Bitmap(&inked, FT_RENDER_MODE_NORMAL, nullptr, 1)) {
      FT_Done_Glyph(inked);
      inked = nullptr;
    }
  }
  FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL);

  const FT_Bitmap& body = face->glyph->bitmap;
  int left = face->glyph->bitmap_left, top = face->glyph->bitmap_top;
  int right = left + int(body.width), bottom = top - int(body.rows);
  int bodyLeft = left, bodyBottom = bottom;
  auto* stroke = reinterpret_cast<FT_BitmapGlyph>(inked);
  if (stroke && stroke->bitmap.width) {
    left = std::min(left, stroke->left), top = std::max(top, stroke->top);
    right = std::max(right, stroke->left + int(stroke->bitmap.width));
    bottom = std::min(bottom, stroke->top - int(stroke->bitmap.rows));
  }
  // A clear edge of one pixel, so that enlarged and turned letters end softly.
  --left, --bottom, ++right, ++top;
  int width = right - left, height = top - bottom;
  bool fits = true;
  if (body.width) {
    GlyphPage::Room room = page.Take(width, height);
    fits = room.pixels != nullptr;
    if (fits) {
      Paint(body, bodyLeft - left, bodyBottom - bottom, room.pixels);
      Paint(body, bodyLeft - left, bodyBottom - bottom, room.pixels + 1);
      if (stroke) {
        int strokeBottom = stroke->top - int(stroke->bitmap.rows);
        Paint(stroke->bitmap, stroke->left - left, strokeBottom - bottom, room.pixels + 1);
      }
      constexpr float Texel = 1.0f / GlyphPage::Side;
      found.place = {{left, bottom}, {right, top}};
      found.uv = {Vec2(room.x, room.y) * Texel, Vec2(room.x + width, room.y + height) * Texel};
    }
  }
  if (inked) FT_Done_Glyph(inked);
  if (fits) page.glyphs.emplace(key, found);
  return fits;
}

}
