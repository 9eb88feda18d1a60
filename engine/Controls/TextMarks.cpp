#include "engine/Controls/TextMarks.h"

#include <algorithm>
#include <cmath>

#include "engine/Core/Loop.h"
#include "engine/Files/Theme.h"

namespace engine {

namespace {

constexpr double BlinkSeconds = 0.5;
constexpr float CaretWidth = 5;

}

void TextMarks::Show(Handle<Label> label, std::size_t caret, Range selection, Range composed,
                     Range converted) {
  label_ = label;
  caret_ = caret, selection_ = selection, composed_ = composed, converted_ = converted;
  shownAt_ = Loop::RealTime();
  isShown_ = isLit_ = true;
  Changed();
}

void TextMarks::Hide() {
  isShown_ = false;
  Changed();
}

void TextMarks::OnFrame() {
  if (!isShown_) return;
  bool isLit = std::fmod(Loop::RealTime() - shownAt_, 2 * BlinkSeconds) < BlinkSeconds;
  if (std::exchange(isLit_, isLit) != isLit) Changed();
}

TextMarks::Spot TextMarks::At(const Label& label, std::size_t place) {
  const TextLayout& layout = label.Layout();
  auto& characters = layout.Characters();
  auto& lines = layout.Lines();
  if (lines.empty()) return {};
  bool isEnd = place >= characters.size();
  std::size_t number = isEnd ? lines.size() - 1 : characters[place].line;
  float x = isEnd ? 0 : characters[place].x;
  // After the last character, unless that one has begun a new line.
  if (isEnd && lines[number].first < characters.size()) x = characters.back().x + characters.back().width;
  Vec2 start = layout.Start(lines[number], label.Owner().LocalRect());
  return {start + Vec2(x, 0), lines[number].size * 0.6f};
}

std::size_t TextMarks::Nearest(const Label& label, Vec2 point) {
  std::size_t count = label.Layout().Characters().size(), best = 0;
  Vec2 least(INFINITY);
  for (std::size_t i = 0; i <= count; ++i) {
    Vec2 way = glm::abs(At(label, i).middle - point);
    if (way.y < least.y || (way.y == least.y && way.x < least.x)) least = way, best = i;
  }
  return best;
}

void TextMarks::Fill(Mesh& mesh, const Painter&) {
  if (!isShown_ || !label_.Lives()) return;
  Colour ink = label_->GetColour(), caret = Theme::Colour("pink");
  AddRange(mesh, selection_, -1, 1, Theme::Colour("accent").WithAlpha(0.45f));
  AddRange(mesh, composed_, -1, -1 + 0.08f, ink);
  AddRange(mesh, converted_, -1, -1 + 0.2f, ink);
  if (!isLit_) return;
  Spot spot = At(*label_, caret_);
  Vec2 half(CaretWidth / 2, spot.half);
  mesh.AddQuad({spot.middle - half, spot.middle + half}, {}, caret);
}

// Character by character, so that it follows the lines. `low` and `high` count from the line's middle in
// halves of its height.
void TextMarks::AddRange(Mesh& mesh, Range range, float low, float high, Colour colour) const {
  auto& characters = label_->Layout().Characters();
  for (std::size_t i = range.start; i < std::min(range.end, characters.size()); ++i) {
    Spot spot = At(*label_, i);
    Vec2 from = spot.middle + Vec2(0, low * spot.half);
    mesh.AddQuad({from, spot.middle + Vec2(characters[i].width, high * spot.half)}, {}, colour);
  }
}

}
