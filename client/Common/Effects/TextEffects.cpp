/*
 * Rewrites the vertices of drawn graphics to add outline copies or to widen letter spacing. Each
 * effect copies the mesh's vertices into a pooled list, changes that list and writes it back. A
 * shadow runs its pre-process event, then its own ModifyInternal, then its post-process event.
 * ZelkSpacer hooks into the first event of a shadow beside it, so that letters have moved before
 * they are copied; without an active shadow it edits the mesh itself.
 */
#include "client/Common/Effects/TextEffects.h"

#include <cmath>
#include <regex>

#include "client/Common/Effects/ManualReleasePool.h"
#include "client/Common/Localisation/ZelkText.h"

namespace Vorn {

using namespace engine;
using Vertices = ZelkShadowBase::Vertices;

namespace {

// Vertices per glyph: glyph 2 takes places 12 to 17 of the list.
constexpr std::size_t QuadVertices = 6;

void WithBorrowedList(Mesh& mesh, const std::function<void(Vertices&)>& work) {
  ﾎﾞｽﾊﾞーﾃｯｸｽ::樹海([&](Vertices& list) {
    list = mesh.Vertices();
    work(list);
    // Copied rather than moved, so the pooled list keeps its storage for the next borrower.
    mesh.Edit() = list;
  });
}

// 0 for the left alignments, 0.5 for the centred ones, 1 for the right ones.
float AlignmentFactor(TextAnchor anchor) { return float(int(anchor) % 3) / 2; }

// Without the white space at its end.
std::u32string LineText(const TextLayout& layout, std::size_t line) {
  auto& characters = layout.Characters();
  std::size_t first = layout.Lines()[line].first;
  // A line ends where the next one starts, and the last one at the end of the text.
  std::size_t end = line + 1 < layout.Lines().size() ? layout.Lines()[line + 1].first : characters.size();
  while (end > first && characters[end - 1].isBlank) --end;
  std::u32string text;
  for (std::size_t i = first; i < end; ++i) text += characters[i].code;
  return text;
}

}

void ZelkShadowBase::ModifyMesh(Mesh& mesh) {
  if (!IsActive()) return;
  WithBorrowedList(mesh, [this](Vertices& list) {
    PreProcessShadow(list);
    ModifyInternal(list);
    PostProcessShadow(list);
  });
}

void ZelkShadowBase::SetEffectColour(Colour colour) {
  if (std::exchange(effectColour, colour) != colour) Changed();
}

// The range is counted from the end because the list grows with each copy while the original stays
// last: with 100 vertices the first call passes 0 to 100, the second 100 to 200.
void ZelkShadowBase::AddMovedCopy(Vertices& vertices, std::size_t count, Vec2 offset) const {
  AddCopy(vertices, effectColour, vertices.size() - count, vertices.size(), offset);
}

void ZelkOutline::ModifyInternal(Vertices& vertices) {
  constexpr float fullTurn = 6.2831855f;
  std::size_t count = vertices.size();
  // Sums the copies of all rings, plus 1 for the original: the defaults give rings of 4, 8 and 12,
  // and 3 * (4 * 2 + 8) / 2 = 24.
  vertices.reserve(count * std::size_t(円弧の数 * (間隔 * (円弧の数 - 1) + 2 * ｻﾝﾌﾟﾘﾝｸﾞ数) / 2 + 1));
  for (int32_t ring = 1; ring <= 円弧の数; ++ring) {
    int32_t copies = ｻﾝﾌﾟﾘﾝｸﾞ数 + (ring - 1) * 間隔;
    // Odd rings start half a step round and even ones at 0, so that neighbouring rings are
    // staggered: 4 copies on the first ring lie at 45, 135, 225 and 315 degrees.
    float step = fullTurn / float(copies), angle = step * float(ring % 2) * 0.5f;
    Vec2 radius = effectDistance / float(円弧の数) * float(ring);
    for (int32_t i = 0; i < copies; ++i, angle += step)
      AddMovedCopy(vertices, count, radius * Vec2(std::cos(angle), std::sin(angle)));
  }
}

void ZelkLightOutline::ModifyInternal(Vertices& vertices) {
  std::size_t count = vertices.size();
  vertices.reserve(count * std::size_t(std::max(円弧の数 * 重ね合わせ数 * 2, 0)));
  for (int32_t i = -重ね合わせ数; i <= 重ね合わせ数; ++i) {
    for (int32_t j = -重ね合わせ数; j <= 重ね合わせ数; ++j) {
      // The centre is left to the original, so a radius of 1 gives 8 copies and a radius of 2
      // gives 24.
      if (i != 0 || j != 0) AddMovedCopy(vertices, count, effectDistance * Vec2(i, j));
    }
  }
}

void ZelkSpacer::OnEnabled() {
  MeshEffect::OnEnabled();
  if (auto* shadow = nsb())
    spacing_ = shadow->PreProcessShadow.Add(Life(), [this](auto& list) { ModifyInternal(list); });
}

void ZelkSpacer::OnDisabled() {
  MeshEffect::OnDisabled();
  if (auto* shadow = nsb(); shadow && spacing_) shadow->PreProcessShadow.Remove(std::exchange(spacing_, 0));
}

void ZelkSpacer::Setｿーｼｬﾙﾃﾞｨｽﾀﾝｽ(float value) {
  if (std::exchange(ｿーｼｬﾙﾃﾞｨｽﾀﾝｽ, value) != value) Changed();
}

void ZelkSpacer::ModifyMesh(Mesh& mesh) {
  // An active shadow already applies the spacing through its event; doing it here too would move
  // the letters twice.
  if (auto* shadow = nsb(); (shadow && shadow->IsActive()) || !IsActive()) return;
  WithBorrowedList(mesh, [this](Vertices& list) { ModifyInternal(list); });
}

std::vector<ZelkSpacer::TagMatch> ZelkSpacer::GetRegexMatchedTagCollection(std::u32string_view line,
                                                                           std::size_t& lengthWithoutTags) {
  static const std::regex tags(SupportedTagRegexPattersn);
  // One byte a character, so that places in it are places in the line.
  std::string narrow;
  for (char32_t code : line) narrow += code < 0x80 ? char(code) : '?';
  std::vector<TagMatch> matches;
  // Starts at the full length and loses each tag: "<b>Hi</b>" has 9 characters, its tags take 3
  // and 4, and 2 remain.
  lengthWithoutTags = line.size();
  for (std::sregex_iterator match(narrow.begin(), narrow.end(), tags), end; match != end; ++match) {
    matches.push_back({std::size_t(match->position()), std::size_t(match->length())});
    lengthWithoutTags -= matches.back().length;
  }
  return matches;
}

void ZelkSpacer::ModifyInternal(Vertices& vertices) {
  auto* text = Owner().Get<ZelkText>();
  if (!IsActive() || !text || text->GetText().empty()) return;
  const TextLayout& layout = text->Layout();
  // A setting of 20 at font size 50 gives 10 units between letters.
  float spacing = ｿーｼｬﾙﾃﾞｨｽﾀﾝｽ * text->FontSize() / 100;
  std::size_t glyph = 0;
  for (std::size_t number = 0; number < layout.Lines().size(); ++number) {
    std::u32string line = LineText(layout, number);
    std::size_t length = line.size();
    auto tags = text->markup ? GetRegexMatchedTagCollection(line, length) : std::vector<TagMatch>();
    // Keeps the line in place for its alignment: 4 letters spaced by 10 and centred get a shift of
    // 15, so they move by -15, -5, 5 and 15. Left-aligned lines keep their first letter still,
    // right-aligned ones their last.
    float shift = AlignmentFactor(text->align) * spacing * (float(length) - 1);
    auto tag = tags.begin();
    for (std::size_t i = 0, position = 0; i < line.size();) {
      if (tag != tags.end() && tag->start == i) {
        // A tag's characters count as glyphs but take no position on the line. A space is the
        // reverse: it takes a position but no glyph.
        i += tag->length, glyph += tag->length;
        ++tag;
        continue;
      }
      if (line[i] != U' ') {
        // Stops before writing past the end when the list has fewer quads than the text has
        // letters.
        if (vertices.size() < (glyph + 1) * QuadVertices) return;
        for (std::size_t corner = 0; corner < QuadVertices; ++corner)
          vertices[glyph * QuadVertices + corner].position.x += spacing * float(position) - shift;
        ++glyph;
      }
      ++i, ++position;
    }
  }
}

}
